/*
 * Turns lines of an earlier document into a sale, by filling in the steps that `EmissionDesk`
 * leaves to its subclasses. The reply to `ask` brings the lines still to convert and the kinds of
 * sale that the document can become. The operator's choice of target and customer is held in
 * signals, from which `target`, `canEmit` and `customerRows` follow. `emitChosen` gathers lines,
 * target and customer into one request, asks for payment and confirmation, and then issues it.
 */
import { computed, inject, signal } from '@angular/core';
import type { ListItem } from '../../components/lists/rows/list-item';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { DocumentNature } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import type { Customer } from '../../core/records/customer.model';
import type { AvailableLine, RelatedSale, SaleEmission, SaleValues } from '../../core/records/emission.model';
import { isSameId } from '../../core/utils/values.rules';
import { CustomersService } from '../../master-data/customers/customers.service';
import { EmissionDesk } from './emission-desk';
import { conversionRow, type ConvertedKind, paidState, type Units } from './emission.rules';

/**
 * Only these two texts differ between the kinds; the constructor adds those they share.
 */
const KINDS: Record<ConvertedKind, { key: string; subject: string }> = {
  order: { key: 'Converter Encomenda', subject: 'Conversão da Encomenda' },
  estimate: { key: 'Converter Orçamento', subject: 'Conversão do Orçamento' },
  guide: { key: 'Converter Guia', subject: 'Conversão da Guia' },
};
/**
 * For these natures `emitChosen` asks for a payment method; the others are sent without one.
 */
const PAID_AT_ONCE = [DocumentNature.invoice_receipt, DocumentNature.simplified_invoice];

/** Sells what was ordered, estimated, reserved or sent before. */
export class Conversions extends EmissionDesk<SaleEmission, AvailableLine> {
  private readonly customers = inject(CustomersService);
  private readonly selectors = inject(SelectorsService);

  /**
   * Set in the constructor, since its texts depend on `converts`.
   */
  readonly words;
  private readonly customer = signal<Customer | null>(null);
  /**
   * Only a wish: `target` holds it against what the reply allows. `begin` doesn't reset it, so a
   * choice outlasts a new start.
   */
  private readonly wantedTarget = signal(String(DocumentNature.invoice_receipt));
  /**
   * Empty until there is a reply, which leaves `target` undefined and `canEmit` false.
   */
  private readonly targets = computed(() => this.reply()?.convertible_targets ?? []);
  /** What the document becomes: never anything that it can't. */
  readonly target = computed(() => {
    const targets = this.targets();
    const wanted = targets.find(({ value }) => isSameId(value, this.wantedTarget()));
    // A single possible target is taken even when another was wished for. With two or more, and
    // the wish not among them, it stays undefined and the operator has to choose.
    return wanted ?? (targets.length === 1 ? targets[0] : undefined);
  });
  override readonly canEmit = computed(() => this.chosenLines().length > 0 && Boolean(this.target()));
  /** Only an estimate may still be for anybody. */
  readonly customerRows = computed((): ListItem[] => {
    // The name is escaped, so that a "<" or "&" in it stays text.
    const customer = this.customer();
    return [
      { type: 'header', title: 'Cliente' },
      {
        id: 'change-customer',
        title: customer ? escapeHtml(customer.customer_name) : 'Indique Cliente',
        titleColor: customer ? null : 'danger',
        subTitle: customer && html`<b>Código:</b> ${customer.code}`,
        delete: true,
      },
    ];
  });

  /**
   * Must run in an injection context, because the fields call `inject`.
   */
  constructor(
    private readonly source: number,
    readonly converts: ConvertedKind,
  ) {
    super();
    this.words = {
      ...KINDS[converts],
      title: 'Emitir Venda',
      action: 'Emitir Venda',
      total: 'Valor dos Items',
      choose: 'Seleccione os Items a Converter',
      done: 'Todos os Items<br>foram Convertidos',
      finishFirst: 'Por Favor, Finalize as<br>Vendas em Curso!',
      linesTab: 'Items por Converter',
      // The count decides only whether there is a title: 0 gives an empty one, 3 gives "Vendas"
      // without the number.
      relatedTab: (count: number) => (count ? 'Vendas' : ''),
    };
  }

  protected ask = () => this.apiRoutes.getEmitSales(this.source);

  /**
   * A list that the reply leaves out counts as empty.
   */
  protected offerOf = (reply: SaleEmission) => ({
    lines: reply.available_dt_details ?? [],
    pending: reply.related_sales_in_preparation ?? [],
    related: reply.related_sales_finalized_or_annuled ?? [],
  });

  protected rowOf = (line: AvailableLine, units: Units | undefined) =>
    conversionRow(line, units, this.formats);
  /**
   * The whole line is all of its `base_qty`, at its own unit price.
   */
  protected wholeOf = ({ base_qty, unit_price }: AvailableLine) => ({
    quantity: base_qty,
    price: unit_price,
  });
  protected override stateOf(sale: RelatedSale) {
    return paidState(sale, this.formats);
  }

  /**
   * A customer chosen before must not slip into the next sale.
   */
  protected override begin(): void {
    super.begin();
    this.customer.set(null);
  }

  /**
   * Only the quantity can be typed; the line's price is passed on unchanged.
   */
  protected numpadOf = ({ base_qty, unit_price: price }: AvailableLine) => ({
    options: [{ field: 'base_qty', type: 'quantity' as const, text: 'Quantidade a Converter' }],
    data: { base_qty },
    // Gives the new values, or a text that says why they are refused. A quantity of 0 is refused.
    read: (typed: Record<string, unknown>) => {
      const quantity = this.typed(typed['base_qty'], base_qty, 'round2Quantity');
      return quantity > 0 ? { quantity, price } : 'Quantidade deve ser maior que 0';
    },
  });

  async chooseTarget(): Promise<void> {
    await this.run(this.words.action, async () => {
      const options = this.targets().map(({ value, text }) => ({
        value,
        text: escapeHtml(text),
        icon: 'document-text-outline',
      }));
      const title = 'Escolha o Tipo de Venda:';
      // The wish changes only once the selection resolves; if it rejects, the former target stays.
      this.wantedTarget.set(
        await this.selectors.openSelectOptionModal(options, this.target()?.value, { title }),
      );
    });
  }

  /**
   * Here too a rejected selection keeps the customer chosen before.
   */
  async chooseCustomer(): Promise<void> {
    await this.run(this.words.action, async () =>
      this.customer.set(await this.customers.showSelectCustomerModal()),
    );
  }

  clearCustomer(): void {
    // Ignored while busy, so that the customer doesn't change under a step that is under way.
    if (!this.isBusy()) this.customer.set(null);
  }

  /**
   * Target, lines and customer are read before the first dialog, so the request carries what was
   * chosen when the emission began. The order matters: a rejection while choosing the payment or
   * confirming ends the method before anything is issued.
   */
  protected async emitChosen(): Promise<void> {
    const target = this.target();
    if (!target) return;
    // `base_qty` carries the chosen quantity, not the line's full one. The price isn't sent.
    const values: SaleValues = {
      details: this.chosenLines().map(({ line, quantity }) => ({ id: line.id, base_qty: quantity })),
      finalize: true,
      target_document_nature: target.value,
    };
    const customer = this.customer();
    // Without a customer the field is left out altogether.
    if (customer) values.party_id = customer.id;
    if (PAID_AT_ONCE.some((nature) => isSameId(nature, target.value)))
      values.payment_method = await this.selectPaymentMethod();
    // Its result isn't looked at: only a rejection stops the sale here.
    await this.confirm(
      'Confirma Emissão da Venda?',
      'Ao confirmar, será emitida e impressa uma venda com os items indicados e com o respectivo método de pagamento.',
    );
    await this.issue({
      wait: 'A Emitir Venda',
      page: 'pos/sale/emit-sale',
      // A function, so that the request doesn't start before `issue` calls it.
      send: () => this.apiRoutes.emitSale(this.source, values),
    });
  }
}
