/*
 * Fills ngx-translate with the two bundled dictionaries while the application starts. A key is
 * looked up in the current language, then in the fallback language, and what is missing in both is
 * shown as the text of the key itself.
 */
import { EnvironmentProviders, inject, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import {
  MissingTranslationHandler,
  MissingTranslationHandlerParams,
  provideMissingTranslationHandler,
  provideTranslateService,
  TranslateService,
} from '@ngx-translate/core';
import { en } from './en';
import { DEFAULT_LANGUAGE } from './languages';
import { pt } from './pt';
import { textOfKey } from './texts.rules';

class ShowsTextOfKey implements MissingTranslationHandler {
  handle({ key }: MissingTranslationHandlerParams): string {
    return textOfKey(key);
  }
}

/** Both dictionaries are part of the application: a language changes at once, and without a network. */
export function provideTranslations(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideTranslateService({ missingTranslationHandler: provideMissingTranslationHandler(ShowsTextOfKey) }),
    provideAppInitializer(() => {
      // `inject` works only in the synchronous part of the initializer, so it has to stand before
      // anything that waits.
      const translate = inject(TranslateService);
      // Both dictionaries are in place before `use`, which would otherwise ask a loader for the
      // language.
      translate.setTranslation('en', en);
      translate.setTranslation('pt', pt);
      translate.setFallbackLang(DEFAULT_LANGUAGE);
      translate.use(DEFAULT_LANGUAGE);
    }),
  ]);
}
