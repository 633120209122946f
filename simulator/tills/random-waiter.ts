import { createEnvironmentInjector, EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { dropCancelled, isCancelled } from '../../src/app/core/cancelled.ts';
import { ConsultDocsType, DocumentStatus } from '../../src/app/core/enums/documents.ts';
import { KdsOrderStatus, SaleAction } from '../../src/app/core/enums/sale.ts';
import { TablesAction } from '../../src/app/core/enums/tables.ts';
import { failureText } from '../../src/app/core/http/failure.rules.ts';
import { NavService } from '../../src/app/core/navigation/nav.service.ts';
import { NetworkService } from '../../src/app/core/platform/network.service.ts';
import type { PosSale } from '../../src/app/core/records/sale.model.ts';
import { Settings } from '../../src/app/core/session/settings.ts';
import { cloudDocument } from '../../src/app/documents/view/cloud-document.ts';
import { offlineDocument } from '../../src/app/documents/view/offline-document.ts';
import { documentOf } from '../../src/app/offline/documents/sale-record.rules.ts';
import { StoredDocumentsService } from '../../src/app/offline/documents/stored-documents.service.ts';
import { SaleOfflineService } from '../../src/app/offline/sale-offline.service.ts';
import { SyncService } from '../../src/app/offline/sync.service.ts';
import { PaymentService } from '../../src/app/payment/payment.service.ts';
import { KdsOrdersService } from '../../src/app/restaurant/kds/kds-orders.service.ts';
import { ordersOf } from '../../src/app/restaurant/kds/kds-orders.rules.ts';
import { PartPayments } from '../../src/app/restaurant/tables/part-payments.ts';
import type { TableMode } from '../../src/app/restaurant/tables/table-mode.ts';
import { TableTouches } from '../../src/app/restaurant/tables/table-touches.ts';
import { TablesLoader } from '../../src/app/restaurant/tables/tables-loader.ts';
import { TablesState } from '../../src/app/restaurant/tables/tables-state.ts';
import { SaleOrdersService } from '../../src/app/sale/kitchen/sale-orders.service.ts';
import { SaleDetailsService } from '../../src/app/sale/lines/sale-details.service.ts';
import { withUnits } from '../../src/app/sale/lines/line-units.rules.ts';
import { SalePromptsService } from '../../src/app/sale/sale-prompts.service.ts';
import { SaleService } from '../../src/app/sale/sale.service.ts';
import { SaleStorageService } from '../../src/app/sale/store/sale-storage.service.ts';
import { ActiveSalesmanService } from '../../src/app/salesman/active-salesman.service.ts';
import { aLine } from '../../src/testing/a-sale.ts';
import { pick, type Random } from '../../src/testing/random-sale.ts';
import type { StoredDocument } from '../cloud/tables.ts';
import type { Control } from '../control.ts';
import type { Till } from './till.ts';

/** What became of a dish, as far as its waiter could see. */
interface Dish {
  isServed: boolean;
  units: number;
  /** So many the kitchen was asked to take back, and has perhaps not heard that. */
  mayBeGone: number;
  gone: number;
  /** Once all of its order is, it leaves the display. */
  isCooked?: boolean;
  /** The kitchen's display has lost track of it, at a terminal of another version. */
  isOffDisplay?: boolean;
}

/** What all waiters share. Each dish of the evening has a code and a price of its own. */
export class Evening {
  readonly dishes = new Map<string, Dish>();
  readonly story: string[] = [];
  private readonly begunAt = Date.now();

  constructor(
    readonly random: Random,
    readonly control: Control,
    /** What the cloud service has of this evening. */
    readonly documents: () => StoredDocument[],
  ) {}

  newDish(units = 1): string {
    const code = codeOf(this.dishes.size + 1);
    this.dishes.set(code, { isServed: false, units, mayBeGone: 0, gone: 0 });
    return code;
  }

  note(text: string): void {
    this.story.push(`${((Date.now() - this.begunAt) / 1000).toFixed(1)} ${text}`);
  }
}

export const codeOf = (dish: number): string => `PRATO${String(dish).padStart(3, '0')}`;
export const centsOf = (code: string): number => 100 + Number(code.slice(-3));

/** Whose dishes are cooked before they are paid. */
export const ORDINARY = [3, 4, 5] as const;
export const PAY_FIRST = [21, 22] as const;
export const TAKE_AWAY = [23] as const;
const TABLES = [...ORDINARY, ...PAY_FIRST, ...TAKE_AWAY] as const;
const SCREEN = [TablesState, TablesLoader, PartPayments, TableTouches];

/** Works at the tables as a person does: by the same services as the screens, and reading whatever comes up. */
export class RandomWaiter {
  private tables: EnvironmentInjector | undefined;

  constructor(
    private readonly name: string,
    private readonly evening: Evening,
    private till: Till,
  ) {
    this.sitDown();
  }

  get isDark(): boolean {
    return this.till.power.isCut;
  }

  goDark(): void {
    this.evening.note(`${this.name} goes dark`);
    this.till.power.cut();
  }

  async comeBack(restart: (till: Till) => Promise<Till>): Promise<void> {
    this.till = await restart(this.till);
    this.tables = undefined;
    this.sitDown();
    this.evening.note(`${this.name} is back`);
  }

  /** Ends when it is done, or when the power goes. */
  async does(what: string, work: () => Promise<unknown>): Promise<void> {
    const { power } = this.till;
    this.evening.note(`${this.name} ${what}`);
    const done = power.run(() =>
      work().then(
        () => this.evening.note(`  ${this.name} is done`),
        (error: unknown) => {
          // Whatever else stops him, his page says.
          if (error instanceof Error && !isCancelled(error)) throw error;
          this.evening.note(`  ${this.name} was stopped ${failureText(error)}`);
        },
      ),
    );
    await Promise.race([done, power.darkness]);
  }

  actAtRandom(): Promise<void> {
    const { random } = this.evening;
    const [number, other] = [pick(random, TABLES), pick(random, TABLES)];
    const act = pick<[string, () => Promise<unknown>]>(random, [
      [`serves at ${number}`, () => this.serve(number)],
      [`serves at ${number}`, () => this.serve(number)],
      [`serves at ${number}`, () => this.serve(number)],
      [`moves ${number} to ${other}`, () => this.move(number, other)],
      [`moves ${number} to ${other}`, () => this.move(number, other)],
      [`annuls at ${number}`, () => this.annul(number)],
      ['unlocks a table', () => this.unlock(number)],
      [`shows the bill of ${number}`, () => this.touch(number, { is: TablesAction.emit_table_consult })],
      [`splits ${number}`, () => this.touch(number, { is: TablesAction.table_split })],
      [`has ${number} pay`, () => this.pay(number)],
      [`has ${number} pay, and hears nothing of it`, () => this.payUnheard(number)],
      [`has ${number} pay, which takes long`, () => this.paySlowly(number)],
      [`gives a discount at ${number}`, () => this.discount(number)],
      ['annuls a document', () => this.annulDocument()],
      ['opens a document once more', () => this.duplicateDocument()],
      ['cooks', () => this.cook()],
      ['cooks', () => this.cook()],
    ]);
    return this.does(...act);
  }

  /** `disturb`: only where somebody pays. What nobody met would trouble the next ones, all at once. */
  async pay(number: number, disturb = () => {}): Promise<void> {
    const sale = await this.touch(number);
    if (sale?.details.length) {
      disturb();
      const ordered = await this.get(SaleOrdersService).sendBeforeLeaving(sale);
      const { is } = await this.get(PaymentService).paySale(ordered);
      this.evening.note(`  ${this.name} has ${number}: ${is}`);
    }
    await this.leave(sale);
  }

  private payUnheard(number: number): Promise<void> {
    return this.pay(number, () => this.evening.control.dropNextAnswer('sale/new'));
  }

  private paySlowly(number: number): Promise<void> {
    return this.pay(number, () => this.evening.control.delay('sale/new', 5000, 1));
  }

  /** Has the till finish what it was interrupted in. */
  async settle(): Promise<void> {
    await this.get(SaleOfflineService).finishInterrupted();
    await this.goToTables();
  }

  get<T>(...[token]: Parameters<typeof Till.prototype.get<T>>): T {
    return this.till.get(token);
  }

  private sitDown(): void {
    const { till } = this;
    const { control, random } = this.evening;
    till.power.run(() => setInterval(() => this.read(), 1000));
    const isOnline = async () => !control.state().cut;
    vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockImplementation(isOnline);
    vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockImplementation(isOnline);
    const count = async () => pick(random, [2, 3]);
    vi.spyOn(till.get(SalePromptsService), 'askNumberOfSeatsModal').mockImplementation(count);
    const table = async () => String(pick(random, TABLES));
    vi.spyOn(till.get(SalePromptsService), 'askTargetNumber').mockImplementation(table);
    vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
    till.get(ActiveSalesmanService).setActiveSalesman(4);
    // What was cooked before the till went dark is stored once its display is shown again.
    till.power.run(() => till.get(KdsOrdersService));
    // The master station's till sends what waits there.
    void till.power.run(() => till.get(SyncService).start(new AbortController().signal));
  }

  private read(): void {
    const { alert } = this.till;
    if (!alert) return;
    this.evening.note(`  ${this.name} reads: ${alert}`);
    this.till.goOn();
  }

  /** As whenever the screen with the tables opens. */
  private async goToTables(): Promise<EnvironmentInjector> {
    this.tables?.destroy();
    const tables = createEnvironmentInjector(SCREEN, this.get(EnvironmentInjector));
    this.tables = tables;
    await tables.get(TablesLoader).load();
    return tables;
  }

  /** Gives the sale that he may sell into now. */
  private async touch(number: number, mode?: TableMode): Promise<PosSale | null> {
    const tables = await this.goToTables();
    if (mode) tables.get(TablesState).mode.set(mode);
    const { id } = this.get(Settings).getRestTable(String(number))!;
    let opened: PosSale | null = null;
    const work = async () => (opened = await tables.get(TableTouches).touch(id));
    await tables.get(TablesLoader).during(work).catch(dropCancelled);
    return opened;
  }

  /** A sale without lines is free for the next guests. */
  private async leave(sale: PosSale | null): Promise<void> {
    const left = sale && (await this.get(SaleStorageService).newestPosSale(sale));
    await this.get(SaleService).clearEmptyActiveSale(left);
    await this.goToTables();
  }

  private async serve(number: number, mode?: TableMode): Promise<void> {
    const { dishes, random } = this.evening;
    let sale = await this.touch(number, mode);
    if (!sale) return;
    for (let count = pick(random, [1, 2, 3]); count; count--) {
      const base_qty = pick(random, [1, 1, 2, 3]);
      const code = this.evening.newDish(base_qty);
      this.evening.note(`  ${this.name} serves ${base_qty} ${code} at ${number}`);
      const line = aLine({
        code,
        short_description: code,
        base_qty,
        line_unit_value: centsOf(code) / 100,
        order_printer_type: 'cozinha',
        order_messages: random() < 0.3 ? [{ id: 1, description: 'Sem sal', quantity: base_qty }] : [],
      });
      sale = await this.get(SaleDetailsService).addPosSaleDetail(sale, line);
      dishes.get(code)!.isServed = true;
    }
    await this.get(SaleOrdersService).sendBeforeLeaving(sale);
    await this.leave(sale);
  }

  /** Only the master station may. Whoever works there, or has it pay, loses it to this waiter, who goes on with it. */
  private unlock(otherwise: number): Promise<void> {
    const sales = Object.values(this.evening.control.station().sales.all());
    const { terminalId } = this.till;
    const locked = sales.find(
      ({ is_locked, is_partial, updated_terminal_id }) =>
        is_locked && !is_partial && updated_terminal_id !== terminalId,
    );
    return this.serve(locked?.number ?? otherwise, { is: TablesAction.table_unlock });
  }

  private async annul(number: number): Promise<void> {
    const sale = await this.touch(number);
    const line = sale?.details.find((one) => one.order && one.base_qty > 0);
    if (sale && line) {
      const dish = this.evening.dishes.get(line.code)!;
      const taken = withUnits(line, pick(this.evening.random, [1, line.base_qty]));
      this.evening.note(`  ${this.name} annuls ${taken.base_qty} ${line.code}`);
      dish.mayBeGone += taken.base_qty;
      await this.get(SaleOrdersService).annulDetails(sale, [taken]);
      dish.gone += taken.base_qty;
    }
    await this.leave(sale);
  }

  /** Of those that the restaurant has made itself, the oldest one that the cloud service may not have yet. */
  private async annulDocument(): Promise<void> {
    const waiting = this.evening.control.station().offlineSales.records.find(({ synced }) => !synced);
    if (waiting) await this.get(StoredDocumentsService).annul(waiting.doc_key, 'Engano');
  }

  private async discount(number: number): Promise<void> {
    const sale = await this.touch(number);
    const global_discount1 = pick(this.evening.random, [0, 5, 10, 12.5]);
    if (sale?.details.length)
      await this.get(SaleService).changePosSale(
        sale,
        (newest) => ({ ...newest, global_discount1 }),
        SaleAction.set_global_discount,
      );
    await this.leave(sale);
  }

  /** The guests come back: their bill was wrong. */
  private async duplicateDocument(): Promise<void> {
    const { control, random } = this.evening;
    // Shown bills wait there, too, and sell nothing. One that was annulled may stand on a table again already.
    const waiting = control.station().offlineSales.records.filter((record) => {
      const { document_status, payments } = documentOf(record);
      return !record.synced && document_status === DocumentStatus.finalized && payments.length;
    });
    const isSale = ({ status, payments }: StoredDocument) =>
      status === DocumentStatus.finalized && payments.length > 0;
    const choices = [
      ...waiting.map(
        ({ doc_key }) =>
          () =>
            offlineDocument(doc_key),
      ),
      ...this.evening
        .documents()
        .filter(isSale)
        .map(
          ({ id }) =>
            () =>
              cloudDocument(ConsultDocsType.sales, id),
        ),
    ];
    const [first, ...others] = choices;
    if (!first) return;
    const source = runInInjectionContext(this.get(EnvironmentInjector), pick(random, [first, ...others]));
    const { key } = await source.load();
    this.evening.note(`  ${this.name} opens ${key} once more`);
    await source.run('duplicate-sale');
  }

  /** Any till can show the kitchen's display. */
  private async cook(): Promise<void> {
    const display = this.get(KdsOrdersService);
    const orders = ordersOf(await display.sales(), '').filter(
      ({ order }) => order.status === KdsOrderStatus.in_preparation,
    );
    const [first, ...others] = orders;
    if (!first) return;
    const shown = pick(this.evening.random, [first, ...others]);
    const dish = shown.order.details.find(({ status }) => status === KdsOrderStatus.in_preparation);
    if (!dish) return;
    this.evening.note(`  ${this.name} has cooked ${dish.description}`);
    this.evening.dishes.get(dish.description)!.isCooked = true;
    // Nobody waits for it: it is stored as soon as the table is free.
    void display.change(shown, { is: 'dish', dish, status: KdsOrderStatus.completed }).catch(dropCancelled);
  }

  private async move(number: number, to: number): Promise<void> {
    const sales = (await this.goToTables()).get(TablesState).sales() ?? [];
    const from = sales.find((sale) => sale.number === number);
    if (from) await this.touch(to, { is: TablesAction.table_transfer, from });
  }
}
