/*
 * Shows the options as keys and answers with the value of the one that is picked, without a
 * separate confirmation. Leaving goes through a second output, which Escape also triggers while
 * `useDismiss` is true. The component never closes itself; the listener to its outputs has to.
 * Colours are adjusted just before drawing, so the options themselves stay as given.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { whenPresented } from '../../core/overlays/when-shown';
import { PlatformService } from '../../core/platform/platform.service';
import { flashActiveButton } from '../../core/utils';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import type { GridOption, OptionValue } from './select-option';

/** A few options as large keys. */
@Component({
  selector: 'component-select-option-modal',
  imports: [FooterScrollerPosComponent, IconComponent, MarkupDirective, PageHeaderComponent],
  templateUrl: './select-option-modal.component.html',
  styleUrl: './select-option-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(keydown.escape)': 'useDismiss() && dismiss.emit()' },
})
export class SelectOptionModalComponent {
  protected readonly isWeb = inject(PlatformService).isWeb;

  readonly title = input('Seleccione uma Opção');
  readonly subTitle = input('');
  readonly options = input<readonly GridOption[]>([]);
  readonly useDismiss = input(true);
  readonly optionClick = output<OptionValue>();
  readonly dismiss = output();

  /**
   * A required query throws when it is read before the view exists, so the constructor reads it
   * only inside the callback.
   */
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');

  constructor() {
    // The options themselves don't get the focus: the Enter that ends a scan would choose the first one.
    whenPresented(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, () =>
      this.body().nativeElement.focus(),
    );
  }

  protected pick(option: GridOption, event: Event): void {
    flashActiveButton(event, '.options');
    this.optionClick.emit(option.value);
  }

  /** Options are `secondary` by default. Where all are tinted none stands out, so those are drawn neutral. */
  protected fill({ color }: GridOption): string {
    // An active option comes out of `gridOptions` as `primary` and passes through unchanged, so it
    // stands out among the neutral keys.
    return color === 'secondary' || color === 'danger' ? 'tertiary' : color;
  }
  protected ink({ color }: GridOption): string {
    // The key of a `danger` option is drawn as `tertiary` by `fill`, so this class on the ink is
    // what still sets it apart.
    return color === 'danger' ? 'ink-danger' : '';
  }
}
