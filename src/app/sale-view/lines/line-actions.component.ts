/*
 * Offers the buttons for one sale line and turns each press into an output. The list of buttons is
 * computed from the line, the kitchen flag and a terminal setting, and the template draws whatever
 * is left of it, so a button is added or dropped by changing the list alone. The outputs carry no
 * value: whoever binds them has to know which line was passed in.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import type { SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';

/** What can be done to the selected line, below its row. */
@Component({
  selector: 'component-line-actions',
  imports: [IconComponent],
  template: `
    @for (key of keys(); track key.text) {
      <button type="button" class="tk-key is-low" (click)="key.click.emit()">
        <tk-icon class="ink-{{ key.color }}" [name]="key.icon" aria-hidden="true" />
        <span>{{ key.text }}</span>
        @if (isCheckout && key.caption) {
          <span class="tk-caption">{{ key.caption }}</span>
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--tk-gap);
      padding: var(--tk-gap);
      background: var(--tk-ground);
      container-type: inline-size;
    }
    .tk-key {
      flex: 1 1 0;
      min-width: 0;
    }
    @container (width < 700px) {
      .tk-key {
        gap: 6px;
        padding-inline: 4px;
        font-stretch: 84%;
      }
    }
    /* Words beside the icons need the width of two keys. */
    @container (width < 480px) {
      .tk-key:nth-last-child(n + 3),
      .tk-key:nth-last-child(n + 3) ~ .tk-key {
        flex-direction: column;
        gap: 0;
        padding: 0;
        font-size: var(--tk-tiny);
        line-height: 1rem;
        > tk-icon {
          font-size: 20px;
        }
      }
    }
    /* Five words find no room in a phone's list: there the icons stand alone. */
    @container (width < 20rem) {
      .tk-key:nth-last-child(n + 5) > span,
      .tk-key:nth-last-child(n + 5) ~ .tk-key > span {
        position: absolute;
        clip-path: inset(50%);
      }
    }
    @container (width < 16rem) {
      .tk-key {
        font-stretch: 76%;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineActionsComponent {
  private readonly settings = inject(Settings);

  readonly line = input.required<SaleDetail>();
  /** The sale's lines go to the kitchen. */
  readonly usesOrders = input(false);

  readonly detailDelete = output();
  readonly detailEdit = output();
  readonly detailOrders = output();
  readonly detailOrderReprint = output();
  readonly detailSubtract = output();
  readonly detailAdd = output();

  /**
   * This setting and the next are read once, when the component is created; a change to them
   * reaches only components made later.
   */
  protected readonly isCheckout = this.settings.terminalPosLayoutModeIsCheckout;
  private readonly changesUnits = this.settings.terminalPosUseLayoutOrdersOffline;

  /**
   * Each entry holds the output it fires, and the template calls `emit` on it. An entry without
   * `when` is kept, because the filter takes a left-out condition as true. The text is also the
   * key the template tracks by, so two entries must not share one. For a line with `order` false
   * that is no menu, with the kitchen and the unit keys both on, five remain: Apagar, Editar,
   * Mensagens, Menos and Mais.
   */
  protected readonly keys = computed(() => {
    const { order, is_menu } = this.line();
    // Reading `usesOrders()` here makes the list follow that input; `changesUnits` is a plain
    // value and triggers nothing.
    const { usesOrders, changesUnits } = { usesOrders: this.usesOrders(), changesUnits: this.changesUnits };
    return [
      { text: 'Apagar', icon: 'trash-outline', color: 'danger', caption: 'F2', click: this.detailDelete },
      { text: 'Editar', icon: 'create-outline', caption: 'F3', click: this.detailEdit },
      {
        text: 'Mensagens',
        icon: 'document-text-outline',
        click: this.detailOrders,
        when: usesOrders && !order && !is_menu,
      },
      {
        text: 'Reimprimir',
        icon: 'print-outline',
        click: this.detailOrderReprint,
        when: usesOrders && order,
      },
      {
        text: 'Menos',
        icon: 'remove-outline',
        color: 'danger',
        click: this.detailSubtract,
        when: changesUnits,
      },
      { text: 'Mais', icon: 'add-outline', color: 'success', click: this.detailAdd, when: changesUnits },
    ].filter(({ when = true }) => when);
  });
}
