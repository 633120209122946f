/*
 * Runs `printJobs` and `ticketText` on small table sales and compares what can be read on the
 * paper. A job comes without its sale, so `textsOf` puts the sale back before asking for the text,
 * with the same settings as for the job. Most tests go on through `printed`, which takes orders
 * only; annulments and checks of the raw text start from `textsOf`. The last test looks at the
 * jobs themselves: copies, drawer and which sections print at all.
 */
import type { ZonePrinter } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import { aLine, aTableSale } from '../../../testing/a-sale';
import { kitchenSettings } from '../../../testing/kitchen-settings';
import { readPaper } from '../../../testing/read-paper';
import { printed as onPaper, tooWide } from '../../../../simulator/agent/paper.ts';
import { type PrintSettings, printJobs, ticketText } from './print-jobs.rules';
import type { SectionLine } from './sections.rules';

/**
 * `printer` is spread over the default, so its `port_settings` replace the 32 columns as a whole;
 * `change` comes last and wins over everything.
 */
const settingsFor = (printer: ZonePrinter, change: Partial<PrintSettings> = {}): PrintSettings => ({
  ...kitchenSettings({}, { bar: { port_settings: { columns: 32 }, ...printer } }),
  terminalPosLayoutOrdersPrintOption: 'all',
  terminalPosLayoutOrdersPrinterTypesCodes: [],
  posUseOrderNumbers: true,
  now: '2025-03-14 12:00',
  ...change,
});
const ordersOf = (...lines: SectionLine[]) => ({ orders: new Map([['bar', lines]]) });
const sent = (change: Partial<SectionLine> = {}) => aLine({ order: true, order_number: '0042', ...change });

const textsOf = (sale: PosSale, lines: Parameters<typeof printJobs>[1], settings: PrintSettings) =>
  printJobs(sale, lines, settings).map((job) => ticketText({ ...job, sale }, settings));
/**
 * Lines of several tickets run together in one list, and a section without a job gives an empty
 * one.
 */
const printed = (sale: PosSale, line: SectionLine[], printer: ZonePrinter = {}) =>
  textsOf(sale, ordersOf(...line), settingsFor(printer)).flatMap(readPaper);
/**
 * Fits only the 32 columns of `settingsFor`; a test with another width needs its own.
 */
const RULE = '-'.repeat(32);

it('prints what the section needs, each group and note in its place', () => {
  // Notes keep their own quantity, not multiplied by the 2 of the line, and the one with 0 stays
  // off the paper. The separator has ten characters here but must fill the whole width.
  const lines = [
    sent({
      base_qty: 2,
      order_group_description: 'Bebidas',
      short_description: 'Café com um nome muito comprido',
      order_messages: [
        { id: 1, description: 'Leite?', has_option: true, option_description: 'Pouco leite', quantity: 2 },
        { id: '$$separator_=', description: '==========', is_separator: true, separator_char: '=' },
        { id: 2, description: 'Curto', quantity: 1 },
        { id: 3, description: 'De outro', quantity: 0 },
      ],
    }),
    sent({ order_group_description: 'Bebidas', order_description: 'Chá', base_qty: 0.5 }),
    sent({ order_group_description: 'Diversos', short_description: 'Gelo', is_menu_child: true }),
  ];
  const seats = { table_show_number_of_seats: true, table_number_of_seats: 4 };
  const sale = aTableSale({ ...seats, _salesman: 'Rui' });
  // At two columns a letter, 32 columns hold 16: "2 Café com um no" is cut there in the middle of
  // a word. The second line ends after "com", and "prido" is dropped.
  expect(printed(sale, lines)).toEqual([
    'PEDIDO P/0042',
    'Mesa: 12',
    RULE,
    '         -- Bebidas --',
    // Big letters fill two columns each.
    '2 Café com um no',
    'me muito com',
    '  2 Pouco leite',
    '='.repeat(32),
    '  1 Curto',
    '0.5 Chá',
    ' # Gelo',
    RULE,
    '[Rui]           2025-03-14 12:00',
    'N. Pessoas: 4',
  ]);
});

it('names every order from which something is taken back, and counts items whose menu is elsewhere', () => {
  const lines = [
    sent({ base_qty: -1 }),
    sent({ base_qty: -2, order_number: '0043', short_description: 'Sopa', is_menu_child: true }),
  ];
  const [text] = textsOf(aTableSale(), { annulments: new Map([['bar', lines]]) }, settingsFor({}));
  const paper = readPaper(text!);
  // The two lines come from different orders, so both numbers head the one ticket.
  expect(paper.slice(0, 3)).toEqual(['*** ANULACAO ***', 'PEDIDO P/0042', 'PEDIDO P/0043']);
  expect(paper).toContain('-2 # Sopa');
});

it('lets nobody send commands to the printer in a name', () => {
  // ESC and GS begin commands on common receipt printers. Only the control characters go; the "@"
  // and "V" behind them stay as plain letters.
  const sale = aTableSale({
    is_take_away: true,
    take_away_name: 'Ana\x1b@\x1dV\x00',
    take_away_hour: '20:30',
  });
  // With 48 columns a big line holds 24 letters: 13 for "Take-Away: 12", 6 spaces and 5 for the
  // hour.
  expect(printed(sale, [sent()], { port_settings: { columns: 48 } }).slice(1, 5)).toEqual([
    'Take-Away: 12      20:30',
    'Nome: Ana@V',
    'Data:',
    'Hora: 20:30',
  ]);
});

it('gives a long name a line of its own in place of running over the paper', () => {
  const takeAway = { is_take_away: true, take_away_hour: '20:30', table_description: 'Esplanada' };
  // In brackets this name takes exactly 32 columns, so the 16 of the date no longer fit beside it,
  // as they do beside "[Rui]".
  const sale = aTableSale({ ...takeAway, _salesman: 'Maria da Conceição Vasconcelos' });
  const [text] = textsOf(sale, ordersOf(sent()), settingsFor({}));
  expect(tooWide(onPaper([text!], 32), 32)).toEqual([]);
  expect(readPaper(text!)).toEqual(
    expect.arrayContaining(['[Maria da Conceição Vasconcelos]', '                2025-03-14 12:00']),
  );
});

it('reads what another section prepares only beside own lines, and first', () => {
  const mirror = sent({
    is_mirror: true,
    mirror_description: 'Pedido a: Cozinha',
    short_description: 'Sopa',
  });
  expect(printed(aTableSale(), [mirror])).toEqual([]);
  // The mirror is given last yet expected first; the slice skips title, table and rule.
  expect(printed(aTableSale(), [sent(), mirror]).slice(3, 6)).toEqual([
    'Pedido a: Cozinha',
    '  1 Sopa',
    '1 Café',
  ]);
});

it('gives one ticket for each unit that was paid before, and one for the half portion', () => {
  const sale = aTableSale({ is_pre_payment: true, pre_payment_print_orders_separately: true });
  const cheese = { id: 1, description: 'Queijo', quantity: 5 };
  const tickets = printed(sale, [sent({ base_qty: 2.5, order_messages: [cheese] })]);
  // The notes are shared out with the units: 5 on 2.5 portions make 2, 2 and 1.
  expect(tickets.filter((line) => /Café|Queijo/.test(line))).toEqual([
    '1 Café',
    '  2 Queijo',
    '1 Café',
    '  2 Queijo',
    '0.5 Café',
    '  1 Queijo',
  ]);
});

it.each<[string, ZonePrinter, Partial<PrintSettings>, object[]]>([
  ['as often as the printer says', { number_of_copies: 2 }, {}, [{ copies: 2, drawerPulses: 0 }]],
  ['and opens its drawer', { open_cash_drawer_after_order: true }, {}, [{ copies: 1, drawerPulses: 1 }]],
  ['nothing where there is a display', { use_kds: true }, {}, []],
  [
    'nothing of a section that this terminal leaves out',
    {},
    { terminalPosLayoutOrdersPrintOption: 'none' },
    [],
  ],
  [
    'the sections that this terminal has chosen',
    {},
    { terminalPosLayoutOrdersPrintOption: 'custom', terminalPosLayoutOrdersPrinterTypesCodes: ['bar'] },
    [{ section: 'bar' }],
  ],
])('prints %s', (_, printer, change, expected) => {
  // `toMatchObject` lets each row name only the fields it is about, but the number of jobs must
  // still agree, so `[]` means no job.
  expect(printJobs(aTableSale(), ordersOf(sent()), settingsFor(printer, change))).toMatchObject(expected);
});
