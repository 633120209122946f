/*
 * Plays random events on two tables and checks that three accounts of the kitchen's work agree.
 * Orders and annulments become a plan, the plan becomes ticket text, and Count reads that text
 * back into units per dish and note. After each event the sum of the paper must equal both the
 * lines marked as sent and the rows on the displays. The randomness comes from a numbered seed, so
 * a failing run can be played again.
 */
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { aTableSale } from '../../../testing/a-sale';
import { kitchenSettings } from '../../../testing/kitchen-settings';
import { pick, type Random, randomFrom, randomSale } from '../../../testing/random-sale';
import { readPaper } from '../../../testing/read-paper';
import { saleSettings } from '../../../testing/sale-settings';
import { withIdentity } from '../lines/line-identity.rules';
import { pendingTwin, takeUnits, withUnits } from '../lines/line-units.rules';
import { addLine } from '../lines/lines.rules';
import { isPending } from '../lines/pending-lines.rules';
import { applySalePartial } from '../tables/partial-sales.rules';
import { joinDisplayOrders, takeDisplayOrders } from './display-orders.rules';
import { asKitchenReads } from './kitchen-lines.rules';
import { type KitchenPlan, planAnnulments, planOrders, withAnnulments } from './order-plan.rules';
import { type PrintSettings, printJobs, ticketText } from './print-jobs.rules';

type Lines = readonly SaleDetail[];
/** Every section reads displays and, in `printing`, paper. */
const settings = kitchenSettings({}, { bar: { use_kds: true } });
const printing: PrintSettings = {
  // Count.read takes a ticket line by line, so the paper is wide enough to keep a dish or a note
  // on one line.
  getRestPrinter: () => ({ port_settings: { columns: 200 } }),
  terminalPosLayoutOrdersPrintOption: 'all',
  terminalPosLayoutOrdersPrinterTypesCodes: [],
  posUseOrderNumbers: true,
  now: '2025-03-14 12:00',
};

/** Not with the kitchen yet. Another section pours what comes with a menu. */
const unsent = (line: SaleDetail): SaleDetail => ({
  ...line,
  order: false,
  order_number: '',
  short_description: line.code,
  order_printer_type: line.code === 'DRINK' ? 'kitchen' : 'bar',
  ...(line.menu_items && { menu_items: line.menu_items.map(unsent) }),
});

/** Units of each dish and of each note on it. */
class Count {
  /**
   * Keys are a dish, as "SOUP", or a dish and its note, as "SOUP Queijo".
   */
  private readonly units = new Map<string, number>();

  /**
   * A note counts by its own quantity and takes only the sign of the dish: -2 SOUP with 1 Queijo
   * gives "SOUP" -2 and "SOUP Queijo" -1. Notes without a quantity are left out.
   */
  add(name: string, quantity: number, messages: SaleDetail['order_messages'] = []): void {
    this.put(name, quantity);
    for (const { description, quantity: times } of messages)
      if (times !== undefined) this.put(`${name} ${description}`, times * Math.sign(quantity));
  }

  private put(key: string, units: number): void {
    this.units.set(key, (this.units.get(key) ?? 0) + units);
  }

  /** Adds what a cook reads on a ticket: "2 MENU", below it " # SOUP", and "  1 Queijo" for a note on that. */
  read(ticket: string): void {
    // Both start afresh for each ticket, so an item cannot take its units from a menu on an
    // earlier one.
    let [dish, menu] = ['', 0];
    for (const text of readPaper(ticket)) {
      const [, quantity, item, name] = /^(-?[\d.]*)( #)? ([A-Z]+)$/.exec(text) ?? [];
      const [, times, note] = /^  (-?[\d.]+) (\w.*)$/.exec(text) ?? [];
      if (note) this.put(`${dish} ${note}`, Number(times));
      if (!name) continue;
      // An item without a number takes the units of the menu above it: below "2 MENU", " # SOUP"
      // counts 2. With a number of its own it counts that, and with neither it counts 1.
      const units = quantity ? Number(quantity) : item && menu ? menu : 1;
      if (!item) menu = units;
      dish = name;
      this.put(dish, units);
    }
  }

  get value(): Record<string, number> {
    // Adding fractions leaves dust: 0.1 + 0.2 - 0.3 is not quite zero, but rounds to it here.
    // Zeros are then dropped, so a dish taken back in full equals one that was never sent.
    const rounded = [...this.units].map(([name, units]) => [name, Number(units.toFixed(5)) || 0] as const);
    return Object.fromEntries(
      rounded.filter(([, units]) => units !== 0).sort(([a], [b]) => (a < b ? -1 : 1)),
    );
  }
}

/** Two tables, and everything that the kitchen was ever told on paper. */
class Restaurant {
  readonly tables = [aTableSale({ guid: 'a' }), aTableSale({ guid: 'b', table_number: 13 })];
  readonly paper = new Count();
  private orders = 0;

  constructor(private readonly random: Random) {}

  /**
   * Paper grows nowhere else. An event that does not come through here, such as price, bill or
   * transfer, therefore claims that the kitchen needs no new ticket.
   */
  private tell(table: number, { sale, orders, annulments }: KitchenPlan): void {
    this.tables[table] = sale;
    for (const job of printJobs(sale, { orders, annulments }, printing))
      this.paper.read(ticketText({ ...job, sale }, printing));
  }

  private some(lines: Lines): Lines {
    // Each line has an even chance. The amounts go from half a unit to 100, to try fractions as
    // well as far more than a small line holds.
    return lines
      .filter(() => this.random() < 0.5)
      .map((line) => takeUnits(line, pick(this.random, [0.5, 1, 2, 100])).taken);
  }

  /**
   * The identity is worked out after the change, from the line as it has become.
   */
  private change(table: number, change: (line: SaleDetail) => SaleDetail): void {
    const sale = this.tables[table]!;
    this.tables[table] = { ...sale, details: sale.details.map((line) => withIdentity(change(line))) };
  }

  readonly events: Record<string, (table: number) => void> = {
    add: (table) => {
      const sale = this.tables[table]!;
      // A line with a timestamp gets a random one instead, which keeps the lines of separate
      // additions apart; a falsy timestamp stays as it is.
      const added = randomSale(this.random).details.map((line) =>
        withIdentity({
          ...withUnits(unsent(line), line.base_qty * pick(this.random, [1, 2])),
          timestamp: line.timestamp && this.random(),
        }),
      );
      this.tables[table] = { ...sale, details: [...sale.details, ...added] };
    },
    addMore: (table) => {
      const sale = this.tables[table]!;
      // Starts from lines that were already ordered and adds pending twins of them, so that new
      // units meet sent units of the same dish. Each addLine works on the result of the one
      // before.
      const more = this.some(sale.details.filter((line) => line.order)).map((line) => pendingTwin(line, 1));
      this.tables[table] = {
        ...sale,
        details: more.reduce((lines, line) => addLine(lines, line).details, sale.details),
      };
    },
    // Both tables share the counter, and it moves on even if the plan has nothing to send.
    order: (table) =>
      this.tell(table, planOrders(this.tables[table]!, String(++this.orders).padStart(4, '0'), settings)),
    annul: (table) => {
      const sale = this.tables[table]!;
      const chosen = this.some(sale.details.filter((line) => !isPending(line)));
      const number = String(++this.orders).padStart(4, '0');
      // The plan covers the whole sale, so the annulments go through it together with whatever
      // else is pending on that table.
      this.tell(table, planOrders(withAnnulments(sale, chosen), number, settings));
    },
    /** The waiter takes units back, and sends it after something else has happened. */
    annulLater: (table) => {
      const sale = this.tables[table]!;
      this.tables[table] = withAnnulments(sale, this.some(sale.details.filter((line) => !isPending(line))));
    },
    annulAll: (table) => this.tell(table, planAnnulments(this.tables[table]!, settings)),
    price: (table) =>
      this.change(table, (line) => (this.random() < 0.5 ? { ...line, line_unit_value: 3 } : line)),
    bill: (table) => this.change(table, (line) => ({ ...line, in_table_consults: true })),
    transfer: (from) => {
      const [origin, target] = [this.tables[from]!, this.tables[1 - from]!];
      const lines = this.some(origin.details.filter((line) => line.base_qty > 0));
      // The display orders are divided by the same lines as the sale, so what leaves one table
      // arrives at the other. Nothing is printed, because the sums over both tables must not
      // change.
      const { rest, moved } = takeDisplayOrders(origin.orders_kds, lines, settings);
      const left = applySalePartial(origin, { ...origin, details: lines }, saleSettings()).sale;
      this.tables[from] = { ...left, orders_kds: rest };
      this.tables[1 - from] = {
        ...target,
        details: [...target.details, ...lines],
        orders_kds: joinDisplayOrders(target, moved, settings),
      };
    },
  };

  /**
   * Pending lines are left out, whether they order or take back: the kitchen has not heard of
   * them.
   */
  get sent(): Count {
    const count = new Count();
    const lines = this.tables.flatMap(({ details }) => details.filter((line) => !isPending(line)));
    for (const line of asKitchenReads(lines, settings))
      count.add(line.code, line.base_qty, line.order_messages);
    return count;
  }

  get displays(): Count {
    const count = new Count();
    const rows = this.tables.flatMap(({ orders_kds = [] }: PosSale) =>
      orders_kds.flatMap((order) => order.details),
    );
    for (const row of rows) {
      // The units of an annulled row are no longer wanted, and counting them would put the
      // displays above what the sales say.
      if (row.status === 'annulled') continue;
      // Rows have no code: it is in what tells them apart.
      count.add(row.hash.split('|')[1]!, row.quantity, row.messages);
    }
    return count;
  }
}

it('what the sales say was sent is what was printed less what was annulled, and what the displays show', () => {
  for (let seed = 1; seed <= 400; seed++) {
    const random = randomFrom(seed);
    const restaurant = new Restaurant(random);
    const done: string[] = [];
    const names = Object.keys(restaurant.events) as [string, ...string[]];
    for (let step = 0; step < 14; step++) {
      // Order and add stand in the list twice, so they come up more often and the other events
      // have lines to work on.
      const event = pick(random, [...names, 'order', 'add']);
      done.push(event);
      restaurant.events[event]!(pick(random, [0, 1]));
      const { sent, paper, displays } = restaurant;
      // Names the seed and the path of events up to the failure, which is what it takes to repeat
      // it.
      const what = `seed ${seed}: ${done.join(', ')}`;
      expect(paper.value, what).toEqual(sent.value);
      expect(displays.value, what).toEqual(sent.value);
    }
  }
});
