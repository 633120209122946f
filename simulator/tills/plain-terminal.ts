/*
 * Plays a till at the shared tables by reading and writing whole sales in the master station's
 * store, with no state of its own beyond the seat it signed in with. Every operation takes a sale,
 * builds a changed copy and hands it to one saving step that restamps totals and terminal, so
 * callers must go on with the sale they get back. Lines are told apart by a hash of their fields,
 * on which merging, paying a part and updating the kitchen's display rest. Taking a dish back is
 * therefore a negative line that goes through the same ordering step as a new one.
 */
import { randomUUID } from 'node:crypto';
import { DocumentNature } from '../../src/app/core/enums/documents.ts';
import { KdsOrderStatus as Status, SaleAction } from '../../src/app/core/enums/sale.ts';
import type { KdsOrder, KdsOrderDetail } from '../../src/app/core/records/kds-order.model.ts';
import type { PosSale, SaleDetail } from '../../src/app/core/records/sale.model.ts';
import { aTableSale } from '../../src/testing/a-sale.ts';
import { emit } from '../cloud/documents/sales.ts';
import type { StoredDocument } from '../cloud/tables.ts';
import type { Seat } from '../cloud/world.ts';
import type { Control } from '../control.ts';

type Lines = readonly SaleDetail[];

const CASH = 1;
/** On paper the kitchen reads in one section, on its display in another. */
export const DISPLAY = 'copa';
export const KITCHEN_PRINTER = 'Impressora da Cozinha';

/** What tells lines apart, as every terminal writes it. */
const identityOf = (line: SaleDetail): string =>
  `hash-t${[
    line.timestamp || 0,
    (line.code || '0').toUpperCase(),
    line.line_unit_value || 0,
    line.salesman || 0,
    line.line_discount1 || 0,
    line.measure_unit || 0,
    line.lot_number || '0',
    line.size || 0,
    line.color || 0,
    line.serial_number || '0',
    line.order || false,
    line.order_printer_type || '0',
    line.order_number || '0',
    (line.order_messages ?? []).map(({ id, option_id }) => `${id}:${option_id || 0}`).join('__'),
    line.in_table_consults || false,
  ].join('|')}`;
/**
 * Must run again whenever a field of the identity changes, such as `order`, `order_number` or
 * `in_table_consults`; a stale hash would keep equal lines from merging. The quantity is not part
 * of it.
 */
const withHash = (line: SaleDetail): SaleDetail => ({ ...line, hash: identityOf(line) });

/**
 * Adds up the quantities of lines with the same hash; the first one gives the position and all
 * other fields. Lines of 3 and -1 become one of 2.
 */
function merged(lines: Lines): Lines {
  const kept = new Map<string, SaleDetail>();
  for (const line of lines) {
    const first = kept.get(line.hash);
    kept.set(line.hash, first ? { ...first, base_qty: first.base_qty + line.base_qty } : line);
  }
  // Filtered after the sum, since a negative line must first meet the one it reduces. What ends at
  // zero or below disappears.
  return [...kept.values()].filter(({ base_qty }) => base_qty > 0);
}

/** The lines that a table has left when its part is paid: all of a text go when none of its units is left. */
const without = (lines: Lines, paid: Lines): Lines =>
  merged([...lines, ...paid.map((line) => ({ ...line, base_qty: -line.base_qty }))].map(withHash));

/**
 * A terminal of another version at the tables that the stations of a location share. It writes what all versions have
 * agreed on and nothing else, knows none of the marks that this till leaves in a sale, and copies those it finds.
 *
 * Each operation is over at once: what may happen to it on the way is not the matter here.
 */
export class PlainTerminal {
  private readonly seat: Seat;

  constructor(
    private readonly control: Control,
    { company, till }: { company: string; till: string },
  ) {
    this.seat = control.world.seat(control.signIn({ company, till }))!;
  }

  /** As whenever its screen with the tables is shown: what it held is free. */
  goToTables(): void {
    // A save stamps the terminal, so a sale that another terminal has saved since is no longer
    // ours and keeps its lock.
    for (const sale of this.sales())
      if (sale.is_locked && this.isOurs(sale)) this.save({ ...sale, is_locked: false }, SaleAction.release);
  }

  /** Opens a table, and keeps the others out. */
  enter(number: number): PosSale {
    // A table without a sale is stored unlocked first, then saved again with the lock. Whether
    // somebody else holds it is not checked here: ask `isFree` before.
    const sale = this.at(number) ?? this.save(this.newSale(number));
    return this.save({ ...sale, is_locked: true }, SaleAction.acquire);
  }

  add(sale: PosSale, lines: Lines): PosSale {
    return this.save({ ...sale, details: [...sale.details, ...lines.map(withHash)] }, SaleAction.add_detail);
  }

  /** Takes a dish back that the kitchen has. */
  takeBack(sale: PosSale, line: SaleDetail): PosSale {
    // The negative line keeps its `order_number`. Once `order` marks it as sent, its hash equals
    // that of the original line and the two cancel out: 2 and -2 leave nothing.
    return this.order(this.add(sale, [{ ...line, order: false, base_qty: -line.base_qty }]));
  }

  /** Tells the kitchen all that it has not heard of. */
  order(sale: PosSale): PosSale {
    const isPending = ({ order }: SaleDetail) => !order;
    const pending = sale.details.filter(isPending);
    // A number is used up only when something new is to be cooked; pure take-backs keep the number
    // of the order they belong to.
    const number = pending.some(({ base_qty }) => base_qty > 0) ? this.nextOrderNumber() : '';
    const sent = pending.map((line) =>
      withHash({ ...line, order: true, order_number: line.base_qty > 0 ? number : line.order_number }),
    );
    // Lines already sent come first, so that they keep their place when a negative line is merged
    // into them.
    const details = merged([...sale.details.filter((line) => !isPending(line)), ...sent]);
    // Works on the rehashed lines, because the display's rows are found by the same hash that the
    // sale's lines now have.
    const orders_kds = sent.reduce((orders, line) => withRow(orders, line, sale), sale.orders_kds ?? []);
    const saved = this.save({ ...sale, details, orders_kds }, SaleAction.order_details);
    this.print(sent);
    return saved;
  }

  showBill(sale: PosSale): void {
    // The bill gets a guid of its own, while the sale goes on under its old one. It is emitted
    // first because its id is noted in the sale.
    const { id } = this.emit({ ...sale, guid: randomUUID() }, DocumentNature.table_consult);
    const details = sale.details.map((line) => withHash({ ...line, in_table_consults: true }));
    const table_consults = [...(sale.table_consults ?? []), id];
    this.save({ ...sale, details, table_consults }, SaleAction.emit_table_consult);
  }

  /** One share for each line, to be paid by itself. */
  split({ details, ...sale }: PosSale): PosSale[] {
    // Each share has a new guid and so a key of its own in the store; the table's sale stays as it
    // is until shares are paid. The second of three lines becomes "(2/3)".
    return details.map((line, index) =>
      this.save(
        {
          ...sale,
          id: null,
          guid: randomUUID(),
          is_partial: true,
          partial_number: `(${index + 1}/${details.length})`,
          details: [line],
          payments: [],
          is_locked: false,
          updated: null,
        },
        SaleAction.new_partial,
      ),
    );
  }

  move(from: PosSale, to: number): void {
    const target = this.at(to) ?? this.newSale(to);
    // The target is saved before the source is removed, so the lines are in the store throughout.
    // It keeps its own `orders_kds`; those of the source are not carried over.
    this.save({ ...target, details: [...target.details, ...from.details] }, SaleAction.transfer);
    this.remove(from, SaleAction.apply_transfer);
  }

  /** In cash. The parts of a table go with it. */
  pay(sale: PosSale): void {
    // Emitted before anything is removed: if this throws, the sale is still in the store.
    this.emit(sale, DocumentNature.simplified_invoice);
    this.remove(sale, SaleAction.set_id);
    const table = this.at(sale.number);
    if (!sale.is_partial) for (const part of this.parts(sale.number)) this.remove(part);
    else if (table) {
      // A paid share takes its units off the table's sale. With two lines, the first payment
      // leaves one, and the second leaves none, which removes the table.
      const rest = { ...table, details: without(table.details, sale.details) };
      if (rest.details.length) this.save(rest, SaleAction.apply_partial);
      else this.remove(table);
    }
  }

  /** No other terminal works there, nor takes money for a part of it. */
  isFree(number: number): boolean {
    // A table with no sale counts as free, but unpaid shares block it even when nobody holds the
    // lock.
    return !this.at(number)?.is_locked && !this.parts(number).length;
  }

  at(number: number): PosSale | undefined {
    return this.sales().find((sale) => !sale.is_partial && sale.number === number);
  }

  private parts(number: number): PosSale[] {
    return this.sales().filter((sale) => sale.is_partial && sale.number === number);
  }

  private get store() {
    // Asked for at each use instead of being kept, so it is the store of whatever station the
    // control gives at that moment.
    return this.control.station().sales;
  }

  private get location(): string {
    return `company_code__${this.seat.company.code}__location_id_${this.seat.location.id}__`;
  }

  private sales(): PosSale[] {
    const isSale = ([key]: [string, PosSale]) => key.startsWith(`${this.location}pos_sale__`);
    return Object.entries(this.store.all())
      .filter(isSale)
      .map(([, sale]) => sale);
  }

  private isOurs({ updated_terminal_id }: PosSale): boolean {
    // Tells who saved the sale last, not who opened it.
    return updated_terminal_id === this.seat.terminal.id;
  }

  private newSale(number: number): PosSale {
    const created = this.control.world.now().toISOString();
    return aTableSale({ number, table: number, table_number: number, guid: randomUUID(), created });
  }

  private save(sale: PosSale, action: SaleAction | null = null): PosSale {
    const { terminal, till, user } = this.seat;
    const cents = sale.details.reduce((sum, line) => sum + line.base_qty * line.line_unit_value * 100, 0);
    // Summed in cents and rounded once, after the discount: 2 units at 1.01 with 12.5 % off are
    // 202, then 176.75, then 177 cents, so 1.77.
    const total = Math.round(cents * (1 - (sale.global_discount1 ?? 0) / 100)) / 100;
    const stamped = {
      ...sale,
      total_amount: total,
      total_due_amount: total,
      updated_terminal_id: terminal.id,
      updated_terminal_name: `${terminal.name}, ${till.description}`,
      updated_fullname: user.fullName,
    };
    const key = `${this.location}pos_sale__${sale.guid}`;
    // The round trip through JSON detaches the stored sale from the caller's objects and drops
    // undefined fields. `log_action` goes into the stored body alone.
    const body = JSON.parse(JSON.stringify({ ...stamped, log_action: action })) as PosSale;
    // The caller gets the store's new `updated` mark, which the next save then sends along.
    return { ...stamped, updated: this.store.save(key, body, this.control.world.now()) };
  }

  private remove({ guid }: PosSale, action = ''): void {
    this.store.remove(`${this.location}pos_sale__${guid}`, action, this.control.world.now());
  }

  private nextOrderNumber(): string {
    const { notes } = this.control.station();
    const key = `pos_last_order_number/${this.location}pos_last_order_number`;
    const [boundary, last = '0'] = String(notes.get(key) ?? '2099-01-01 06:00|0').split('|');
    // Runs from 1 to 9999 and starts again: 9998 gives 9999, and 9999 gives 1, written "0001".
    // With no note yet, the first number is also 1. The part before the bar is written back
    // unchanged.
    const number = (Number(last) % 9999) + 1;
    notes.set(key, `${boundary}|${number}`);
    return String(number).padStart(4, '0');
  }

  private print(lines: Lines): void {
    // A dish that is taken back is printed with its negative quantity, as in "-1 PRATO001".
    const data = lines.map(({ base_qty, short_description }) => `${base_qty} ${short_description}\n`);
    const printer = { printerName: KITCHEN_PRINTER, printerAddress: 'COM9', printerSettings: {} };
    this.control.station().devices.print({ ...printer, data }, this.control.world.now());
  }

  private emit(sale: PosSale, document_nature: DocumentNature): StoredDocument {
    const { world } = this.control;
    // Needs an open session for this seat; the assertion does not create one.
    const occasion = { ...this.seat, session: world.openSession(this.seat)!, at: world.now() };
    const isPaid = document_nature === DocumentNature.simplified_invoice;
    // This is the imported function, not this method. A shown bill goes out without `payments`; an
    // invoice names cash.
    return emit(occasion, {
      guid: sale.guid,
      document_nature,
      total_amount: sale.total_amount,
      global_discount1: sale.global_discount1,
      details: sale.details.map(({ code, base_qty, line_unit_value }) => ({
        code,
        base_qty,
        line_unit_value,
      })),
      ...(isPaid && { payments: [{ payment_method: CASH }] }),
    });
  }
}

/** What the kitchen's display shows after a line was sent: each text has one row that is not annulled. */
function withRow(orders: readonly KdsOrder[], line: SaleDetail, sale: PosSale): readonly KdsOrder[] {
  const isItsOrder = ({ number }: KdsOrder) => number === line.order_number;
  const row = rowOf(line, line.base_qty);
  // The first new line of an order creates it on the display, and the others with the same number
  // are appended to it.
  if (line.base_qty > 0)
    return orders.some(isItsOrder)
      ? orders.map((order) => (isItsOrder(order) ? { ...order, details: [...order.details, row] } : order))
      : [...orders, { ...newOrder(line, sale), details: [row] }];
  return orders.map((order) => {
    // Finds the row only while the line's hash is the one it was sent with. After `showBill` the
    // line has another hash, so the order is returned unchanged.
    const live = order.details.find(({ hash, status }) => hash === line.hash && status !== Status.annulled);
    if (!isItsOrder(order) || !live) return order;
    const left = rowOf(line, live.quantity + line.base_qty);
    const annulled = { ...live, status: Status.annulled };
    // The old row stays as annulled with its full quantity, and a fresh row shows the rest: 3 less
    // 1 gives an annulled 3 and a live 2, while 3 less 3 gives just the annulled row.
    const rows = left.quantity > 0 ? [annulled, left] : [annulled];
    return { ...order, details: order.details.flatMap((one) => (one === live ? rows : one)) };
  });
}

const rowOf = ({ hash, short_description }: SaleDetail, quantity: number): KdsOrderDetail => ({
  hash,
  status: Status.in_preparation,
  quantity,
  _quantity: String(quantity),
  description: short_description,
});

/**
 * `created` is the time of the sale, not of this order.
 */
const newOrder = ({ order_number }: SaleDetail, sale: PosSale): Omit<KdsOrder, 'details'> => ({
  sale_guid: sale.guid,
  number: order_number,
  status: Status.in_preparation,
  created: sale.created,
  elapsed: '00:00',
  printer_type: DISPLAY,
  _printer_type: DISPLAY,
  prioritize: false,
  table_number: sale.table_number,
  table_number_of_seats: 1,
});
