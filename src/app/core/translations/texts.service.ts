import { Injectable, signal } from '@angular/core';
import { DEFAULT_LANGUAGE, textIn, type TextKey } from './dictionary.rules';

/** The screen texts that exist in several languages. What reads them follows each change of the language. */
@Injectable({ providedIn: 'root' })
export class Texts {
  readonly language = signal(DEFAULT_LANGUAGE);

  readonly get = (key: TextKey, values?: Record<string, unknown>): string =>
    textIn(this.language(), key, values);
}
