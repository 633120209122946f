/*
 * Shows the progress of one cash operation, with the sum, what was received, what was given out
 * and a button to cancel. It holds no state and decides nothing: the parent hands in a finished
 * view and hears of each press. What a press means depends on `isStopping` in that view, and is
 * settled by the parent.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';

/** What customer and cashier read while the machine counts. Amounts are ready to be shown. */
export interface CashMachineView {
  /**
   * Switches the wording between a payout and a sale, and hides the received row for a payout,
   * where nobody inserts money.
   */
  isPayBack: boolean;
  /** It was told to stop, and gives back what was inserted. */
  isStopping: boolean;
  /**
   * A formatted text, not a number: the template also passes its length to the styles as
   * `--chars`.
   */
  total: string;
  received: string;
  /** Given out: change, or what is paid back. */
  given: string;
}

/**
 * The same button serves two stages. Before a cancel it offers to stop; once `isStopping` is set,
 * it offers not to wait any longer. It emits the same event in both.
 */
@Component({
  selector: 'component-cash-machine',
  imports: [IconComponent],
  template: `
    @let shown = view();
    <section class="tk-on-readout piece" aria-live="polite">
      <h2 class="title">
        <tk-icon name="cash-outline" aria-hidden="true" />
        {{ shown.isPayBack ? 'Valor a Devolver:' : 'Valor a Receber:' }}
      </h2>
      <output class="tk-figure ink-warning" [style.--chars]="shown.total.length">{{ shown.total }}</output>
      <p class="wait">
        <span class="tk-spinner" aria-hidden="true"></span>
        @if (shown.isStopping) {
          A Cancelar Operação...
        } @else {
          {{ shown.isPayBack ? 'A Processar Devolução...' : 'A Aguardar Pagamento...' }}
        }
      </p>
      @if (!shown.isPayBack) {
        <p class="row">
          <span>Recebido:</span> <b class="ink-success">{{ shown.received }}</b>
        </p>
      }
      <p class="row">
        <span>{{ shown.isPayBack ? 'Devolvido:' : 'Troco:' }}</span> <b>{{ shown.given }}</b>
      </p>
    </section>
    <button
      type="button"
      class="tk-key is-secondary color-danger"
      [attr.data-id]="shown.isStopping"
      (click)="cancelClick.emit()"
    >
      <tk-icon name="close-outline" aria-hidden="true" />
      @if (shown.isStopping) {
        Não Esperar
      } @else {
        {{ shown.isPayBack ? 'Cancelar Devolução' : 'Cancelar Pagamento' }}
      }
    </button>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--tk-gap);
    }
    .piece {
      container-type: inline-size;
      display: grid;
      padding: 20px 24px 24px;
      border-radius: var(--tk-r-tile);
      --tk-figure: 80px;
    }
    .title,
    .wait {
      display: flex;
      align-items: center;
      gap: 12px;
      margin: 0;
      font-size: 1.25rem;
    }
    .title {
      font-weight: var(--tk-weight-title);

      tk-icon {
        font-size: 32px;
      }
    }
    .tk-figure {
      justify-self: end;
    }
    .wait {
      margin: 8px 0 16px;
    }
    .row {
      display: flex;
      justify-content: space-between;
      margin: 0;
      font-size: 1.1875rem;
      line-height: 2rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CashMachineComponent {
  /**
   * Has to be replaced by a new object for each change: with OnPush, a field altered in place
   * would not redraw the component.
   */
  readonly view = input.required<CashMachineView>();
  /** Also when it is stopping: then nobody waits for the end of that. */
  readonly cancelClick = output();
}
