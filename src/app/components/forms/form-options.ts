import { Directive, input } from '@angular/core';
import type { FormSection, FormTab } from './form.model';

/** What a host can set on a form, whether it stands on a page or in its dialog. */
@Directive()
export abstract class FormOptions {
  readonly fields = input<readonly FormSection[]>([]);
  readonly tabs = input<readonly FormTab[]>([]);
  readonly tab = input('');

  readonly useHeader = input(true);
  readonly title = input('');
  readonly titleAlign = input<'left' | 'center' | 'right' | ''>('left');
  readonly useSubTitle = input(false);
  readonly subTitle = input('');

  readonly useToggleButton = input(false);
  readonly toggleOnText = input('');
  readonly toggleOffText = input('');
  readonly toggleHelpText = input('');

  readonly useExtraButton = input(false);
  readonly extraButtonText = input('');
  readonly extraButtonIcon = input('');
  readonly extraButtonColor = input('primary');
  readonly extraButtonHelpText = input('');
  readonly extraButtonHelpText2 = input('');
  readonly extraButtonHelpText3 = input('');
  readonly extraButtonHelpText4 = input('');
}
