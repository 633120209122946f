/*
 * Lets an operator settle an invoice, wholly or in part, and emits the receipt. The amount is the
 * one choice he makes, and both the view and the request read it. A touch without an amount opens
 * the numpad and goes straight on to emitting; a touch with one clears it. A payment method and a
 * confirmation are asked for before the request is sent.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import type { ListItemId } from '../../components/lists/rows/list-item';
import { SaleDocumentKind } from '../../core/enums';
import type { ReceiptEmission } from '../../core/records/emission.model';
import { Settings } from '../../core/session/settings';
import { EmissionFrameComponent } from './emission-frame.component';
import { EmissionScreen } from './emission-screen';
import { type EmissionTab, receiptView } from './emission.rules';

/** Takes money for an invoice that was not paid when it was made. */
@Component({
  selector: 'component-emit-receipts',
  imports: [EmissionFrameComponent],
  template: `
    <component-emission-frame
      title="Emitir Recibo"
      emitText="Emitir Recibo"
      [view]="view()"
      [(tab)]="tab"
      (refresh)="load()"
      (rowClick)="touch()"
      (pendingDelete)="cancelPending($event)"
      (emitClick)="emitReceipt()"
      (dismiss)="dismiss.emit()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmitReceiptsComponent extends EmissionScreen<ReceiptEmission> {
  private readonly settings = inject(Settings);

  protected readonly subject = 'Recibos';
  /**
   * 0 means that nothing is chosen. The numpad lets through only amounts above 0 and up to what is
   * due, so a typed amount cannot be mistaken for none.
   */
  private readonly amount = signal(0);

  protected ask = () => this.apiRoutes.getEmitReceipts(this.pk());
  protected viewOf = (state: ReceiptEmission) => receiptView(state, this.amount(), this.formats);

  /**
   * A paid invoice has nothing left to settle, so it opens on the receipts it already has.
   */
  protected begin({ is_paid }: ReceiptEmission): EmissionTab {
    this.amount.set(0);
    return is_paid ? 'related' : 'emit';
  }

  /** An amount that was typed is asked for at once. */
  protected async touch(): Promise<void> {
    // A second touch takes the amount back and ends there, without opening the numpad.
    if (this.amount()) return this.amount.set(0);
    await this.run(this.subject, () => this.askAmount(this.state()!.total_due_amount));
    // Emitting starts after the first run has ended, not inside it. If the numpad was given up,
    // the amount is still 0 and no receipt follows.
    if (this.amount()) await this.emitReceipt();
  }

  private async askAmount(due: number): Promise<void> {
    // Used both for the check and for the amount that is kept, so what was accepted is what is
    // stored. Unreadable input counts as 0 and is refused.
    const read = (typed: unknown) => this.renders.round2Currency(this.renders.getFloat(typed) || 0);
    const { total_received_amount: typed } = await this.numpad.open({
      options: [
        {
          field: 'total_received_amount',
          type: 'currency',
          text: 'Valor a Liquidar',
          decimals: this.settings.currencyNumDecimals,
        },
      ],
      data: { total_received_amount: due },
      formButtonText: 'Confirmar',
      // Returning false refuses the amount, with a warning that says why. With 20 due, 20 is
      // accepted, while 0 and 20.01 are refused.
      confirm: (values) => {
        const amount = read(values['total_received_amount']);
        if (amount > 0 && amount <= due) return true;
        this.warn(
          amount > 0
            ? `Valor Recebido deve ser no máximo ${this.formats.money(due)}`
            : 'Valor Recebido deve ser maior que 0',
        );
        return false;
      },
    });
    this.amount.set(read(typed));
  }

  protected emitReceipt(): Promise<void> {
    return this.run('Emitir Recibo', async () => {
      const payment_method = await this.prompts.selectPaymentMethod();
      await this.confirm(
        'Confirma Dados para Emissão de Recibo?',
        'Ao confirmar, será emitido e impresso um recibo com o valor a liquidar na factura com o método de pagamento indicado.',
      );
      // The amount is read only here, once the payment method is chosen and the confirmation
      // given.
      const values = { total_received_amount: this.amount(), payment_method, finalize: true };
      await this.emit(
        { text: 'A Emitir Recibo', page: 'pos/sale/emit-receipt', kind: SaleDocumentKind.receipt },
        () => this.apiRoutes.emitReceipt(this.pk(), values),
        () => this.wantsPrint('Imprimir Recibo?', 'Ao confirmar, o recibo será impresso em talão.'),
      );
    });
  }

  protected async cancel(state: ReceiptEmission, pending: ListItemId): Promise<void> {
    // An id that is not among the receipts in preparation does nothing.
    const receipt = state.receipt_details_in_preparation?.find(({ id }) => id === pending);
    if (receipt) await this.actions.confirmCancelReceiptInPreparation(receipt);
  }
}
