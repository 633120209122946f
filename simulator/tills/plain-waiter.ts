import { delay } from '../../src/app/core/utils/browser.ts';
import type { PosSale } from '../../src/app/core/records/sale.model.ts';
import { aLine } from '../../src/testing/a-sale.ts';
import { pick } from '../../src/testing/random-sale.ts';
import { Refusal } from '../answer.ts';
import { KITCHEN_PRINTER, PlainTerminal } from './plain-terminal.ts';
import { centsOf, type Evening, ORDINARY } from './random-waiter.ts';

/** Serves the same tables as the others, at a terminal of another version. */
export class PlainWaiter {
  readonly isDark = false;
  private readonly terminal: PlainTerminal;

  constructor(
    private readonly name: string,
    private readonly evening: Evening,
    seat: { company: string; till: string },
  ) {
    this.terminal = new PlainTerminal(evening.control, seat);
  }

  async actAtRandom(): Promise<void> {
    const { terminal, evening } = this;
    const [number, other] = [pick(evening.random, ORDINARY), pick(evening.random, ORDINARY)];
    const [what, act] = pick<[string, () => unknown]>(evening.random, [
      [`serves at ${number}`, () => this.serve(number)],
      [`serves at ${number}`, () => this.serve(number)],
      [`annuls at ${number}`, () => this.annul(number)],
      [`annuls at ${number}`, () => this.annul(number)],
      [`moves ${number} to ${other}`, () => this.move(number, other)],
      [`shows the bill of ${number}`, () => this.showBill(number)],
      [`splits ${number}`, () => this.split(number)],
      [`has ${number} pay`, () => this.pay(number)],
    ]);
    await this.ready();
    if (!terminal.isFree(number)) return evening.note(`${this.name} finds ${number} locked`);
    evening.note(`${this.name} ${what}`);
    try {
      await act();
    } catch (error) {
      if (!(error instanceof Refusal) || error.status !== 409) throw error;
      evening.note(`  ${this.name} reads that somebody has unlocked the table`);
    }
    await this.ready();
    terminal.goToTables();
  }

  /** He sees for himself whether the master station and the kitchen's printer are there. */
  private async ready(): Promise<void> {
    const station = this.evening.control.station();
    while (station.mood !== 'awake' || station.devices.printer(KITCHEN_PRINTER).isOff) await delay(500);
  }

  /**
   * Between two touches the others go on. One of them may have freed his table by force, and had it paid: his terminal
   * would store it anew, as it was before, and no other could tell what of it is still to be paid.
   */
  private async pause({ number, guid }: PosSale): Promise<void> {
    await delay(this.evening.random() * 2000);
    await this.ready();
    if (this.terminal.at(number)?.guid !== guid) throw new Refusal(409);
  }

  private get canEmit(): boolean {
    const { control } = this.evening;
    return !control.state().cut && control.station().offlineConfig.get('OFFLINE_STATUS') !== 'on';
  }

  private async serve(number: number): Promise<void> {
    const sale = this.terminal.enter(number);
    await this.pause(sale);
    const code = this.evening.newDish();
    this.evening.note(`  ${this.name} serves ${code} at ${number}`);
    const price = { line_unit_value: centsOf(code) / 100 };
    const line = aLine({ code, short_description: code, order_printer_type: 'cozinha', ...price });
    const served = this.terminal.add(sale, [line]);
    this.evening.dishes.get(code)!.isServed = true;
    await this.pause(sale);
    this.terminal.order(served);
  }

  private async annul(number: number): Promise<void> {
    const sale = this.terminal.enter(number);
    const sent = sale.details.filter(({ order }) => order);
    const line = sent.find(({ in_table_consults }) => in_table_consults) ?? sent[0];
    if (!line) return;
    await this.pause(sale);
    this.evening.note(`  ${this.name} annuls ${line.code}`);
    this.terminal.takeBack(sale, line);
    const dish = this.evening.dishes.get(line.code)!;
    dish.mayBeGone += line.base_qty;
    dish.gone += line.base_qty;
    // Its text has changed since it was shown in the kitchen.
    if (line.in_table_consults) dish.isOffDisplay = true;
  }

  private move(number: number, to: number): void {
    const sale = this.terminal.at(number);
    if (!sale?.details.length || number === to || !this.terminal.isFree(to)) return;
    // That version leaves them on the display of the table that they come from.
    this.loseOnDisplay(sale);
    this.terminal.move(sale, to);
  }

  /** What the kitchen still has to do there, also for guests who have paid their part. */
  private loseOnDisplay(sale: PosSale | undefined): void {
    const rows = (sale?.orders_kds ?? []).flatMap(({ details }) => details);
    const codes = [...(sale?.details ?? []).map(({ code }) => code), ...rows.map((row) => row.description)];
    for (const code of codes) this.evening.dishes.get(code)!.isOffDisplay = true;
  }

  private showBill(number: number): void {
    const sale = this.terminal.at(number);
    if (sale?.details.length && this.canEmit) this.terminal.showBill(sale);
  }

  /** Some of the guests leave it to others to take their money. */
  private split(number: number): void {
    const sale = this.terminal.at(number);
    const parts = sale ? this.terminal.split(this.terminal.order(sale)) : [];
    this.loseOnDisplay(sale);
    for (const part of parts) if (this.canEmit && this.evening.random() < 0.5) this.terminal.pay(part);
  }

  private async pay(number: number): Promise<void> {
    const sale = this.terminal.enter(number);
    await this.pause(sale);
    if (!sale.details.length || !this.canEmit) return;
    // It closes a table with all that the kitchen still has to do there.
    this.loseOnDisplay(sale);
    this.terminal.pay(this.terminal.order(sale));
  }
}
