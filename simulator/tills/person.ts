import {
  createEnvironmentInjector,
  EnvironmentInjector,
  inject,
  Injector,
  type Provider,
} from '@angular/core';
import { dropCancelled } from '../../src/app/core/cancelled.ts';
import { stripHtmlTags } from '../../src/app/core/formats/markup.rules.ts';
import type { AlertOptions } from '../../src/app/core/overlays/alert-queue.ts';
import { type DialogHandle, Dialogs } from '../../src/app/core/overlays/dialogs.service.ts';
import { LoadersService } from '../../src/app/core/overlays/loaders.service.ts';
import { NetworkService } from '../../src/app/core/platform/network.service.ts';
import type { PosSale } from '../../src/app/core/records/sale.model.ts';
import { Settings } from '../../src/app/core/session/settings.ts';
import { delay } from '../../src/app/core/utils/browser.ts';
import { errorScreenText } from '../../src/app/components/screens/error-screen.rules.ts';
import type { FinishedSale } from '../../src/app/payment/closing/finished-view.component.ts';
import type { PaymentOutcome } from '../../src/app/payment/payment-outcome.model.ts';
import { PaymentDesk } from '../../src/app/payment/screen/payment-desk.ts';
import { PartPayments } from '../../src/app/restaurant/tables/part-payments.ts';
import type { TableMode } from '../../src/app/restaurant/tables/table-mode.ts';
import { TableTouches } from '../../src/app/restaurant/tables/table-touches.ts';
import { TablesLoader } from '../../src/app/restaurant/tables/tables-loader.ts';
import { TablesState } from '../../src/app/restaurant/tables/tables-state.ts';
import { LibraryService } from '../../src/app/sale/library/library.service.ts';
import { AddProductService } from '../../src/app/sale-view/adding/add-product.service.ts';
import { LineChangesService } from '../../src/app/sale-view/line-changes/line-changes.service.ts';
import { OpenSale } from '../../src/app/sale-view/open-sale/open-sale.ts';
import { ActiveSalesmanService } from '../../src/app/salesman/active-salesman.service.ts';
import type { SaleActionId } from '../../src/app/selling/actions/sale-actions.ts';
import { SalePageActionsService } from '../../src/app/selling/actions/sale-page-actions.service.ts';
import { salePage } from '../../src/app/selling/layouts/sale-page.ts';
import { SaleOpeningService } from '../../src/app/selling/opening/sale-opening.service.ts';
import { type SaleLayout, SalePageState } from '../../src/app/selling/opening/sale-page-state.ts';
import { ShellStartService } from '../../src/app/shell/frame/shell-start.service.ts';
import type { Till } from './till.ts';
import { moves } from './waiter.ts';

/** What a dialog is opened with, as far as a person answers it. */
interface Shown {
  label: string;
  inputs: {
    title?: string;
    sale?: PosSale;
    view?: () => FinishedSale;
    /** Of a choice, or the numbers that are asked for. */
    options?: readonly { text?: string; value?: unknown; field?: string }[];
    data?: object;
  };
  on: Partial<Record<'outcome' | 'optionClick' | 'formButtonClick' | 'dismiss', (given?: unknown) => void>>;
}

const TABLES = [TablesState, TablesLoader, PartPayments, TableTouches];
const CASH = 1;

/**
 * Works on the page where products are sold, with the keys, tiles and tables that stand there, and answers at once what
 * comes up: questions, numbers, the payment screen.
 */
export class Person {
  /** Alerts, questions and screens that stop all work, in their order; whoever likes empties it. */
  readonly reads: string[] = [];
  /** The way to pay that he presses. */
  paysWith = CASH;
  /** By a part of the question; whatever is not here is answered with yes, the first choice, or the number that stands there. */
  answers: Record<string, unknown> = {};
  private till!: Till;
  private page!: EnvironmentInjector;
  private tables: EnvironmentInjector | null = null;

  constructor(readonly name: string) {}

  /** Switches a till on. */
  async switchesOn(open: (providers: Provider[]) => Promise<Till>): Promise<void> {
    this.till = await open([
      moves(({ sale }) => sale.details.slice(0, 1)),
      { provide: Dialogs, useFactory: () => this.dialogs() },
    ]);
    this.readAlerts();
    await this.get(NetworkService).setupNetworkListener();
    void this.get(ShellStartService).start(new AbortController().signal);
  }

  /** Opens the page that sells, as one of the salesmen where the till asks who is there. */
  async opensSales(layout: SaleLayout = 'normal', salesman?: number): Promise<void> {
    if (salesman) this.get(ActiveSalesmanService).setActiveSalesman(salesman);
    this.page = createEnvironmentInjector(salePage(layout) as Provider[], this.get(EnvironmentInjector));
    await this.page.get(SaleOpeningService).start();
    await this.look();
  }

  /** Goes home, and takes the till's page with him. */
  leaves(): void {
    this.till.close();
  }

  get<T>(...[token]: Parameters<typeof Till.prototype.get<T>>): T {
    return this.till.get(token);
  }

  /** How many requests his till has sent. */
  get requests(): number {
    return this.till.power.asked.length;
  }

  get sale(): PosSale | null {
    return this.page.get(OpenSale).sale();
  }

  /** By their codes, or those on their labels. */
  async sells(...codes: string[]): Promise<void> {
    const library = this.get(LibraryService);
    const products = this.page.get(AddProductService);
    for (const code of codes)
      await products.onTouchProductClick({ code, product: library.getProductLibraryBySearch(code) });
  }

  /** "-" on a line. */
  async takesOff(code: string): Promise<void> {
    const line = this.sale!.details.find((one) => one.code === code)!;
    await this.page.get(LineChangesService).stepDetail(line, -1);
  }

  async presses(key: SaleActionId): Promise<void> {
    await this.page.get(SalePageActionsService).onSaleActionClick(key).catch(dropCancelled);
    await this.look();
  }

  async touches(table: number, mode?: TableMode): Promise<void> {
    const tables = this.tables!;
    if (mode) tables.get(TablesState).mode.set(mode);
    const { id } = this.get(Settings).getRestTable(String(table))!;
    const touches = tables.get(TableTouches);
    if (touches.choosesOrigin(id)) return;
    let opened: PosSale | null = null;
    const touch = async () => (opened = await touches.touch(id));
    await tables.get(TablesLoader).during(touch).catch(dropCancelled);
    if (opened) await this.page.get(SaleOpeningService).gotoSale(opened);
    await this.look();
  }

  /** The tables stand in the sale's place while none is open. */
  private async look(): Promise<void> {
    const showsTables = this.page.get(SalePageState).showTables();
    if (showsTables === Boolean(this.tables)) return;
    this.tables?.destroy();
    this.tables = showsTables ? createEnvironmentInjector(TABLES, this.page) : null;
    await this.tables?.get(TablesLoader).load();
  }

  private answerTo(question: string): unknown {
    const part = Object.keys(this.answers).find((one) => question.includes(one));
    return part === undefined ? undefined : this.answers[part];
  }

  private readAlerts(): void {
    const loaders = this.get(LoadersService);
    const { alerts } = loaders;
    vi.spyOn(loaders, 'showErrorNetworkModal').mockImplementation(async (type) => {
      this.reads.push(errorScreenText(type).heading);
      // It stays until he signs in anew.
      vi.spyOn(loaders, 'isErrorVisible', 'get').mockReturnValue(true);
    });
    const ask = alerts.ask.bind(alerts);
    vi.spyOn(alerts, 'ask').mockImplementation((alert: AlertOptions) => {
      const answered = ask(alert);
      const title = stripHtmlTags(alert.title);
      this.reads.push(title);
      void Promise.resolve().then(() => alerts.answer((this.answerTo(title) as boolean | undefined) ?? true));
      return answered;
    });
  }

  private dialogs(): Partial<Dialogs> {
    const injector = inject(Injector);
    let open = 0;
    return {
      isLocked: () => false,
      isAnyOpen: () => open > 0,
      isOpen: () => false,
      isOnTop: () => true,
      isElsewhere: () => false,
      unlocked: async () => undefined,
      closeTop: async () => undefined,
      closeEverything: async () => undefined,
      open: (_type: unknown, shown: unknown): DialogHandle => {
        open++;
        let close = (_data?: unknown) => {};
        const closed = new Promise((resolve) => (close = resolve));
        void closed.then(() => open--);
        const dialog = {
          busy: () => false,
          shown: Promise.resolve(),
          closed,
          close: async (data?: unknown) => close(data),
          whileBusy: (work: () => Promise<unknown>) => work(),
        } as DialogHandle;
        // Not before whoever opens it has its handle.
        void Promise.resolve().then(() => this.answer(shown as Shown, dialog, injector));
        return dialog;
      },
    };
  }

  private async answer(
    { label, inputs, on }: Shown,
    dialog: DialogHandle,
    injector: Injector,
  ): Promise<void> {
    const { sale, view, options = [], data } = inputs;
    if (on.outcome) return on.outcome(await this.pay(sale!, injector));
    if (view) {
      while (view().isClosing) await delay(50);
      return dialog.close();
    }
    const question = stripHtmlTags(inputs.title ?? label);
    const answer = this.answerTo(question);
    if (on.optionClick) {
      this.reads.push(question);
      const chosen = options.find(({ text, value }) => value === answer || text === answer);
      return on.optionClick((chosen ?? options[0])?.value);
    }
    if (on.formButtonClick) {
      this.reads.push(question);
      const typed = answer === undefined ? {} : { [options[0]!.field!]: answer };
      on.formButtonClick({ data: { ...data, ...typed } });
    }
  }

  private async pay(sale: PosSale, parent: Injector): Promise<PaymentOutcome> {
    const desk = createEnvironmentInjector([PaymentDesk], parent as EnvironmentInjector).get(PaymentDesk);
    const paid = desk.open(sale);
    while (desk.isBusy()) await delay(50);
    await desk.addPayment(this.paysWith);
    await desk.finalize(true);
    // A payment that has failed: whoever reads so goes back to the sale.
    if (!desk.isBusy()) desk.leave();
    return paid;
  }
}
