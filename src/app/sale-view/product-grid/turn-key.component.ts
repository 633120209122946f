/*
 * Draws one paging button and reports a step of -1 or 1 when it is pressed; which page is shown
 * stays with the host. The direction in `to` settles the label, the icon and which flag of `page`
 * enables the button, so the host must pass a fresh `page` after each turn.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';

/** One of the two arrows that turn the pages of families or products. */
@Component({
  selector: 'component-turn-key',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      class="tk-key"
      [attr.data-id]="isBack() ? 'back' : 'next'"
      [attr.aria-label]="isBack() ? 'Anterior' : 'Seguinte'"
      [disabled]="!(isBack() ? page().canGoBack : page().canGoOn)"
      (click)="turned.emit(isBack() ? -1 : 1)"
    >
      <tk-icon [name]="icon() + (isBack() ? '-back-outline' : '-forward-outline')" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: grid;
      min-width: 48px;
    }
    .tk-key {
      padding: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TurnKeyComponent {
  readonly to = input.required<'back' | 'next'>();
  readonly page = input.required<{ canGoBack: boolean; canGoOn: boolean }>();
  /**
   * Only the first half of the icon's name: "chevron" with "next" becomes
   * "chevron-forward-outline".
   */
  readonly icon = input<'arrow' | 'chevron'>('arrow');
  readonly turned = output<1 | -1>();

  protected readonly isBack = computed(() => this.to() === 'back');
}
