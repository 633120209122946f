/*
 * Offers the lines of a sale for a gift ticket and prints the chosen ones, using the steps of
 * loading, choosing and emitting that it inherits. The constructor receives the lines, so ask
 * resolves at once and there is never anything pending or related. The quantities travel to the
 * print service as one text, and the price is 0 throughout.
 */
import type { DocumentLine } from '../../core/records/document.model';
import { EmissionDesk } from './emission-desk';
import { giftRow, type Units } from './emission.rules';

/** Prints what somebody gives away, without its prices, so that it can be exchanged. Nothing is asked or stored. */
export class GiftTickets extends EmissionDesk<readonly DocumentLine[], DocumentLine> {
  readonly words = {
    title: 'Emitir Talão de Oferta',
    key: 'Emitir Talão de Oferta',
    keyIcon: 'gift-outline',
    cancelKey: 'Cancelar',
    subject: 'Items',
    action: 'Imprimir Talão de Oferta',
    choose: 'Seleccione os Items<br>a incluir no Talão de Oferta!',
    choosesAll: true,
  };

  /**
   * Tells the first begin, which passes true on, from later ones, which pass false.
   */
  private hasBegun = false;

  constructor(
    private readonly document: number,
    private readonly lines: readonly DocumentLine[],
  ) {
    super();
  }

  protected ask = () => Promise.resolve(this.lines);
  protected offerOf = (lines: readonly DocumentLine[]) => ({ lines, pending: [], related: [] });
  protected rowOf = (line: DocumentLine, units: Units | undefined) => giftRow(line, units, this.formats);
  protected wholeOf = ({ base_qty: quantity }: DocumentLine) => ({ quantity, price: 0 });

  /** Who starts over chooses each line himself. */
  protected override begin(): void {
    super.begin(!this.hasBegun);
    this.hasBegun = true;
  }

  protected numpadOf = ({ base_qty: most }: DocumentLine) => ({
    options: [{ field: 'base_qty', type: 'quantity' as const, text: 'Quantidade a Devolver' }],
    data: { base_qty: most },
    // A returned text refuses the input, while units accept it. With 3 on the line, 3 is accepted
    // and 0 or 4 are refused.
    read: (typed: Record<string, unknown>) => {
      const quantity = this.typed(typed['base_qty'], most, 'round2Quantity');
      if (quantity <= 0) return 'Quantidade deve ser maior que 0';
      if (quantity > most) return `Quantidade deve ser no máximo ${this.formats.quantity(most)}`;
      return { quantity, price: 0 };
    },
  });

  protected async emitChosen(): Promise<boolean> {
    const gift_details = this.chosenLines()
      .map(({ line, quantity }) => {
        // A whole line keeps the text it came with; only a changed quantity is formatted anew.
        const text =
          quantity === line.base_qty ? line._base_qty : this.renders.renderFormatQuantity(quantity);
        return `${line.id}|${text}`;
      })
      .join(';');
    // The print data is spread first, so the values set here win over it and one copy is printed.
    const options = { ...this.prints.getPrintData(), print_copies: 1, is_gift_ticket: true, gift_details };
    await this.loaders.showWhile(
      'A Emitir Talão de Oferta...<br>Por Favor Aguarde.',
      () =>
        this.prints.sendPrintSale(this.kind, this.document, options, {
          noCashDrawer: true,
          skipLoading: true,
        }),
      { goesOn: true },
    );
    return true;
  }
}
