/*
 * Serves families and sub-families: their list, the form answers that show, hide or prefill
 * fields, the moves of products between them, and the entity routes for both kinds. Field tables
 * describe the forms, with the common parts shared between the two. A colour is chosen by number
 * but kept in the row as a name too, so it is translated when saved and again when shown. Moves
 * change the stored product directly.
 */
import { ProductType } from '../../../src/app/core/enums/products.ts';
import type { Family } from '../../../src/app/core/records/family.model.ts';
import type { Call, Routes } from '../call.ts';
import type { Company } from '../company.ts';
import {
  entityRoutes,
  nothing,
  readQuery,
  rowOf,
  type FieldChoice,
  type Fields,
  type ServerForm,
} from '../forms.ts';
import { BUTTON_COLOURS, familyRecords } from './library.ts';
import { refuse } from '../refusal.ts';
import type { Stored, StoredFamily, StoredProduct, StoredSubFamily } from '../tables.ts';

/**
 * A function of the company, because menus are offered only where its configuration uses them.
 */
export const PRODUCT_TYPES = (company: Company): FieldChoice[] => [
  { value: ProductType.product, text: 'Produto' },
  { value: ProductType.service, text: 'Serviço' },
  ...(company.config.pos_use_menus ? [{ value: ProductType.menu, text: 'Menu' }] : []),
];
/**
 * The order must match BUTTON_COLOURS, since both are tied by position alone: 'Verde' is fourth
 * here, gets the value 4, and 'success' is fourth there.
 */
const COLOUR_NAMES = [
  'Nenhuma',
  'Azul',
  'Azul Claro',
  'Verde',
  'Amarelo',
  'Vermelho',
  'Turquesa',
  'Escuro',
  'Cinzento',
];
export const COLOURS = (): FieldChoice[] => COLOUR_NAMES.map((text, index) => ({ value: index + 1, text }));
/**
 * The values are texts because there are three of them: the empty one leaves the decision to the
 * family, which a plain flag could not express.
 */
export const INHERIT_CHOICES = (text: string) => (): FieldChoice[] => [
  { value: '', text },
  { value: 'true', text: 'Sim' },
  { value: 'false', text: 'Não' },
];

const GENERAL = {
  code: { label: 'Código', required: true },
  description: { label: 'Descrição', required: true },
  is_disable_touch: { label: 'Não Mostrar em POS - Touch', is: 'flag' },
  button_background_color: { label: 'Cor dos Botões', is: 'number', choices: COLOURS },
  pos_sequence_number: { label: 'Ordenação', is: 'number' },
} satisfies Fields<StoredFamily>;
/**
 * `satisfies` checks the entries but keeps their exact keys, so a family can take over `vat_tax`
 * and add that it is required.
 */
const TAXES = {
  vat_tax: { label: 'Taxa de IVA', refersTo: 'taxes' },
  vat2_tax: { label: 'Taxa de IVA Secundária', refersTo: 'taxes' },
  buy_tax: { label: 'Taxa de Compra', refersTo: 'taxes' },
} satisfies Fields<StoredFamily>;
const FAMILY: Fields<StoredFamily> = {
  ...GENERAL,
  order_group: { label: 'Grupo de Pedidos', refersTo: 'order_groups' },
  print_order: { label: 'Imprimir nos Pedidos', is: 'flag' },
  order_printer_type: { label: 'Secção de Pedidos', refersTo: 'order_sections' },
  product_type: { label: 'Tipo de Produto', is: 'number', choices: PRODUCT_TYPES },
  measure_unit: { label: 'Unidade de Medida', refersTo: 'measure_units' },
  ...TAXES,
  vat_tax: { ...TAXES.vat_tax, required: true },
  profit_margin: { label: 'Margem de Lucro (%)', is: 'number' },
  max_discount: { label: 'Desconto Máximo (%)', is: 'number' },
  do_stock_management: { label: 'Gerir Stock', is: 'flag' },
  can_have_negative_stock: { label: 'Permitir Stock Negativo', is: 'flag' },
};
/**
 * No tax is required here, unlike in a family.
 */
const SUB_FAMILY: Fields<StoredSubFamily> = {
  ...GENERAL,
  family: { label: 'Família', refersTo: 'families', required: true },
  order_group: { label: 'Grupo de Pedidos', refersTo: 'order_groups' },
  print_order: { label: 'Imprimir nos Pedidos', choices: INHERIT_CHOICES('Usar definições da Família') },
  order_printer_type: { label: 'Secção de Pedidos', refersTo: 'order_sections' },
  ...TAXES,
};

/** Buttons take a colour by number; the touch screen wants its name. */
function complete(table: 'families' | 'sub_families') {
  // Codes must be unique within the given table only, so a family and a sub-family may share one.
  // `row` is undefined for a new record.
  return (
    { company }: Call,
    values: Partial<StoredFamily | StoredSubFamily>,
    row: StoredFamily | StoredSubFamily | undefined,
  ): void => {
    if (values.code && company.tables[table].some((other) => other !== row && other.code === values.code))
      throw refuse(`O código ${values.code} já está em uso.`);
    // Works on `values` itself, which the caller holds: 4 takes index 3 and sets 'success', 1 sets
    // the empty name. When no colour is sent, the background is not touched.
    if (values.button_background_color)
      values.background = BUTTON_COLOURS[values.button_background_color - 1] ?? '';
  };
}

/**
 * The way back from name to number: 'success' at index 3 gives 4. An unknown name gives index -1
 * and so 0, which is lifted to 1, no colour.
 */
const colourNumber = (_company: Company, row: StoredFamily | StoredSubFamily): object => ({
  button_background_color: Math.max(1, BUTTON_COLOURS.indexOf(row.background) + 1),
});

/**
 * Counts rows, so three families suggest F4.
 */
const nextCode = (prefix: string, rows: readonly Stored[]): string => `${prefix}${rows.length + 1}`;

/** Shows or hides what only matters while a switch is on. */
const dependants =
  (name: keyof StoredFamily, fields: Fields<StoredFamily>, ...dependent: (keyof StoredFamily)[]) =>
  ({ query }: Call): ServerForm => {
    // Only a strict false hides the fields; a value that is missing counts as on. Without
    // dependent fields the form part stays empty.
    const isOn = readQuery(fields, query)[name] !== false;
    return { form: Object.fromEntries(dependent.map((field) => [field, { visible: isOn }])), instance: {} };
  };

/**
 * `place` finds the target from the id in the path and returns family and sub-family together, so
 * that a product can't keep a sub-family of the family it has left.
 */
function move(place: (company: Company, id: unknown) => Pick<StoredProduct, 'family' | 'sub_family'>) {
  return ({ company, params, body }: Call): void => {
    Object.assign(rowOf(company, 'products', body.product), place(company, params.id));
  };
}

export const familyRoutes: Routes = {
  'GET families': ({ company, query }): { families: Family[] } => {
    // Looks in code and description of the family, without regard to case; sub-families are not
    // searched. An empty search matches all, since each text includes the empty one.
    const search = (query.get('search') ?? '').toLowerCase();
    const families = familyRecords(company).filter((family) =>
      `${family.code} ${family.description}`.toLowerCase().includes(search),
    );
    return {
      families:
        query.get('include_all') === 'true'
          ? families
          : families.filter((family) => !family.is_disable_touch),
    };
  },
  'GET family-onproducttype-changed': dependants('do_stock_management', FAMILY),
  'GET family-ondostockmanagement-changed': dependants(
    'do_stock_management',
    FAMILY,
    'can_have_negative_stock',
  ),
  'GET family-islaundry-changed': () => nothing,
  'GET family-onprintorder-changed': dependants('print_order', FAMILY, 'order_printer_type'),
  'GET sub_family-onfamily-changed': ({ company, query }) => {
    // A sub-family takes over the colour of the family just chosen, as a number for the form. As
    // long as no family matches, nothing is prefilled.
    const family = company.tables.families.find((row) => row.id === Number(query.get('family')));
    return {
      form: {},
      instance: family
        ? { button_background_color: Math.max(1, BUTTON_COLOURS.indexOf(family.background) + 1) }
        : {},
    };
  },
  'GET sub_family-onprintorder-changed': ({ query }) => ({
    form: { order_printer_type: { visible: query.get('print_order') !== 'false' } },
    instance: {},
  }),
  'POST family/:id/add_product': move((company, id) => ({
    family: rowOf(company, 'families', id).id,
    sub_family: null,
  })),
  'POST sub_family/:id/add_product': move((company, id) => {
    // The family comes from the sub-family, not from the request, so the two always fit together.
    const subFamily = rowOf(company, 'sub_families', id);
    return { family: subFamily.family, sub_family: subFamily.id };
  }),
  'POST sub_family/:id/remove_product': ({ company, body }) => {
    // The product stays in its family and only loses the finer place.
    rowOf(company, 'products', body.product).sub_family = null;
  },
  ...entityRoutes({
    path: 'family',
    rows: ({ company }) => company.tables.families,
    fields: FAMILY,
    // Colour 1 and the empty background say the same and have to change together.
    fresh: ({ company }) => ({
      code: nextCode('F', company.tables.families),
      background: '',
      pos_sequence_number: company.tables.families.length + 1,
      button_background_color: 1,
      product_type: ProductType.product,
      measure_unit: 1,
      vat_tax: 1,
      buy_tax: 1,
      max_discount: 100,
      print_order: true,
      can_have_negative_stock: true,
      do_stock_management: false,
      is_disable_touch: false,
    }),
    check: complete('families'),
    show: colourNumber,
    // Both tables point to a family by the same field, so one search covers them; a single hit is
    // enough to keep the family.
    usedBy: (company, family) =>
      [...company.tables.products, ...company.tables.sub_families].some((row) => row.family === family.id)
        ? 'A família tem produtos ou sub-famílias.'
        : undefined,
  }),
  ...entityRoutes<StoredSubFamily>({
    path: 'sub_family',
    rows: ({ company }) => company.tables.sub_families,
    fields: SUB_FAMILY,
    // The empty `print_order` is the choice that follows the family.
    fresh: ({ company }) => ({
      code: nextCode('S', company.tables.sub_families),
      background: '',
      pos_sequence_number: company.tables.sub_families.length + 1,
      button_background_color: 1,
      print_order: '',
      is_disable_touch: false,
    }),
    check: complete('sub_families'),
    show: colourNumber,
    // Products alone count here, as nothing else in these tables is asked about a sub-family.
    usedBy: (company, subFamily) =>
      company.tables.products.some((row) => row.sub_family === subFamily.id)
        ? 'A sub-família tem produtos.'
        : undefined,
  }),
};
