/*
 * Carries out a `ShellAction` by looking it up in one table of handlers. Actions that differ only
 * in a document type, tab or section are generated from the tables in `shell-action.ts`; the
 * others are written out and lead to the service in charge. `run` is the way in, and the private
 * methods hold the few actions that take more than one step.
 */
import { inject, Injectable } from '@angular/core';
import { ConsultDocsType } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { AliceService } from '../../devices/cash-machine/alice.service';
import { ConsultDocsService } from '../../documents/consult-docs.service';
import { SaleEmissionsService } from '../../documents/emissions/sale-emissions.service';
import { SaftsPosService } from '../../documents/tax-files/safts-pos.service';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { TillMovementsService } from '../../till/till-movements.service';
import { CardTerminalMenuService } from './card-terminal-menu.service';
import { MenuPosService } from './menu-pos.service';
import { CONSULTATIONS, SECTIONS, type ShellAction, TILL_TABS } from './shell-action';

/** Does what home's keys and the functions menu offer. */
@Injectable({ providedIn: 'root' })
export class ShellActionsService {
  private readonly alice = inject(AliceService);
  private readonly cardTerminal = inject(CardTerminalMenuService);
  private readonly consultDocs = inject(ConsultDocsService);
  private readonly emissions = inject(SaleEmissionsService);
  private readonly lastSales = inject(LastSaleService);
  private readonly loaders = inject(LoadersService);
  private readonly menuPos = inject(MenuPosService);
  private readonly movements = inject(TillMovementsService);
  private readonly navService = inject(NavService);
  private readonly safts = inject(SaftsPosService);

  /**
   * `Record<ShellAction, …>` makes the compiler demand a handler for each action, so a new name in
   * the union does not build until it is handled here. The handlers are arrow functions and touch
   * the services only when they run. The three tables share no key; if they did, the later spread
   * would win.
   */
  private readonly handlers: Record<ShellAction, () => unknown> = {
    ...each(CONSULTATIONS, (type) => this.consult(type)),
    ...each(TILL_TABS, (tab) => this.navService.gotoPosTab(null, 'tills', tab)),
    ...each(SECTIONS, (section) => this.navService.gotoPosTab(null, section)),
    'other-functions': () => this.navService.gotoActions(),
    'open-last-sale': () => this.openLastSale(),
    'emit-receipt': () => this.emissions.emitReceipt(),
    'emit-credit-note': () => this.emissions.emitCreditNote(),
    'add-till-inbound': () => this.addTillBound(false),
    'add-till-outbound': () => this.addTillBound(true),
    customers: () => this.navService.gotoCustomers(),
    families: () => this.navService.gotoFamilies(),
    products: () => this.navService.gotoProducts(),
    'tpa-actions': () => this.cardTerminal.gotoTpaActions(),
    'alice4cash-actions': () => this.alice.aliceTestConnection({ showStatus: true }),
    safts: () => this.safts.gotoSafts(),
    'download-app': () => this.menuPos.downloadApp(),
    logout: () => this.navService.gotoLogout(),
  };

  /** Whatever fails has told the operator itself. */
  async run(action: ShellAction): Promise<void> {
    // Handlers may return a promise or nothing, and `await` takes both. A rejection is passed on
    // to the caller.
    await this.handlers[action]();
  }

  private async consult(type: ConsultDocsType): Promise<void> {
    await this.consultDocs.consultDocs(type);
  }

  private async openLastSale(): Promise<void> {
    const last = await this.lastSales.getPosLastSale();
    // A remembered sale opens as a sales document, and the return keeps the message below for the
    // case without one.
    if (last) return this.consultDocs.openConsultDocModal(ConsultDocsType.sales, last.document);
    this.loaders.handleLoadingMessageError(
      'Nenhuma Venda a Mostrar!',
      'Não foi encontrada nenhuma venda para mostrar.',
      { rawTitle: true },
    );
  }

  /**
   * `true` books money going out, `false` money coming in.
   */
  private async addTillBound(isOutbound: boolean): Promise<void> {
    const movement = await this.movements.openAddTillBound(isOutbound);
    // The follow-up needs a stored movement: without a result, or with one that has no id, it is
    // skipped.
    if (movement?.id) await this.movements.openTillBoundActions(movement.id, movement);
  }
}

/**
 * Turns a table of values into a table of handlers under the same keys. With `TILL_TABS`, the
 * entry `till-daily` becomes a function that calls `run` with `TillsTab.current_daily`, which
 * opens "tills" on that tab. Nothing is run while the table is built.
 */
function each<Id extends string, Value>(
  table: Readonly<Record<Id, Value>>,
  run: (value: Value) => unknown,
): Record<Id, () => unknown> {
  // `Object.entries` and `Object.fromEntries` widen the keys to `string`; the two casts restore
  // `Id`, which the check for completeness in `handlers` relies on.
  const entries = Object.entries(table) as [Id, Value][];
  return Object.fromEntries(entries.map(([id, value]) => [id, () => run(value)])) as Record<
    Id,
    () => unknown
  >;
}
