import { computed, Directive, input } from '@angular/core';

/** What a host can set around the fields of a form and the rows of a list: the heading above, a switch and a further key below. */
@Directive()
export abstract class FrameOptions {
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

  protected readonly extraHelp = computed(() =>
    [
      this.extraButtonHelpText(),
      this.extraButtonHelpText2(),
      this.extraButtonHelpText3(),
      this.extraButtonHelpText4(),
    ].filter(Boolean),
  );
}
