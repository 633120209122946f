/*
 * Describes the product form as data: its tabs, the sections on them, and the requests to make
 * when certain fields change. The same settings steer all three, so a feature that is switched off
 * loses its tab, its sections and its change requests together. Sections point at tabs by id, and
 * the change requests point at fields by name, so renaming either means changing it in both
 * places. Nothing here talks to the cloud service; the form's values come in as an argument.
 */
import type {
  FormChangeEndpoint,
  FormField,
  FormSection,
  FormTab,
  FormValues,
} from '../../components/forms/form.model';
import type { PriceLine } from '../../core/records/price-line.model';
import type { ProductFormPrice } from '../../core/records/product.model';
import { fieldsOf, tabs, YES_OR_NO } from '../form-field.rules';
import { showMessages } from '../messages/linked-messages.rules';

/** What the company uses of all that a product can have. */
export interface ProductFormSettings {
  /**
   * Governs the orders tab, its sections and the request behind print_order. These have to switch
   * together, or a section would point at a tab that isn't there.
   */
  sendsOrders: boolean;
  useStockManagement: boolean;
  useTickets: boolean;
  useSecondaryVatTax: boolean;
  useLongDescription: boolean;
  /**
   * Picks the price without tax for the fields and the matching wording in the section's title.
   */
  isVatExempt: boolean;
  /**
   * May come in any order, as the price fields sort them. An empty list leaves out the whole price
   * section.
   */
  priceLines: readonly PriceLine[];
  /** Also for somebody who may not change the rest of a product. */
  mayChangePrices: boolean;
}

const OF_THE_FAMILY = 'Usar definições da Família/Sub-Família';
/**
 * The text is the value of a label field, so it is shown and not filled in. Callers spread the
 * result and add the tab themselves.
 */
const help = (text: string): FormSection => ({
  isOwn: true,
  fields: [{ id: 'button_help', type: 'label', value: text }],
});

/**
 * A third entry of false marks a tab the company doesn't use. The same flags guard the sections
 * below, so a condition changed here has to be changed there as well.
 */
export const productTabs = (use: ProductFormSettings): FormTab[] =>
  tabs(
    ['tab-general', 'Geral'],
    ['tab-taxes', 'Taxas/Preços'],
    ['tab-details', 'Detalhes'],
    ['tab-rest', 'Pedidos', use.sendsOrders],
    ['tab-properties', 'Props.'],
    ['tab-existences', 'Exist.', use.useStockManagement],
    ['tab-tickets', 'Ticket', use.useTickets],
  );

/**
 * A new product differs here only in its messages section, which is told so through isNew.
 */
export function productSections(
  instance: FormValues,
  use: ProductFormSettings,
  isNew = false,
): FormSection[] {
  const field = fieldsOf(instance);
  // Makes several fields of one type that need no options. With no ids it gives an empty list,
  // which is how an unused field such as vat2_tax or long_description vanishes without a gap.
  const all = (type: string, ...ids: string[]) => ids.map((id) => field(type, id));
  // Unused sections stand in the list as false, which keeps the order of the form readable in one
  // place. Defaults differ on purpose to be read with care: an ordering of 0 or empty becomes 999,
  // while a quantity of 0 stays 0.
  const sections: (FormSection | false)[] = [
    {
      title: 'Informação Geral',
      tab: 'tab-general',
      fields: [
        ...all('text', 'code', 'description'),
        field('text', 'short_description', { label: 'Descrição Curta (POS)' }),
        field('select', 'measure_unit'),
      ],
    },
    {
      title: 'Classificações',
      tab: 'tab-general',
      fields: [
        ...all('select', 'family', 'sub_family', 'product_type', 'product_category'),
        field('number', 'pos_sequence_number', {
          label: 'Ordenação',
          value: instance['pos_sequence_number'] || 999,
        }),
      ],
    },
    {
      title: 'Taxas e Impostos',
      tab: 'tab-taxes',
      fields: all('select', 'vat_tax', ...(use.useSecondaryVatTax ? ['vat2_tax'] : [])),
    },
    {
      title: 'Detalhes',
      tab: 'tab-details',
      fields: [
        field('text', 'button_description', { label: 'Descrição a mostrar no Botão' }),
        field('select', 'button_background_color', { label: 'Cor de fundo do Botão', emptyValue: 1 }),
        field('checkbox', 'is_disable_touch', { label: 'Esconder Produto em POS' }),
      ],
    },
    {
      ...help(
        'Se a "Descrição a mostrar no Botão" não for definida, será mostrada a Descrição Curta do Produto em alternativa.',
      ),
      tab: 'tab-details',
    },
    {
      title: 'Outros',
      tab: 'tab-details',
      fields: [
        ...all('text', ...(use.useLongDescription ? ['long_description'] : [])),
        ...all('checkbox', 'label_print_price', 'is_obsolete'),
        field('text', 'obs'),
      ],
    },
    use.sendsOrders && {
      title: 'Gestão de Pedidos',
      tab: 'tab-rest',
      fields: [
        field('select', 'order_group', { label: 'Grupo de Pedidos', empty: OF_THE_FAMILY }),
        field('select', 'print_order', { options: [{ value: '', text: OF_THE_FAMILY }, ...YES_OR_NO] }),
        field('select', 'order_printer_type'),
      ],
    },
    use.sendsOrders && {
      title: 'Descrição',
      tab: 'tab-rest',
      isOwn: true,
      fields: [field('text', 'order_description', { label: 'Descrição impressa nos Pedidos' })],
    },
    use.sendsOrders && {
      ...help(
        'Se a "Descrição impressa nos Pedidos" não for definida, a Descrição Curta do Produto será impressa em alternativa.',
      ),
      tab: 'tab-rest',
    },
    use.sendsOrders && showMessages(isNew),
    {
      title: 'Propriedades',
      tab: 'tab-properties',
      fields: [
        field('select', 'bar_code_type'),
        field('text', 'bar_code'),
        ...all('checkbox', 'read_weight_from_scale', 'has_lots'),
        field('text', 'lot_count'),
        field('select', 'date_expiration_type'),
      ],
    },
    use.useStockManagement && {
      title: 'Existências',
      tab: 'tab-existences',
      fields: [
        field('text', 'physical_qty', { format: 'quantity', value: instance['physical_qty'] ?? 0 }),
        ...all('checkbox', 'do_stock_management', 'can_have_negative_stock'),
      ],
    },
    use.useTickets && {
      title: 'Opções de Ticket',
      tab: 'tab-tickets',
      fields: [
        field('checkbox', 'is_ticket'),
        field('select', 'ticket_type'),
        field('checkbox', 'ticket_control', { label: 'Controlar por Entrada e Saída' }),
        field('checkbox', 'ticket_in', { label: 'Bilhete de Entrada/Ida' }),
        field('checkbox', 'ticket_out', { label: 'Bilhete de Saída/Volta' }),
        field('number', 'ticket_days'),
        field('checkbox', 'ticket_control_antipassback'),
      ],
    },
    use.useTickets && {
      title: 'Impressão',
      tab: 'tab-tickets',
      fields: [
        field('checkbox', 'is_accessory_print_product', { label: 'Imprimir Bilhete em Talão' }),
        field('number', 'accessory_print_number', { label: 'Número de Impressões' }),
        field('text', 'accessory_print_text1', { label: 'Texto (Linha 1)' }),
        field('text', 'accessory_print_text2', { label: 'Texto (Linha 2)' }),
      ],
    },
    use.priceLines.length > 0 && {
      title: `Preços de Venda (${use.isVatExempt ? 's/IVA' : 'c/IVA'})`,
      tab: 'tab-taxes',
      isOwn: true,
      staysOpen: use.mayChangePrices,
      fields: priceFields(instance, use),
    },
  ];
  // Takes out the switched-off sections. Each condition above yields a real boolean, such as
  // length > 0, so comparing with false is enough.
  return sections.filter((section) => section !== false);
}

/** The place of a price line among all, not its id, names its field. */
function priceFields(instance: FormValues, { priceLines, isVatExempt }: ProductFormSettings): FormField[] {
  // A new product may have no prices yet; the empty list then gives a field with 0 for each price
  // line.
  const prices = (instance['prices'] ?? []) as ProductFormPrice[];
  // Serves as both the start of the field's id and the property read from the price, so the shown
  // amount and the submitted name agree on tax.
  const key = isVatExempt ? 'unit_price' : 'unit_price_tax_inc';
  return priceLines
    .toSorted((a, b) => a.value - b.value)
    .map(({ text }, index) => ({
      id: `${key}_${index + 1}`,
      type: 'text',
      format: 'price',
      label: text,
      value: prices[index]?.[key] ?? 0,
    }));
}

/**
 * Keyed by the field whose change sets off the request; dependencies name other fields the request
 * relies on. For a new product, family also carries a fixed apply_product_type of true, and code
 * gets a request that an existing product doesn't have.
 */
export function productChanges(use: ProductFormSettings, isNew: boolean): Record<string, FormChangeEndpoint> {
  return {
    family: {
      url: 'product-onfamily-changed',
      dependencies: isNew ? [{ field: 'apply_product_type', value: true }] : [],
    },
    sub_family: { url: 'product-onsubfamily-changed', dependencies: ['family'] },
    product_type: { url: 'product-onproducttype-changed', dependencies: ['family'] },
    bar_code_type: { url: 'product-onbarcodetype-changed' },
    has_lots: { url: 'product-onhaslots-changed', dependencies: ['family', 'product_type', 'bar_code_type'] },
    do_stock_management: {
      url: 'product-ondostockmanagement-changed',
      dependencies: ['family', 'use_serial_number'],
    },
    ...(use.sendsOrders && {
      print_order: { url: 'product-onprintorder-changed', dependencies: ['family', 'sub_family'] },
    }),
    ...(use.useTickets && {
      is_ticket: { url: 'product-onisticket-changed' },
      ticket_control: { url: 'product-onticketcontrol-changed', dependencies: ['is_ticket'] },
      is_accessory_print_product: { url: 'product-onisaccessoryprintproduct-changed' },
    }),
    ...(isNew && { code: { url: 'product-oncode-changed', isFollowUp: true } }),
  };
}
