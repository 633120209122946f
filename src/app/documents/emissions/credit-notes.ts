/*
 * Issues a credit note for lines of one sale, by filling in the steps that `EmissionDesk` leaves
 * to its subclasses. The reply to `ask` brings the lines that can still be returned, and also
 * settles whether prices include tax, which reason is proposed and whether a payment method is
 * needed. `emitChosen` asks for the reason, perhaps for the payment, and for confirmation before
 * it issues the note.
 */
import type { AvailableLine, CreditNoteEmission, CreditNoteValues } from '../../core/records/emission.model';
import { ConsultDocsType } from '../../core/enums';
import { EmissionDesk } from './emission-desk';
import { returnRow, type Units } from './emission.rules';

/** Takes goods of an invoiced sale back. */
export class CreditNotes extends EmissionDesk<CreditNoteEmission, AvailableLine> {
  readonly words = {
    title: 'Emitir Devolução/Troca',
    key: 'Emitir Devolução',
    subject: 'Notas de Crédito',
    action: 'Emitir Nota de Crédito',
    total: 'Total a Devolver',
    choose: 'Seleccione os Items<br>a devolver na Nota de Crédito!',
    done: 'Todos os Items<br>foram Devolvidos',
    finishFirst: 'Por Favor, Finalize as Notas de Crédito em Curso!',
    linesTab: 'Items',
    // The count is shown even when it is 0.
    relatedTab: (count: number) => `Notas de Crédito [${count}]`,
    choosesAll: true,
  };
  protected override readonly relatedType = ConsultDocsType.creditnotes;
  /** As it was typed last. */
  private reason = '';

  constructor(private readonly sale: number) {
    super();
  }

  protected ask = () => this.apiRoutes.getEmitCreditNotes(this.sale);

  /**
   * Lists missing from the reply are taken as empty.
   */
  protected offerOf = (reply: CreditNoteEmission) => ({
    lines: reply.available_dt_details ?? [],
    pending: reply.credit_notes_in_preparation ?? [],
    related: reply.credit_notes_finalized_or_annuled ?? [],
  });

  protected rowOf = (line: AvailableLine, units: Units | undefined) =>
    returnRow(line, units, this.reply()?.is_tax_included, this.formats);

  protected wholeOf = ({ base_qty, unit_price }: AvailableLine) => ({
    quantity: base_qty,
    price: unit_price,
  });

  /**
   * Also says "s/IVA" while there is no reply yet.
   */
  protected override noteOnTotal(): string {
    return this.reply()?.is_tax_included ? '' : 's/IVA';
  }

  /**
   * Needs the reply to be there already. Its reason replaces whatever was typed before, and
   * without one the text starts empty.
   */
  protected override begin(): void {
    super.begin();
    this.reason = this.reply()?.emission_reason ?? '';
  }

  /**
   * Unlike a conversion, a return may change the unit price as well as the quantity.
   */
  protected numpadOf = ({ base_qty, unit_price }: AvailableLine) => ({
    options: [
      { field: 'base_qty', type: 'quantity' as const, text: 'Quantidade a Devolver' },
      { field: 'unit_price', type: 'currency' as const, text: 'Preço Unitário' },
    ],
    data: { base_qty, unit_price },
    // The quantity must be above 0, while a price of 0 is allowed: 2 items at 0 pass. When both
    // are wrong, the text about the quantity comes first.
    read: (typed: Record<string, unknown>) => {
      const quantity = this.typed(typed['base_qty'], base_qty, 'round2Quantity');
      const price = this.typed(typed['unit_price'], unit_price, 'round2Price');
      if (quantity <= 0) return 'Quantidade deve ser maior que 0';
      if (price < 0) return 'Preço Unitário deve ser maior ou igual a 0';
      return { quantity, price };
    },
    closesOnRefusal: true,
  });

  protected async emitChosen(): Promise<void> {
    // Stored before the later steps, so that it is proposed again when one of them breaks off. If
    // the question itself rejects, the former reason stays.
    this.reason = await this.prompts.askEmissionReason(this.reason);
    // Quantity and price are those chosen for the return, which may differ from the line's own.
    const values: CreditNoteValues = {
      details: this.chosenLines().map(({ line, quantity, price }) => ({
        id: line.id,
        base_qty: quantity,
        line_unit_value: price,
      })),
      finalize: true,
      emission_reason: this.reason,
    };
    // The reply decides whether a payment method is asked for; otherwise the field is left out.
    if (this.reply()?.ask_payment_onclose)
      values.payment_method = await this.selectPaymentMethod({ isPayBack: true });
    // Nothing has been sent up to here, and a rejection keeps it so.
    await this.confirm(
      'Confirma Emissão da Nota de Crédito?',
      'Ao confirmar, será emitida e impressa uma nota de crédito com os items indicados e com o respectivo método de pagamento.',
    );
    await this.issue({
      wait: 'A Emitir Devolução',
      page: 'pos/sale/emit-credit-note',
      // Called by `issue`, with the values gathered above.
      send: () => this.apiRoutes.emitCreditNote(this.sale, values),
    });
  }
}
