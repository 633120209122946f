/*
 * Checks the rules behind the tables screen without drawing a component: cells, take-aways,
 * totals, keys, floor plan and staff consumption. Small builders make a zone, its tables and the
 * facts, and each case overrides just what it is about. For the grid, sales and tables pass
 * through `tableViews` first and then through `tableCells`, so those cases cover both steps
 * together. The key bars start from one full set of facts for a till in the same way.
 */
import { TablesAction, TableType } from '../../core/enums/tables';
import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import { aTableSale } from '../../../testing/a-sale';
import { planScale, pulledTo, reachOf } from './floor-plan.rules';
import { consumptionRefusal } from './consumption.rules';
import { saleCells, tableCells, takeAwayCells } from './table-cells.rules';
import { actionsBar, type BarFacts, zonesBar } from './tables-bars.rules';
import { nextInfo, REGISTER, type TableInfo } from './table-mode';
import { type TableFacts, tableViews } from './tables-view.rules';
import { zoneSummary } from './zone-summary.rules';

/**
 * Ids lie 100 above the numbers, so a rule that mixes up the two fails: table 9 has id 109.
 */
const table = (number: number, more: Partial<RestTable> = {}): RestTable => ({
  id: 100 + number,
  table_number: number,
  table_type: TableType.SQUARE_4,
  is_table: true,
  ...more,
});
const zone = (...tables: RestTable[]): RestZone => ({ id: 1, description: 'Sala', tables });
/**
 * `more` is spread last, so it can even replace `sales` with null, which means "not known yet",
 * unlike an empty list, which means that no table is open.
 */
const facts = (sales: PosSale[], more: Partial<TableFacts> = {}): TableFacts => ({
  sales,
  mode: REGISTER,
  info: 'totals',
  isConfiguring: false,
  terminalId: 1,
  defaultNumber: 0,
  now: new Date('2025-03-14T10:25:00.000Z'),
  money: (value) => `${value} €`,
  // One detail line is enough to make a sale count as having pending orders.
  hasPendingOrders: ({ details }) => details.length > 0,
  ...more,
});
/**
 * Sits at table 12 unless `change` gives another number; the cases below rely on that default.
 */
const at12 = (change: Partial<PosSale> = {}) => aTableSale({ total_amount: 5, _salesman: 'Rui', ...change });
/**
 * Locked by terminal 2, while `facts` speaks for terminal 1. With `updated_terminal_id` set back
 * to 1 the same lock no longer marks the table.
 */
const elsewhere = { is_locked: true, updated_terminal_id: 2 };

describe('a table in the grid', () => {
  // Views and cells must get equal facts, so both calls build them from the same arguments. The
  // zone has one table, hence the first cell.
  const cellOf = (sales: PosSale[], more?: Partial<TableFacts>) =>
    tableCells(tableViews(zone(table(12)), facts(sales, more)), 2, facts(sales, more))[0]!;

  // Fields that a case does not name are not checked. In '10:00 / 25 Min' the hour is
  // `_created_time` as it stands, but the minutes are counted from `created` to the fixed `now`. A
  // split needs a sale, so a free table is faded; a transfer that has its `from` fades none, and
  // the table with the same number, 12, asks for the destination instead.
  it.each<[string, PosSale[], Partial<TableFacts>, Record<string, unknown>]>([
    ['is free', [], {}, { badge: 'success', badgeText: '', subText: '' }],
    ['is occupied', [at12()], {}, { badge: 'warning', badgeText: '5 €', second: 'Rui' }],
    [
      'has its bill',
      [at12({ table_consults: [1] })],
      {},
      { badge: 'light', color: 'warning', subText: '(SubTotal)' },
    ],
    [
      'asks for its bill',
      [at12({ table_consults: [1], digital_table_consult_id: '$x' })],
      {},
      { badgeText: 'A Pedir Conta', subText: '(SubTotal Digital)' },
    ],
    ["is a salesman's own", [at12({ is_internal_consumption: true })], {}, { second: '' }],
    ['is used elsewhere', [at12(elsewhere)], {}, { badge: 'danger', subText: '(Mesa Bloqueada)' }],
    ['is used here', [at12({ ...elsewhere, updated_terminal_id: 1 })], {}, { badge: 'warning', subText: '' }],
    ['is the one that opens by itself', [], { defaultNumber: 12 }, { subText: '(Mesa por Defeito)' }],
    [
      'says how long it is taken',
      [at12({ _created_time: '10:00' })],
      { info: 'times' },
      { badgeText: '10:00 / 25 Min' },
    ],
    ['says how many sit there', [at12()], { info: 'seats' }, { badgeText: '2 Pessoas' }],
    ['may be anything while nobody tells', [], { sales: null }, { badge: 'light' }],
    [
      'shows nothing of its sale while it is set up',
      [at12()],
      { isConfiguring: true },
      { badgeText: '', second: '' },
    ],
    ['is out of the question', [], { mode: { is: TablesAction.table_split } }, { faded: true }],
    [
      'is to be emptied',
      [at12()],
      { mode: { is: TablesAction.table_transfer, from: at12() } },
      { active: true, badgeText: 'Transferir Para?' },
    ],
  ])('%s', (_, sales, more, expected) => expect(cellOf(sales, more)).toMatchObject(expected));

  // `tableViews` passes the description on as written; the signs are replaced when the cell is
  // made.
  it('is called as somebody has written it, whatever signs that has', () => {
    const [cell] = tableCells(
      tableViews(zone(table(1, { description: '<b>Sofá' })), facts([])),
      2,
      facts([]),
    );
    expect(cell!.text).toBe('&lt;b&gt;Sofá');
  });
});

describe('take-aways', () => {
  // `dayOf` gives the date back unchanged, so no time zone or format plays a part in these cases.
  const days = { isShort: false, today: '2025-03-14', dayOf: (date: string) => date };
  // The hour is the same throughout, which leaves the date alone to decide the order.
  const order = (number: number, take_away_date: string, details: PosSale['details'] = []) =>
    aTableSale({ number, take_away_date, take_away_hour: '20:00', take_away_name: '<i>', details });
  const cells = (...sales: PosSale[]) =>
    takeAwayCells(zone(table(3), table(5), table(9)), 2, facts(sales), days);

  it('stand in the order in which they are fetched, before the way to a new one', () => {
    const shown = cells(order(3, '2025-03-15'), order(9, '2025-03-13'));
    // Table 9 is due on the 13th and table 3 on the 15th, so 109 comes before 103 although its
    // number is higher. Table 5 is free and gets no cell of its own; the last cell stands for a
    // new order.
    expect(shown.map(({ id }) => id)).toEqual([109, 103, 'new-take-away']);
    expect(shown[0]).toMatchObject({ badge: 'danger', second: '<i>' });
  });

  it('leave no way to a new one when every number is used', () => {
    // Three sales fill the three numbers of the zone. A fourth cell would be the way to a new one.
    expect(cells(order(3, ''), order(5, ''), order(9, ''))).toHaveLength(3);
  });

  it('keep the place of the way to a new one free until it is known which are open', () => {
    expect(takeAwayCells(zone(table(3)), 2, facts([], { sales: null }), days)).toEqual([]);
  });
});

it('gives open sales beyond the grid a place too', () => {
  // The grid is asked for 24 but grows up to the highest open number. Merely adding the sale at
  // the end would give 25.
  expect(saleCells(24, 2, facts([at12({ number: 30 })]))).toHaveLength(30);
});

it('counts a table that is used elsewhere among the occupied ones', () => {
  const views = tableViews(
    zone(table(1), table(12), table(13)),
    facts([at12(elsewhere), at12({ number: 13 })]),
  );
  // Table 1 is free; 12 and 13 bring two seats and 5 each, which makes 4 seats and a total of 10.
  // The lock on 12 takes nothing away.
  expect(zoneSummary(views)).toEqual({ free: 1, occupied: 2, seats: 4, total: 10 });
  // As long as the master station has told nothing, none of them is.
  const unknown = tableViews(zone(table(1)), facts([], { sales: null }));
  expect(zoneSummary(unknown)).toMatchObject({ free: 0, occupied: 0 });
});

// The seats are left out where sales have no tables: `salesmen` then leads straight back to
// `totals`.
it.each<[TableInfo, boolean, TableInfo]>([
  ['totals', true, 'times'],
  ['salesmen', true, 'seats'],
  ['salesmen', false, 'totals'],
  ['seats', true, 'totals'],
])('shows after %s (tables: %s) %s', (shown, isBillingTables, next) =>
  expect(nextInfo(shown, isBillingTables)).toBe(next),
);

describe('the keys around the tables', () => {
  const sala = { id: 1, description: 'Sala' };
  const settings: BarFacts['settings'] = {
    activeSalesman: 'Rui',
    isPosBillingSystemCards: false,
    isPosBillingSystemTables: true,
    locationPosUseMultiStation: true,
    posAllowEmitTableConsultation: true,
    posUseSalesmanAuthentication: true,
    terminalPosTakesPayments: true,
    terminalPosUseLayoutOrders: false,
    terminalPosUseLayoutTabs: false,
  };
  // A case that changes a setting must spread `settings` again, because `more` replaces that whole
  // object and does not merge into it.
  const till: BarFacts = {
    settings,
    isWeb: true,
    usesOrders: true,
    showsKds: true,
    isMaster: true,
    zones: [sala],
    zone: sala,
    isConsumption: false,
    isConfiguring: false,
    mode: REGISTER,
    mayConfigure: true,
    mayViewConsumption: true,
    mayViewConsumptionOfOthers: false,
    hasDrawer: true,
  };
  // One joined string checks the order of the keys as well as their presence, and a superfluous
  // key fails too.
  const ids = (keys: { id?: string }[]) => keys.map(({ id }) => id).join(' ');

  // Some cases change several facts at once: the take-aways also lack a drawer and the
  // multi-station setting, so their missing keys are not all due to the zone. The missing transfer
  // there, and the missing table modes among the staff's own tables, agree with the modes that
  // `TablesState` drops when such a zone is chosen.
  it.each<[string, Partial<BarFacts>, string]>([
    [
      'a till',
      {},
      'actions table_salesman emit_table_consult table_split table_transfer open_cash_drawer table_unlock',
    ],
    [
      'a phone',
      { isWeb: false, settings: { ...settings, terminalPosUseLayoutTabs: true } },
      'emit_table_consult table_split table_transfer',
    ],
    [
      'a waiter who takes no money',
      { isWeb: false, settings: { ...settings, terminalPosTakesPayments: false } },
      'actions table_salesman emit_table_consult table_transfer',
    ],
    [
      'take-aways',
      {
        zone: { ...sala, is_delivery: true },
        hasDrawer: false,
        settings: { ...settings, locationPosUseMultiStation: false },
      },
      'actions table_salesman emit_table_consult table_split',
    ],
    [
      "the staff's own tables",
      { isConsumption: true },
      'actions table_salesman table_view_internal_consumptions open_cash_drawer',
    ],
    ['the set-up', { isConfiguring: true, usesOrders: false }, 'current_tables'],
    [
      'sales without tables',
      { settings: { ...settings, isPosBillingSystemTables: false } },
      'actions table_salesman table_status emit_table_consult table_delete open_cash_drawer',
    ],
  ])('of %s', (_, more, expected) => expect(ids(actionsBar({ ...till, ...more }))).toBe(expected));

  it.each<[string, Partial<BarFacts>, string]>([
    ['a till', {}, 'zone_1 kds enable_config_zone'],
    ['the set-up', { isConfiguring: true }, 'zone_1 new_zone disable_config_zone'],
    ['another station than the master', { isMaster: false, showsKds: false }, 'zone_1'],
    ['a restaurant without zones', { zones: [], zone: null }, 'no_zone enable_config_zone'],
  ])('above the tables of %s', (_, more, expected) =>
    expect(ids(zonesBar({ ...till, ...more }))).toBe(expected),
  );
});

describe('the floor plan', () => {
  const place = { width: 1000, height: 800 };
  // Worked back, 1000 / 0.7321 and 800 / 1.1544 give a plan of about 1366 by 693. With proportions
  // kept, both axes take the smaller scale, so nothing is cut off.
  it.each([
    [true, 0.7321, 0.7321],
    [false, 0.7321, 1.1544],
  ])('fills its place (proportions kept: %s)', (keep_proportions, x, y) => {
    const scale = planScale({ ...zone(), view_width: 0, keep_proportions }, place);
    expect(scale.x).toBeCloseTo(x, 4);
    expect(scale.y).toBeCloseTo(y, 4);
  });

  // Squeezing a plan 1366 wide into 374 would need a scale of about 0.27; it stops at 0.6 instead.
  it('scrolls rather than show tables that no finger meets', () => {
    expect(planScale({ ...zone(), keep_proportions: true }, { width: 374, height: 560 }).x).toBe(0.6);
  });

  it('ends at the last table where it scrolls', () => {
    const phone = { width: 374, height: 560 };
    const tables = [
      table(1, { position_x: 600, position_y: 60 }),
      table(2, { position_x: 900, position_y: 60, orientation: 'R' }),
    ];
    // The farther table counts: it starts at 900 and the plan ends at 940, with nothing empty to
    // scroll through behind it. Without tables the plan is as wide as the place itself at scale
    // 0.6, about 623.
    const { plan } = planScale({ ...zone(), view_width: 0 }, phone, reachOf(tables));
    expect(plan.width).toBe(940);
    expect(planScale({ ...zone(), view_width: 0 }, phone, reachOf([])).plan.width).toBeCloseTo(374 / 0.6);
  });

  // Across, 0 - 30 would be negative and is held at 0; down, 40 + 70 gives 110. Each axis is
  // limited by itself, so the pull still counts on the other.
  it('keeps what is pulled beyond its edge', () => {
    expect(pulledTo(table(1, { position_x: 0, position_y: 40 }), { x: -30, y: 70 })).toEqual({
      position_x: 0,
      position_y: 110,
    });
  });
});

describe('what the staff consumes', () => {
  const staff = { salesmen: [{ value: 4, text: 'Rui', code: '4', pin: '' }], activeSalesmanId: 4 };
  const rights = (self: boolean, others: boolean) => ({
    hasPermissionPosAddInternalConsumptionSelf: () => self,
    hasPermissionPosAddInternalConsumptionOthers: () => others,
  });
  // The two rights do not stand in for each other: the right for others does not cover oneself,
  // nor the reverse. A table of nobody is refused even with both. An empty reason means that it is
  // allowed.
  it.each([
    ['of nobody', null, 4, rights(true, true), 'inválido/inexistente'],
    ['of oneself', 4, 4, rights(false, true), 'a si mesmo'],
    ['of a colleague', 4, 0, rights(true, false), 'a outros vendedores'],
    ['of oneself, with the right to it', 4, 4, rights(true, false), ''],
  ])('%s', (_, salesman_id, activeSalesmanId, right, reason) => {
    // `as never` lets these few fields pass for the full settings type. A rule that reads another
    // setting finds undefined here, without a type error.
    const refusal = consumptionRefusal(
      table(1, { salesman_id }),
      { ...staff, activeSalesmanId } as never,
      right,
    );
    expect(refusal).toContain(reason);
    // Every string contains the empty one, so the check above cannot fail when no refusal is
    // expected. This one makes sure that there is none.
    expect(refusal === '').toBe(reason === '');
  });
});
