/*
 * Settles an invoice, wholly or in part, with the steps of loading, choosing and emitting that it
 * inherits. The invoice stands as a single line with quantity 1 and the amount to pay as its
 * price, so choosing a line also serves for choosing money. Typing an amount leads straight to the
 * payment method, the confirmation and the request.
 */
import { inject } from '@angular/core';
import { ConsultDocsType, SaleDocumentKind } from '../../core/enums';
import type { ReceiptEmission, RelatedSale } from '../../core/records/emission.model';
import { Settings } from '../../core/session/settings';
import { EmissionDesk } from './emission-desk';
import { FINALIZED, invoiceRow, type Units } from './emission.rules';

/** Takes money for an invoice that was not paid when it was made. Its one line is the invoice itself. */
export class Receipts extends EmissionDesk<ReceiptEmission, ReceiptEmission> {
  private readonly settings = inject(Settings);

  readonly words = {
    title: 'Emitir Recibo',
    key: 'Emitir Recibo',
    subject: 'Recibos',
    action: 'Emitir Recibo',
    total: 'Valor a Liquidar',
    choose: 'Indique o Valor a<br>Liquidar da Factura',
    done: 'A Factura foi<br>Liquidada com Sucesso!',
    finishFirst: 'Por Favor, Finalize os<br>Recibos em Curso!',
    linesTab: 'Em Dívida',
    // Without receipts the label is empty instead of showing a count of 0.
    relatedTab: (count: number) => (count ? `Recibos [${count}]` : ''),
  };
  protected override readonly relatedType = ConsultDocsType.receipts;
  protected override readonly kind = SaleDocumentKind.receipt;

  constructor(private readonly invoice: number) {
    super();
  }

  protected ask = () => this.apiRoutes.getEmitReceipts(this.invoice);

  /**
   * A paid invoice offers no line, so nothing can be chosen. Lists missing from the reply count as
   * empty.
   */
  protected offerOf = (reply: ReceiptEmission) => ({
    lines: reply.is_paid ? [] : [reply],
    pending: reply.receipt_details_in_preparation ?? [],
    related: reply.receipt_details_finalized_or_annuled ?? [],
  });

  protected rowOf = (invoice: ReceiptEmission, units: Units | undefined) =>
    invoiceRow(invoice, units, this.formats);
  /**
   * With 20 due, the whole is one unit at a price of 20.
   */
  protected wholeOf = ({ total_due_amount: price }: ReceiptEmission) => ({ quantity: 1, price });
  protected override stateOf() {
    return { ...FINALIZED, color: 'primary' };
  }
  protected override cancel(pending: RelatedSale) {
    return this.actions.confirmCancelReceiptInPreparation(pending);
  }

  protected numpadOf({ total_due_amount }: ReceiptEmission) {
    // What the numpad shows must be accepted, whatever decimals follow in the reply.
    const due = this.renders.round2Currency(total_due_amount);
    return {
      options: [
        {
          field: 'total_received_amount',
          type: 'currency' as const,
          text: 'Valor a Liquidar',
          decimals: this.settings.currencyNumDecimals,
        },
      ],
      data: { total_received_amount: due },
      // A returned text refuses the input, while units accept it. With 12.30 due, 12.30 is
      // accepted and 12.31 refused.
      read: ({ total_received_amount: typed }: Record<string, unknown>) => {
        // Rounded before the checks, like the amount due, so both sides compare alike and an
        // amount that rounds to 0 is refused. Unreadable input counts as 0.
        const price = this.renders.round2Currency(this.renders.getMoney(typed) || 0);
        if (price <= 0) return 'Valor Recebido deve ser maior que 0';
        if (price > due) return `Valor Recebido deve ser no máximo ${this.formats.money(due)}`;
        return { quantity: 1, price };
      },
    };
  }

  /** An amount that was typed is asked for at once. */
  protected override async choose(invoice: ReceiptEmission): Promise<void> {
    // Has to finish first, because it keeps the typed price that emitChosen then reads from the
    // chosen lines. If it throws, no receipt is asked for.
    await super.choose(invoice);
    await this.emitChosen();
  }

  protected async emitChosen(): Promise<void> {
    // There is at most one line, so the first is the whole choice; the defaults give 0 where none
    // is chosen. The amount is fixed here, before the questions that follow.
    const [{ price: total_received_amount = 0 } = {}] = this.chosenLines();
    const payment_method = await this.selectPaymentMethod();
    // The result is not looked at, so only an exception from here keeps the receipt from being
    // issued.
    await this.confirm(
      'Confirma Dados para Emissão de Recibo?',
      'Ao confirmar, será emitido e impresso um recibo com o valor a liquidar na factura com o método de pagamento indicado.',
    );
    await this.issue({
      wait: 'A Emitir Recibo',
      page: 'pos/sale/emit-receipt',
      // A function, so that the request leaves when issue calls for it and not while its arguments
      // are put together.
      send: () =>
        this.apiRoutes.emitReceipt(this.invoice, { total_received_amount, payment_method, finalize: true }),
      // Also left to issue to call, so the question about paper stays apart from the confirmation
      // of the receipt itself.
      wantsPaper: () =>
        this.loaders.confirmActionAlert(
          'Imprimir Recibo?',
          'Ao confirmar, o recibo será impresso em talão.',
          { confirmText: 'Imprimir' },
        ),
    });
  }
}
