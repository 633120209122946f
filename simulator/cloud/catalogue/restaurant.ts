/*
 * Answers the requests for setting up a restaurant: zones, the tables in them, order groups, order
 * sections and the printers of a zone. Field maps describe the forms; `entityRoutes` combines each
 * map with its hooks for new values, checks and use, and the remaining entries add operations that
 * plain editing does not cover. Handlers work directly on the company's rows in memory, so the
 * next request sees each change. Table numbers tie much of the code together: `freeNumbers` finds
 * them, `checkTable` defends them on saving and `fill` takes them in bulk. The `-changed` routes
 * store nothing; they tell an open form which fields to disable or reset.
 */
import type { Call, Routes } from '../call.ts';
import { TableType } from '../../../src/app/core/enums/tables.ts';
import type { RestZone, ZonePrinterRow } from '../../../src/app/core/records/restaurant.model.ts';
import { find, insert, type Company } from '../company.ts';
import { entityRoutes, nothing, readQuery, rowOf, type Fields, type ServerForm } from '../forms.ts';
import { told } from '../lists.ts';
import { refuse } from '../refusal.ts';
import { zoneRecord } from '../session/user-record.ts';
import type { OrderSection, RowOf, StoredZone, StoredZonePrinter } from '../tables.ts';

type Table = RowOf<'tables'>;

/**
 * `create_tables_auto` starts disabled; the routes for the number range further down tell the form
 * when it may be used.
 */
const ZONE: Fields<StoredZone> = {
  description: { label: 'Descrição', required: true },
  is_default_zone: { label: 'Zona por Defeito', is: 'flag' },
  ask_customer_count: { label: 'Pedir Número de Pessoas', is: 'flag' },
  force_layout_cards: { label: 'Mostrar sempre em Grelha', is: 'flag' },
  is_delivery: { label: 'Take-Away e Entregas', is: 'flag' },
  is_internal_consumption: { label: 'Consumos Internos', is: 'flag' },
  is_pre_payment: { label: 'Pré-Pagamento', is: 'flag' },
  pre_payment_print_orders_separately: { label: 'Imprimir Pedidos em Separado', is: 'flag' },
  table_number_range_min: { label: 'Início de Numeração', is: 'number' },
  table_number_range_max: { label: 'Fim de Numeração', is: 'number' },
  create_tables_auto: { label: 'Criar Mesas Automaticamente', is: 'flag', disabled: true },
  price_line: { label: 'Linha de Preços', refersTo: 'price_lines' },
  fallback_to_base_price_line: { label: 'Usar Preço Base', is: 'flag' },
  vat_tax_type: {
    label: 'Regime de IVA',
    choices: () => [
      { value: 1, text: 'Normal' },
      { value: 2, text: 'Take-Away' },
    ],
  },
  background_pattern: { label: 'Fundo' },
  keep_proportions: { label: 'Manter Proporções', is: 'flag' },
};
const TABLE: Fields<Table> = {
  pos_zone: { label: 'Zona', refersTo: 'zones', required: true },
  table_number: { label: 'Número', is: 'number' },
  number_of_seats: { label: 'Lugares', is: 'number' },
  description: { label: 'Descrição' },
  table_type: { label: 'Tipo' },
  orientation: { label: 'Orientação' },
  position_x: { label: 'Posição X', is: 'number' },
  position_y: { label: 'Posição Y', is: 'number' },
  salesman_id: { label: 'Empregado', is: 'number' },
};
const ORDER_GROUP: Fields<RowOf<'order_groups'>> = {
  code: { label: 'Código', required: true },
  description: { label: 'Descrição', required: true },
  print_sequence_order: { label: 'Ordem de Impressão', is: 'number' },
};
/**
 * `mirror_print_type` refers to the same table that this form edits, so a section points to a
 * section.
 */
const SECTION: Fields<OrderSection> = {
  code: { label: 'Código', required: true },
  description: { label: 'Descrição', required: true },
  number_of_copies: { label: 'Número de Cópias', is: 'number' },
  use_in_products: { label: 'Permitir Usar em Produtos', is: 'flag' },
  use_large_font: { label: 'Usar Letra Grande', is: 'flag' },
  use_mirror_order_print: { label: 'Refletir Pedido', is: 'flag' },
  mirror_print_type: { label: 'Secção de Destino', refersTo: 'order_sections' },
  mirror_print_original: { label: 'Imprimir como Original', is: 'flag' },
};
const ZONE_PRINTER: Fields<StoredZonePrinter> = {
  pos_zone: { label: 'Zona', refersTo: 'zones', required: true },
  order_printer_type: { label: 'Secção de Pedidos', refersTo: 'order_sections', required: true },
  pos_hardware: { label: 'Impressora', refersTo: 'hardware' },
  use_kds: { label: 'Usar Monitor de Cozinha', is: 'flag' },
  open_cash_drawer_after_order: { label: 'Abrir Gaveta após Pedido', is: 'flag' },
  open_cash_drawer_after_order_times: { label: 'Número de Aberturas', is: 'number' },
  active: { label: 'Activa', is: 'flag' },
};

/**
 * The array is new but the rows in it are the stored ones: sorting the result leaves the store's
 * order alone, while assigning to a row changes the store. `arrange` depends on both. Pieces that
 * are not tables are included.
 */
const tablesOf = (company: Company, zone: StoredZone): Table[] =>
  company.tables.tables.filter((table) => table.pos_zone === zone.id);

/**
 * Decides by the start of `table_type` whether a piece counts as a table. Any other piece in the
 * zone needs no number and is left out when tables are arranged.
 */
const SEATED = /^(table_|chair)/;

/**
 * Both ends are inclusive. A missing or zero minimum counts as 1 and a missing or zero maximum as
 * no limit: 10 and 20 admit 10 to 20, while 0 and 0 admit everything from 1 up.
 */
const inRange = (zone: StoredZone, number: number): boolean =>
  number >= (zone.table_number_range_min || 1) &&
  (!zone.table_number_range_max || number <= zone.table_number_range_max);

/**
 * Ends the search for numbers in a zone that has no maximum of its own.
 */
const LAST_NUMBER = 999;

/** The numbers that a new table of the zone may get: no other has them, and they belong to no other zone. */
function freeNumbers(company: Company, zone: StoredZone, from = 1, to = LAST_NUMBER): number[] {
  // Only zones of the same location compete for numbers; another location may use the same ones
  // again.
  const others = company.tables.zones.filter((other) => other !== zone && other.location === zone.location);
  const taken = new Set(
    [zone, ...others].flatMap((each) => tablesOf(company, each)).map((table) => table.table_number),
  );
  // Another zone reserves its range only if it has a maximum. Without that condition a zone with
  // no range would claim every number from 1 and leave none for the rest. If another zone has 10
  // to 20 and this one has no range, this one gets 1 to 9 and then 21 onwards, less those taken.
  const isFree = (number: number) =>
    !taken.has(number) &&
    inRange(zone, number) &&
    !others.some((other) => other.table_number_range_max && inRange(other, number));
  // Both ends count: 5 to 8 gives a length of 4. A start beyond the end gives zero or a negative
  // length, which `Array.from` turns into an empty list.
  return Array.from({ length: Math.min(to, LAST_NUMBER) - from + 1 }, (_, index) => from + index).filter(
    isFree,
  );
}

/** Numbers name the open sales, so a location has each only once. */
function checkTable({ company }: Call, values: Partial<Table>, row: Table | undefined): void {
  // What is being saved goes over what is stored, so a change that leaves out the zone or the type
  // is still checked against the stored one.
  const { pos_zone, table_type = TableType.RECTANGULAR_4 } = { ...row, ...values };
  // Derived from the type on each check and written into `values`, so a change of type also
  // changes whether the piece is a table.
  values.is_table = SEATED.test(table_type);
  if (!values.is_table) return;
  // Only a new table has its gaps filled. If the zone has no free number left, `[0]` gives
  // undefined and the refusal below takes over.
  if (!row) {
    values.table_number ||= freeNumbers(company, rowOf(company, 'zones', pos_zone))[0];
    // The seats come from the last part of the type: one that ends in `_6` gives 6, and one that
    // ends in a word gives NaN and therefore 1.
    values.number_of_seats ||= Number(table_type.split('_').at(-1)) || 1;
  }
  // Read again from `values`, because the number may have been assigned just above.
  const { table_number } = { ...row, ...values };
  if (!table_number) throw refuse('A zona não tem mais números para mesas.');
  const location = find(company, 'zones', pos_zone)?.location;
  // Comparing locations rather than zones also catches a clash with a table in a neighbouring
  // zone. Leaving out `row` lets a table be saved again with its own number.
  const isTaken = company.tables.tables.some(
    (other) =>
      other !== row &&
      other.is_table &&
      other.table_number === table_number &&
      find(company, 'zones', other.pos_zone)?.location === location,
  );
  if (isTaken) throw refuse(`A mesa ${table_number} já existe.`);
}

/**
 * Lays the tables out in rows of six, by number. The eighth table has index 7, so it lands in
 * column 1 of row 1: x is 40 + 215 = 255 and y is 40 + 180 = 220.
 */
function arrange(company: Company, zone: StoredZone): void {
  const columns = 6;
  tablesOf(company, zone)
    .filter((table) => table.is_table)
    .sort((a, b) => a.table_number - b.table_number)
    .forEach((table, index) =>
      Object.assign(table, {
        position_x: 40 + (index % columns) * 215,
        position_y: 40 + Math.floor(index / columns) * 180,
      }),
    );
}

/** Where the staff consumes, each of them has a table. */
function ownersOfNewTables(company: Company, zone: StoredZone): number[] {
  // Only tables in this zone count; a table that a salesman has in another zone does not spare him
  // one here.
  const seated = tablesOf(company, zone).map((table) => table.salesman_id);
  return company.tables.salesmen.map(({ id }) => id).filter((id) => !seated.includes(id));
}

/**
 * Adds tables in bulk, in one of two ways. A zone for internal consumption ignores the requested
 * bounds and gets a table for each salesman who has none there; any other zone gets a table for
 * each free number between the bounds.
 */
function fill({ company, params, body }: Call): void {
  const zone = rowOf(company, 'zones', params.id);
  const owners = zone.is_internal_consumption ? ownersOfNewTables(company, zone) : null;
  // A missing minimum becomes 1 and a missing maximum 0, so a request without a maximum is refused
  // by the next line.
  const [min, max] = owners ? [1, LAST_NUMBER] : [Number(body.min) || 1, Number(body.max) || 0];
  if (max < min) throw refuse('A mesa final vem antes da inicial.');
  // The free numbers are collected once, before anything is inserted, and are distinct, so the new
  // tables cannot clash with each other. Numbers in use are skipped: 1 to 5 with 3 taken gives 1,
  // 2, 4 and 5. With owners the list is cut to their count and paired with them by index; without
  // owners `slice(0, undefined)` keeps it whole.
  for (const [index, table_number] of freeNumbers(company, zone, min, max).slice(0, owners?.length).entries())
    insert(company, 'tables', {
      pos_zone: zone.id,
      table_number,
      description: '',
      number_of_seats: 4,
      table_type: (body.table_type as TableType) || TableType.RECTANGULAR_4,
      is_table: true,
      orientation: 'T',
      position_x: 0,
      position_y: 0,
      salesman_id: owners?.[index] ?? null,
    });
  // Comes after the inserts because new tables start at position 0, 0 and must be in the store to
  // be placed. The tables that were there before move as well.
  if (body.rearrange) arrange(company, zone);
}

/** Operations on a zone answer the zone as it now is. */
const onZone =
  (change: (company: Company, zone: StoredZone) => void) =>
  ({ company, params }: Call): RestZone => {
    const zone = rowOf(company, 'zones', params.id);
    change(company, zone);
    return zoneRecord(company, zone);
  };

/**
 * Zooming in shrinks the visible area, hence the factor below 1: 1366 by 768 becomes 1229 by 691,
 * and zooming out from there gives 1366 by 768 again. Rounding keeps the sizes whole.
 */
const zoom = (factor: number) =>
  onZone((_company, zone) =>
    Object.assign(zone, {
      view_width: Math.round(zone.view_width * factor),
      view_height: Math.round(zone.view_height * factor),
    }),
  );

const PURPOSES = ['is_delivery', 'is_internal_consumption', 'is_pre_payment'];

/** A zone serves only one of them. */
const purposeChanged =
  (purpose: string) =>
  ({ query }: Call): ServerForm => {
    // Switching a purpose on disables the other two and sets them to false. Switching it off only
    // enables them again and leaves their values alone. Printing orders separately depends on
    // pre-payment, so only that purpose touches its field.
    const isOn = query.get(purpose) === 'true';
    const others = PURPOSES.filter((other) => other !== purpose);
    return {
      form: {
        ...Object.fromEntries(others.map((other) => [other, { disabled: isOn }])),
        ...(purpose === 'is_pre_payment' && { pre_payment_print_orders_separately: { disabled: !isOn } }),
      },
      instance: isOn ? Object.fromEntries(others.map((other) => [other, false])) : {},
    };
  };

/**
 * A key is a method and a path with one space between them, the form that `serve` splits. If two
 * entries had the same key, the later one would replace the earlier.
 */
export const restaurantRoutes: Routes = {
  ...entityRoutes({
    path: 'rest/zone',
    rows: ({ company }) => company.tables.zones,
    fields: ZONE,
    fresh: ({ location }) => ({
      location: location.id,
      view_width: 1366,
      view_height: 768,
      keep_proportions: true,
      fallback_to_base_price_line: true,
    }),
    // Keeps at most one default zone per location: saving a zone as default takes the mark from
    // the others there. For a new zone `row` is undefined, so all existing ones lose it.
    check: ({ company, location }, values, row) => {
      if (!values.is_default_zone) return;
      for (const other of company.tables.zones)
        if (other !== row && other.location === location.id) other.is_default_zone = false;
    },
    saved: zoneRecord,
    // A text is the reason why the row cannot be deleted; undefined means that nothing stands in
    // the way.
    usedBy: (company, zone) =>
      tablesOf(company, zone).length ? 'Ainda existem mesas nesta zona.' : undefined,
  }),
  'POST rest/zone/:id/zoom_in': zoom(0.9),
  'POST rest/zone/:id/zoom_out': zoom(1 / 0.9),
  'POST rest/zone/:id/rearrange': onZone(arrange),
  'POST rest/zone/:id/auto_fill': fill,
  'POST rest/zone/:id/clear': ({ company, params }) => {
    const zone = rowOf(company, 'zones', params.id);
    // Puts a new array in place of the old one, so a reference to the list must not be kept across
    // requests. Everything in the zone goes, including pieces that are not tables.
    company.tables.tables = company.tables.tables.filter((table) => table.pos_zone !== zone.id);
  },
  'GET poszone-onisdelivery-changed': purposeChanged('is_delivery'),
  'GET poszone-onisinternalconsumption-changed': purposeChanged('is_internal_consumption'),
  'GET poszone-onisprepayment-changed': purposeChanged('is_pre_payment'),
  'GET poszone-onpriceline-changed': ({ query }) => ({
    form: { fallback_to_base_price_line: { disabled: !query.get('price_line') } },
    instance: {},
  }),
  ...Object.fromEntries(
    ['min', 'max'].map((end) => [
      `GET poszone-ontablenumberrange${end}-changed`,
      ({ query }: Call): ServerForm => {
        // Both ends share this handler, since either can make the range complete. It needs a
        // minimum above zero and a maximum not below it: 1 and 20 enable the field, while 5 with
        // no maximum compares 0 with 5 and disables it.
        const { table_number_range_min = 0, table_number_range_max = 0 } = readQuery(ZONE, query);
        return {
          form: {
            create_tables_auto: {
              disabled: !(table_number_range_max >= table_number_range_min && table_number_range_min > 0),
            },
          },
          instance: {},
        };
      },
    ]),
  ),
  ...entityRoutes<Table>({
    path: 'rest/table',
    rows: ({ company }) => company.tables.tables,
    fields: TABLE,
    fresh: () => ({ table_type: TableType.RECTANGULAR_4, number_of_seats: 4, orientation: 'T' }),
    check: checkTable,
    // `is_table` is computed by `checkTable` and is no field of the form, so it is handed over
    // separately.
    show: (_company, { is_table }) => ({ is_table }),
    saved: (_company, table) => table,
  }),
  'GET rest/order_groups': ({ company }) =>
    company.tables.order_groups.map((group) =>
      told(group, ['id', 'description', 'is_system', 'print_sequence_order']),
    ),
  ...entityRoutes({
    path: 'rest/order_group',
    rows: ({ company }) => company.tables.order_groups,
    fields: ORDER_GROUP,
    fresh: () => ({ is_system: false }),
    // The first reason that applies is the one told: a system group, then attached messages, then
    // use in products or families.
    usedBy: (company, group) => {
      if (group.is_system) return 'Este grupo é do sistema e não pode ser apagado.';
      const isUsed = [
        ...company.tables.products,
        ...company.tables.families,
        ...company.tables.sub_families,
      ].some((row) => row.order_group === group.id);
      // Ids are counted per table, so an id alone could match a link that belongs to another kind
      // of owner; the kind must match too.
      const hasMessages = company.tables.message_links.some(
        (link) => link.owner === 'order_group' && link.owner_id === group.id,
      );
      if (hasMessages) return 'O grupo ainda tem mensagens.';
      return isUsed ? 'O grupo está em uso em produtos ou famílias.' : undefined;
    },
  }),
  'GET rest/printer_types': ({ company }) =>
    company.tables.order_sections.map((section) =>
      told(section, ['id', 'code', 'description', 'use_in_products']),
    ),
  ...entityRoutes({
    path: 'rest/printer_type',
    rows: ({ company }) => company.tables.order_sections,
    fields: SECTION,
    fresh: () => ({ number_of_copies: 1, use_in_products: true }),
    // Zone printers count as well as products and families, since they also refer to a section by
    // its id.
    usedBy: (company, section) =>
      [...company.tables.products, ...company.tables.families, ...company.tables.zone_printers].some(
        (row) => row.order_printer_type === section.id,
      )
        ? 'A secção está em uso.'
        : undefined,
  }),
  'GET rest-printer-type-onusemirrororderprint-changed': ({ query }) => {
    // Only the exact text `true` opens the two fields; a missing parameter leaves them disabled.
    const disabled = query.get('use_mirror_order_print') !== 'true';
    return { form: { mirror_print_type: { disabled }, mirror_print_original: { disabled } }, instance: {} };
  },
  'GET rest-zone-printer-onusekds-changed': ({ query }) => ({
    form: { pos_hardware: { disabled: query.get('use_kds') === 'true' } },
    instance: {},
  }),
  'GET rest-zone-printer-onposzone-changed': () => nothing,
  'GET rest/zone_printers': ({ company, query }): ZonePrinterRow[] =>
    company.tables.zone_printers
      .filter((printer) => !query.get('zone') || printer.pos_zone === Number(query.get('zone')))
      .map(({ id, order_printer_type, pos_hardware, use_kds, active }) => ({
        id,
        order_printer_type: find(company, 'order_sections', order_printer_type)?.description ?? '',
        pos_hardware: find(company, 'hardware', pos_hardware)?.description ?? '',
        use_kds,
        active,
      })),
  ...entityRoutes({
    path: 'rest/zone_printer',
    rows: ({ company }) => company.tables.zone_printers,
    fields: ZONE_PRINTER,
    fresh: () => ({ active: true, open_cash_drawer_after_order_times: 1 }),
  }),
};
