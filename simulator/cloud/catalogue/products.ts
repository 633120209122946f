/*
 * Runs the product catalogue: the form with its checks, the list, the till's lookup by code, stock
 * by warehouse and the library record. `FIELDS` describes the form, and `entityRoutes` combines it
 * with `fresh`, `check` and `formPrices` into the editing routes. Stored prices include tax and
 * are kept in the order of the price lines, so net prices are converted on the way in and worked
 * out again on the way out. Stock is held per warehouse, and its total is calculated whenever it
 * is needed. The `-changed` routes only adjust the open form; they store nothing.
 */
import { BarcodeType, ProductType } from '../../../src/app/core/enums/products.ts';
import type { ListPage } from '../../../src/app/core/records/list-page.model.ts';
import type {
  LibraryProduct,
  PriceField,
  Product,
  ProductFormPrice,
  ProductInfo,
  ProductRow,
  ProductStocks,
} from '../../../src/app/core/records/product.model.ts';
import type { Call, Routes } from '../call.ts';
import { find, priceOf, type Company } from '../company.ts';
import { COLOURS, INHERIT_CHOICES, PRODUCT_TYPES } from './families.ts';
import {
  askNext,
  choicesOf,
  entityRoutes,
  flag,
  isPlainNumber,
  nothing,
  readQuery,
  rowOf,
  type FieldChoice,
  type Fields,
  type ServerForm,
} from '../forms.ts';
import { isForSale, libraryProduct, netOf } from './library.ts';
import { listPage } from '../lists.ts';
import { round } from '../money.ts';
import { notFound, refuse } from '../refusal.ts';
import type { StoredProduct } from '../tables.ts';

/** The form shows the stock too; it moves through documents only. */
type ProductForm = StoredProduct & { physical_qty: number };

/**
 * Values count from 1 in the order of the texts: 'Dias' is 1 and 'Meses' is 2. Reordering the
 * texts would change what stored values mean, so a new one belongs at the end.
 */
const numbered =
  (...texts: string[]) =>
  (): FieldChoice[] =>
    texts.map((text, index) => ({ value: index + 1, text }));

/**
 * Used twice: by `entityRoutes` for the product form, and by `shown` to read the values in a
 * query.
 */
const FIELDS: Fields<ProductForm> = {
  code: { label: 'Código', required: true },
  description: { label: 'Descrição', required: true },
  short_description: { label: 'Descrição Curta (POS)' },
  measure_unit: { label: 'Unidade de Medida', refersTo: 'measure_units', required: true },
  family: { label: 'Família', refersTo: 'families', required: true },
  sub_family: { label: 'Sub-Família', refersTo: 'sub_families' },
  product_type: { label: 'Tipo de Produto', is: 'number', choices: PRODUCT_TYPES },
  pos_sequence_number: { label: 'Ordenação', is: 'number' },
  vat_tax: { label: 'Taxa de IVA', refersTo: 'taxes', required: true },
  vat2_tax: { label: 'Taxa de IVA Secundária', refersTo: 'taxes' },
  long_description: { label: 'Descrição Alargada' },
  label_print_price: { label: 'Imprimir Preço na Etiqueta', is: 'flag' },
  is_obsolete: { label: 'Obsoleto', is: 'flag' },
  obs: { label: 'Observações' },
  button_description: { label: 'Descrição do Botão' },
  button_background_color: { label: 'Cor do Botão', is: 'number', choices: COLOURS },
  is_disable_touch: { label: 'Esconder Produto em POS', is: 'flag' },
  order_group: { label: 'Grupo de Pedidos', refersTo: 'order_groups' },
  print_order: {
    label: 'Imprimir nos Pedidos',
    choices: INHERIT_CHOICES('Usar definições da Família/Sub-Família'),
  },
  order_printer_type: { label: 'Secção de Pedidos', refersTo: 'order_sections' },
  order_description: { label: 'Descrição nos Pedidos' },
  bar_code_type: {
    label: 'Tipo de Código de Barras',
    is: 'number',
    // The values come from the enum, so the order here affects only how the choices are listed.
    choices: () => [
      { value: BarcodeType.none, text: 'Nenhum' },
      { value: BarcodeType.producer, text: 'Do Produtor' },
      { value: BarcodeType.internal, text: 'Interno' },
      { value: BarcodeType.value_inc, text: 'Com Valor' },
      { value: BarcodeType.weight_inc, text: 'Com Peso' },
    ],
  },
  bar_code: { label: 'Código de Barras' },
  read_weight_from_scale: { label: 'Ler Peso da Balança', is: 'flag' },
  has_lots: { label: 'Usa Lotes', is: 'flag' },
  lot_count: { label: 'Contador de Lotes' },
  do_stock_management: { label: 'Gerir Stock', is: 'flag' },
  can_have_negative_stock: { label: 'Permitir Stock Negativo', is: 'flag' },
  physical_qty: { label: 'Existência', is: 'number', disabled: true },
  product_category: { label: 'Categoria', is: 'number', choices: numbered('Mercadoria', 'Matéria-Prima') },
  date_expiration_type: { label: 'Validade', is: 'number', choices: numbered('Dias', 'Meses') },
  is_ticket: { label: 'É Bilhete', is: 'flag' },
  ticket_type: { label: 'Tipo de Bilhete', is: 'number', choices: numbered('Entrada', 'Passe') },
  ticket_control: { label: 'Controlar Passagens', is: 'flag' },
  ticket_in: { label: 'Entrada', is: 'flag' },
  ticket_out: { label: 'Saída', is: 'flag' },
  ticket_days: { label: 'Dias de Validade', is: 'number' },
  ticket_control_antipassback: { label: 'Controlar Passagens Repetidas', is: 'flag' },
  is_accessory_print_product: { label: 'Imprimir Bilhete', is: 'flag' },
  accessory_print_number: { label: 'Impressões', is: 'number' },
  accessory_print_text1: { label: 'Linha 1' },
  accessory_print_text2: { label: 'Linha 2' },
  pos_image_path: { label: 'Imagem do Álbum' },
};

/**
 * Adds up the warehouses, giving 0 when there are none. Rounding to three decimals removes
 * floating-point residue, so 0.1 + 0.2 - 0.3 counts as exactly 0; the tests for remaining stock
 * compare with zero and depend on that.
 */
export const stockOf = (product: StoredProduct): number =>
  round(
    Object.values(product.stock).reduce((sum, quantity) => sum + quantity, 0),
    3,
  );

/** Prices are texts with all their decimals. */
const formPrices = (company: Company, product: StoredProduct): ProductFormPrice[] =>
  company.tables.price_lines.map((line) => {
    // The price with tax is the starting point and the net one is derived from it, so the two
    // texts describe the same price.
    const taxIncluded = priceOf(product, line.id);
    return {
      unit_price: netOf(company, product, taxIncluded).toFixed(4),
      unit_price_tax_inc: taxIncluded.toFixed(4),
    };
  });

/**
 * A product is in use when a document line names it or when it can be chosen on a level of some
 * menu. `can_delete` and the refusal to delete both ask here, so they agree.
 */
const isUsed = (company: Company, product: StoredProduct): boolean =>
  company.tables.documents.some((document) => document.details.some((line) => line.product === product.id)) ||
  company.tables.products.some((menu) =>
    menu.menu_levels.some((level) => level.items.some((item) => item.product === product.id)),
  );

/** What its menu of actions depends on. */
const record = (company: Company, product: StoredProduct): Product => ({
  id: product.id,
  code: product.code,
  short_description: product.short_description,
  do_stock_management: product.do_stock_management,
  product_type: product.product_type,
  is_obsolete: product.is_obsolete,
  can_delete: !isUsed(company, product),
  can_disable: !product.is_disabled && (!product.do_stock_management || stockOf(product) === 0),
});

/**
 * The limit is itself allowed, and it applies to the price with tax.
 */
const HIGHEST_PRICE = 999_999.99;

/** `unit_price_tax_inc_2` is the price of the second price line, whatever the line's id. */
function readPrices(
  company: Company,
  body: Record<string, unknown>,
  prices: number[],
  vatRate: number,
): number[] {
  // Gives one price for each price line, in the table's order, including those the request leaves
  // out.
  return company.tables.price_lines.map((_line, index) => {
    const taxIncluded = body[`unit_price_tax_inc_${index + 1}`];
    const net = body[`unit_price_${index + 1}`];
    // Both prices are tested even though only one will be used, so a bad net price is refused
    // beside a good one with tax.
    if (![taxIncluded, net].every((price) => price === undefined || isPlainNumber(price)))
      throw refuse('O preço de venda não é válido.');
    // The price with tax wins over the net one. A net price of 10 at a rate of 23 becomes 12.30.
    // With neither sent the stored price stays, or 0 if there is none yet.
    const price =
      taxIncluded !== undefined
        ? Number(taxIncluded)
        : net !== undefined
          ? Number(net) * (1 + vatRate / 100)
          : (prices[index] ?? 0);
    // Tested after the conversion, so the limits hold equally for typed, converted and stored
    // prices.
    if (price < 0) throw refuse('O preço de venda não é válido.');
    if (price > HIGHEST_PRICE) throw refuse('O preço de venda é demasiado alto.');
    // Four decimals, as many as `formPrices` writes out.
    return round(price, 4);
  });
}

/**
 * Refuses conflicts first and then completes `values` in place. `row` is undefined for a new
 * product, so whatever falls back on it must allow for that.
 */
function check({ company, body }: Call, values: Partial<ProductForm>, row: StoredProduct | undefined): void {
  // Rows are compared by identity, so a product may keep its own code; `row` has to be the object
  // from the table and not a copy.
  if (values.code && company.tables.products.some((other) => other !== row && other.code === values.code))
    throw refuse(`Já existe um produto com o código ${values.code}.`);
  // A disabled product does not hold on to its bar code. An empty code may find another product
  // without one here, which the next condition ignores.
  const sameBarcode = company.tables.products.find(
    (other) => other !== row && !other.is_disabled && other.bar_code === values.bar_code,
  );
  // Only a bar code that is filled in and differs from the stored one can be refused, so saving
  // other fields does not stumble over an old duplicate.
  if (values.bar_code && values.bar_code !== row?.bar_code && sameBarcode)
    throw refuse(`O código de barras ${values.bar_code} já é de ${sameBarcode.short_description}.`);
  // The family sent with the request counts before the stored one, so both can be changed
  // together.
  const subFamily = find(company, 'sub_families', values.sub_family);
  if (subFamily && subFamily.family !== (values.family ?? row?.family))
    throw refuse('A Sub-Família não pertence à Família escolhida.');
  // Album choices arrive relative to the album: './x/y.svg' becomes '/media/album/x/y.svg', a path
  // the media route can answer. Paths without the './' stay as they are.
  if (values.pos_image_path)
    values.pos_image_path = String(values.pos_image_path).replace(/^\.\//, '/media/album/');
  // The total is calculated from `stock`; keeping a copy on the product would let the two drift
  // apart.
  delete values.physical_qty;
  // The description fills in only when neither the request nor the stored product has a short one.
  if (!values.short_description && values.description && !row?.short_description)
    values.short_description = values.description;
  // A rate chosen in this same request is used at once for net prices; without a known tax the
  // rate is 0.
  const vatRate = find(company, 'taxes', values.vat_tax ?? row?.vat_tax)?.rate ?? 0;
  // The complete list replaces the old one, and `readPrices` carries over what was not sent.
  values.prices = readPrices(company, body, row?.prices ?? [], vatRate);
}

/**
 * Starting values for a new product. The proposed code follows the number of products, so 12 of
 * them give '1013'. The arrays and the stock by warehouse must exist from the start because other
 * methods read them without a check.
 */
function fresh({ company, query }: Call): Partial<StoredProduct> {
  // An unknown or absent family falls back to the first one, and a company without families gets
  // the fixed defaults below.
  const family = find(company, 'families', query.get('family')) ?? company.tables.families[0];
  return {
    code: String(company.tables.products.length + 1001),
    family: family?.id,
    measure_unit: family?.measure_unit ?? 1,
    vat_tax: family?.vat_tax ?? 1,
    product_type: family?.product_type ?? ProductType.product,
    order_printer_type: null,
    pos_sequence_number: 999,
    button_background_color: 1,
    bar_code_type: BarcodeType.none,
    bar_code: '',
    label_print_price: true,
    do_stock_management: family?.do_stock_management ?? false,
    can_have_negative_stock: true,
    print_order: '',
    prices: [],
    stock: { 1: 0, 2: 0 },
    lots: [],
    menu_levels: [],
    pos_image_path: '',
    photo_image_path: '',
    is_disabled: false,
  };
}

/**
 * Answers a change of family with the sub-families that fit it and the family's tax.
 */
function onFamily({ company, query }: Call): ServerForm {
  const family = find(company, 'families', query.get('family'));
  // With no family there is nothing to choose from, so both the choices and the chosen sub-family
  // are emptied.
  if (!family)
    return { form: { sub_family: { choices: [] } }, instance: { sub_family: null, sub_family_id: null } };
  // Only a form that sends this switch as on gets the family's product type and is told to ask for
  // a code; otherwise the product type is left alone.
  const isNew = query.has('apply_product_type') && flag(query, 'apply_product_type');
  // The chosen sub-family is cleared because it may belong to the previous family, which `check`
  // would refuse. Spreading `false` adds nothing, so the optional parts simply disappear.
  return {
    form: {
      sub_family: {
        choices: choicesOf(company.tables.sub_families.filter((subFamily) => subFamily.family === family.id)),
      },
      ...(isNew && askNext('code')),
    },
    instance: {
      sub_family: null,
      sub_family_id: null,
      vat_tax: find(company, 'taxes', family.vat_tax)?.description,
      vat_tax_id: family.vat_tax,
      ...(isNew && { product_type: family.product_type }),
    },
  };
}

/**
 * A sub-family changes the tax only if it has one of its own; otherwise the form keeps the tax it
 * already shows.
 */
function onSubFamily({ company, query }: Call): ServerForm {
  const subFamily = find(company, 'sub_families', query.get('sub_family'));
  return subFamily?.vat_tax
    ? {
        form: {},
        instance: {
          vat_tax_id: subFamily.vat_tax,
          vat_tax: find(company, 'taxes', subFamily.vat_tax)?.description,
        },
      }
    : nothing;
}

/**
 * Reports a code already taken while the form is still open. `check` repeats the test on saving,
 * since another product may have taken the code in between.
 */
function onCode({ company, query }: Call): ServerForm {
  const code = query.get('code');
  if (company.tables.products.some((product) => product.code === code))
    throw refuse(`Já existe um produto com o código ${code}.`);
  return nothing;
}

/**
 * Builds a handler that shows or hides all the named fields together, according to one test on the
 * form's values.
 */
const shown =
  (when: (values: Partial<StoredProduct>) => boolean | undefined, ...fields: (keyof StoredProduct)[]) =>
  ({ query }: Call): ServerForm => {
    // `FIELDS` gives the query's texts their types, so the tests can compare numbers and flags. An
    // undefined outcome hides the fields.
    const visible = when(readQuery(FIELDS, query)) ?? false;
    return { form: Object.fromEntries(fields.map((field) => [field, { visible }])), instance: {} };
  };

/** Fields that only matter while a switch is on. */
const enabled =
  (name: keyof StoredProduct, ...fields: (keyof StoredProduct)[]) =>
  ({ query }: Call): ServerForm => {
    // Only the exact text 'true' opens the fields; an absent switch leaves them disabled.
    const disabled = query.get(name) !== 'true';
    return { form: Object.fromEntries(fields.map((field) => [field, { disabled }])), instance: {} };
  };

/**
 * Lists the products for sale with prices from one price line, the first unless the query names
 * another.
 */
function list({ company, query }: Call): ListPage<ProductRow> {
  const priceLine = Number(query.get('price_line') ?? 1);
  const rows = company.tables.products
    .filter((product) => isForSale(company, product))
    .map((product): ProductRow => {
      const record = libraryProduct(company, product);
      const name = priceLine > 1 ? (`unit_price_${priceLine}` as const) : 'unit_price';
      return {
        ...record,
        unit_price: record[name],
        unit_price_tax_inc: record[`${name}_tax_inc` as const],
        unit_price_raw: record[`${name}_raw` as const],
        family_code: find(company, 'families', product.family)?.code ?? '',
        sub_family: find(company, 'sub_families', product.sub_family)?.description ?? '',
        sub_family_code: find(company, 'sub_families', product.sub_family)?.code ?? '',
        physical_qty: stockOf(product),
        thumbnail: record.photo_image_url,
      };
    });
  // The search also covers `description` and `bar_code`, which are not among the fields told.
  // `price_line` has already served to pick the price above.
  return listPage(rows, query, {
    told: [
      'id',
      'code',
      'short_description',
      'physical_qty',
      'unit_price',
      'unit_price_tax_inc',
      'unit_price_raw',
      'thumbnail',
      'photo_image_path',
      'pos_image_path',
      'family_id',
      'family',
      'sub_family',
    ],
    searched: ['code', 'short_description', 'description', 'bar_code'],
    filters: { price_line: null },
  });
}

/** What the till asks before it adds a line. Problems arrive inside a good answer, beside the product. */
function information({ company, terminal, query }: Call): ProductInfo {
  // Upper and lower case do not matter for product codes. The test for an empty code is needed
  // because products without a bar code store '', and an empty query would otherwise match one of
  // them.
  const code = (query.get('code') ?? '').toLowerCase();
  const product = company.tables.products.find(
    (row) =>
      isForSale(company, row) && code !== '' && (row.code.toLowerCase() === code || row.bar_code === code),
  );
  if (!product)
    return {
      errors: `Não existe nenhum produto com o código ${query.get('code')}.`,
      error_code: 'not_found',
    };
  // Names the price the till is working with; the same field is then set on each lot and variant,
  // so they carry the product's price.
  const priceField = (query.get('active_price_line') ?? 'unit_price_tax_inc') as PriceField;
  const quantity = Number(query.get('base_qty') ?? 1);
  const { color: _buttonColour, ...record } = libraryProduct(company, product);
  const price = record[priceField];
  // A warehouse that is absent, zero or not a number gives way to the terminal's own. One without
  // an entry for this product counts as empty.
  const stock = product.stock[Number(query.get('warehouse')) || (terminal.settings.warehouse ?? 0)] ?? 0;
  // All three conditions are needed. With 2 in stock, asking for 2 is fine, while asking for 3 is
  // short and reports an `updated_stock` of -1. Products that may go negative are never short.
  const isShort = Boolean(record.do_stock_management) && !product.can_have_negative_stock && stock < quantity;
  return {
    ...record,
    base_qty: quantity,
    line_unit_value: Number(query.get('line_unit_value') ?? 0),
    line_discount1: Number(query.get('line_discount1') ?? 0),
    lots: product.lots.map((lot) => ({ ...lot, [priceField]: price })),
    ...(product.variants && {
      colors: product.variants.map((variant) => ({ ...variant, [priceField]: price })),
    }),
    ...(isShort && {
      errors: `${product.short_description}: não há stock suficiente.`,
      error_code: 'no_stock',
      error_args: {
        product: product.short_description,
        current_stock: stock,
        updated_stock: round(stock - quantity, 3),
      },
    }),
  };
}

/**
 * Goes by the company's warehouses and not by the product's entries, so a warehouse that never
 * held the product still appears with 0.
 */
function stocks({ company, params }: Call): ProductStocks {
  const product = rowOf(company, 'products', params.id);
  return {
    product: `${product.code}: ${product.short_description}`,
    physical_qty: stockOf(product),
    use_sizes_colors: false,
    warehouses: company.tables.warehouses.map(({ id, description }) => {
      const quantity = product.stock[id] ?? 0;
      return {
        id,
        description,
        physical_qty: quantity,
        available_qty: quantity,
        cust_ordered_qty: 0,
        use_sizes_colors: false,
        sizes_colors: [],
      };
    }),
  };
}

/**
 * Kept apart from the exported routes so that the deletion below can run its own check and then
 * call the handler made here.
 */
const entity = entityRoutes({
  path: 'product',
  rows: ({ company }) => company.tables.products,
  fields: FIELDS,
  fresh,
  check,
  // `physical_qty` is not stored, and the stored prices are bare numbers with tax, so the form
  // gets both worked out afresh.
  show: (company, product) => ({ physical_qty: stockOf(product), prices: formPrices(company, product) }),
  saved: (_company, { id }) => ({ id }),
  usedBy: (company, product) =>
    isUsed(company, product) ? 'O produto já tem movimentos e não pode ser apagado.' : undefined,
});

/**
 * The spread of `entity` must stay first: later keys replace earlier ones, and the deletion route
 * here has to win over the generated one.
 */
export const productRoutes: Routes = {
  ...entity,
  'GET products': list,
  'GET product/info': information,
  'GET product/:id': ({ company, params }): Product => record(company, rowOf(company, 'products', params.id)),
  'GET product/:id/stocks': stocks,
  'GET product_library/:id': ({ company, params }): LibraryProduct => {
    // A product that exists but is not for sale gets the same kind of answer as one that is not
    // found.
    const product = rowOf(company, 'products', params.id);
    // The till drops from its library what is answered with 404.
    if (!isForSale(company, product)) throw notFound();
    return libraryProduct(company, product);
  },
  'POST product/:id/delete': (call) => {
    const product = rowOf(call.company, 'products', call.params.id);
    // The deletion route also receives requests to disable, marked by `is_disabled` in the body.
    // Those are refused while stock is managed and the total is not zero, and a negative total
    // counts too. `can_disable` tells the till the same rule beforehand.
    if (call.body.is_disabled && product.do_stock_management && stockOf(product) !== 0)
      throw refuse('O produto ainda tem existência em stock e não pode ser desactivado.');
    // The generated handler does the rest.
    return entity['POST product/:id/delete']!(call);
  },
  'GET product-onfamily-changed': onFamily,
  'GET product-onsubfamily-changed': onSubFamily,
  'GET product-oncode-changed': onCode,
  'GET product-onproducttype-changed': shown(
    ({ product_type }) => product_type !== ProductType.menu && product_type !== ProductType.service,
    'do_stock_management',
    'has_lots',
  ),
  'GET product-onbarcodetype-changed': shown(
    ({ bar_code_type }) => bar_code_type !== BarcodeType.none,
    'bar_code',
  ),
  'GET product-onhaslots-changed': shown(({ has_lots }) => has_lots, 'lot_count'),
  'GET product-ondostockmanagement-changed': shown(
    ({ do_stock_management }) => do_stock_management,
    'can_have_negative_stock',
  ),
  'GET product-onprintorder-changed': shown(
    ({ print_order }) => print_order !== 'false',
    'order_printer_type',
  ),
  'GET product-onisticket-changed': enabled(
    'is_ticket',
    'ticket_type',
    'ticket_control',
    'ticket_days',
    'ticket_control_antipassback',
  ),
  'GET product-onticketcontrol-changed': enabled('ticket_control', 'ticket_in', 'ticket_out'),
  'GET product-onisaccessoryprintproduct-changed': enabled(
    'is_accessory_print_product',
    'accessory_print_number',
    'accessory_print_text1',
    'accessory_print_text2',
  ),
};
