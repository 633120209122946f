import { Directive, input } from '@angular/core';
import { FrameOptions } from '../chrome/frame-options';
import type { FormSection, FormTab } from './form.model';

/** What a host can set on a form, whether it stands on a page or in its dialog. */
@Directive()
export abstract class FormOptions extends FrameOptions {
  readonly fields = input<readonly FormSection[]>([]);
  readonly tabs = input<readonly FormTab[]>([]);
  readonly tab = input('');
  readonly useHeader = input(true);
}
