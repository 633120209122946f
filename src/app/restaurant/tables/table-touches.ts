import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { TablesAction } from '../../core/enums/tables';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RestTable } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { DevicesService } from '../../devices/devices.service';
import { SaleCancellationService } from '../../sale/actions/sale-cancellation.service';
import { isOrderedWhenPaid } from '../../sale/lines/pending-lines.rules';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleRightsService } from '../../sale/sale-rights.service';
import { SaleService } from '../../sale/sale.service';
import { isHeld } from '../../sale/store/locks.rules';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { SaleTransferService } from '../../sale/tables/sale-transfer.service';
import { SaleTableConsultsService } from '../table-consults/sale-table-consults.service';
import { hasDigitalTableConsult } from '../table-consults/table-consults.rules';
import { consumptionRefusal } from './consumption.rules';
import { PartPayments } from './part-payments';
import { AT_WORK, REGISTER, type TableMode } from './table-mode';
import { NEW_TAKE_AWAY } from './table-cells.rules';
import { isTable } from './tables-view.rules';
import { TablesState } from './tables-state';

/** What a touch lands on: a table or, where none are billed, the place of a number. */
interface Place {
  number: number;
  table: RestTable | null;
}

/** What a touch on a table does, as the mode of the screen says. Whatever stops it, the operator has read why. */
@Injectable()
export class TableTouches {
  private readonly cancellation = inject(SaleCancellationService);
  private readonly consults = inject(SaleTableConsultsService);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly master = inject(MasterConnectionService);
  private readonly orders = inject(SaleOrdersService);
  private readonly partPayments = inject(PartPayments);
  private readonly parts = inject(SaleRestService);
  private readonly permissions = inject(PermissionsService);
  private readonly rights = inject(SaleRightsService);
  private readonly saleService = inject(SaleService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);
  private readonly state = inject(TablesState);
  private readonly storage = inject(SaleStorageService);
  private readonly transfers = inject(SaleTransferService);

  /** Gives the sale that it has opened to sell into, stored and locked to this terminal. */
  touch(id: string | number): Promise<PosSale | null> {
    const mode = this.state.mode();
    return this.state.showWork({ id, text: AT_WORK[mode.is] }, async () => {
      if (id === NEW_TAKE_AWAY) return this.touchNew(mode);
      const place = this.placeOf(id);
      return place && this.act(place, mode);
    });
  }

  /** For a table that has opened only after the operator had gone. */
  async leave(sale: PosSale): Promise<null> {
    if (!(await this.saleService.clearEmptyActiveSale(sale))) await this.locks.releasePosSale(sale);
    return null;
  }

  /** "Novo" stands for the first table of the zone that nobody uses. */
  private async touchNew(mode: TableMode): Promise<PosSale | null> {
    if (mode.is === TablesAction.table_register) return this.openTakeAway();
    if (mode.is !== TablesAction.table_transfer) return this.act({ number: 0, table: null }, mode);
    // Taken at once: while the lines are being chosen, a colleague would serve his customer there.
    const opened = await this.openTakeAway();
    try {
      return await this.act(this.placeOf(opened.table!)!, mode);
    } finally {
      await this.saleService.clearEmptyActiveSale(opened);
    }
  }

  /** The first of the two touches of a transfer asks nobody: the sale is read again with the second. */
  choosesOrigin(id: string | number): boolean {
    const mode = this.state.mode();
    if (mode.is !== TablesAction.table_transfer || mode.from) return false;
    const from = this.state.sales()?.find((sale) => isSameId(sale.number, this.placeOf(id)?.number));
    if (from) this.state.mode.set({ ...mode, from });
    return true;
  }

  /** Chosen while the whole table was about to be paid. */
  async split(number: number): Promise<void> {
    const table = this.tableWithNumber(number);
    if (!table) return;
    const mode = { is: TablesAction.table_split } as const;
    await this.state.showWork({ id: table.id, text: AT_WORK[mode.is] }, () =>
      this.act({ number, table }, mode),
    );
  }

  private placeOf(id: string | number): Place | null {
    if (!this.settings.isPosBillingSystemTables) return { number: Number(id), table: null };
    const deleted = () => this.state.zone()?.tables?.find((table) => isSameId(table.id, id));
    const table = this.settings.getRestTableById(id) ?? deleted();
    return table && isTable(table) && table.table_number ? { number: table.table_number, table } : null;
  }

  private async act(place: Place, mode: TableMode): Promise<PosSale | null> {
    const { number, table } = place;
    await this.checkConsumption(table);
    const [isThere, found] = await Promise.all([
      this.master.checkServerConnection(),
      this.openSaleAt(number).catch(() => undefined),
    ]);
    // It may have gone since it was last heard of, or come back only now.
    if (!isThere || (found === undefined && !(await this.master.checkServerConnection()))) return null;
    const sale = found === undefined ? await this.openSaleAt(number) : found;
    if (mode.is === TablesAction.table_unlock) return this.unlock(place, sale);
    const enters = mode.is === TablesAction.table_register;
    if (sale && (await this.isAskingForBill(sale, enters))) return null;
    if (enters) return this.enter(place, sale);
    if (sale && !this.locks.canAcquirePosSale(sale)) {
      await this.locks.errorPosSaleAlreadyLocked(sale);
      return null;
    }
    switch (mode.is) {
      case TablesAction.emit_table_consult:
        await this.emitConsult(
          await this.hold(sale, `emitir uma consulta de ${this.word} numa`),
          Boolean(mode.digital),
        );
        break;
      case TablesAction.table_delete:
        await this.cancellation.confirmCancelTable(await this.hold(sale, 'cancelar uma'));
        break;
      case TablesAction.table_transfer:
        return mode.from ? this.transfer(place, mode.from) : null;
      case TablesAction.table_split:
        if (!sale || !(await this.pay(sale))) return null;
    }
    this.state.register();
    return null;
  }

  /** Another terminal may have changed it since the tables were read. */
  private async openSaleAt(number: number): Promise<PosSale | null> {
    const known = this.state.sales()?.find((sale) => isSameId(sale.number, number));
    // One sale comes sooner than all of them.
    return (known && (await this.storage.getPosSale(known))) || this.storage.getPosSaleByNumber(number);
  }

  private async checkConsumption(table: RestTable | null): Promise<void> {
    if (!table || !this.state.isConsumption()) return;
    const refusal = consumptionRefusal(table, this.settings, this.permissions);
    if (refusal)
      return this.loaders.refuse(
        'Erro ao Gerar Consumo Interno',
        `${refusal}<br>Para mais informação, por favor contacte a sua gerência.`,
      );
  }

  /** Whoever wants to enter reads so in any case: the sale's own screen would only lead him back. */
  private async isAskingForBill(sale: PosSale, enters = false): Promise<boolean> {
    const { locationPosUseMultiStation, terminalPosLayoutModeIsRestaurant } = this.settings;
    const isRefused = enters || (locationPosUseMultiStation && terminalPosLayoutModeIsRestaurant);
    if (!isRefused || !hasDigitalTableConsult(sale)) return false;
    await this.consults.errorHasPendingDigitalConsult(sale);
    return true;
  }

  // Selling

  private async enter({ number, table }: Place, sale: PosSale | null): Promise<PosSale | null> {
    if (sale) {
      await this.rights.checkOwner(sale);
      return this.locks.takePosSale(sale);
    }
    const opened = await this.saleService.newPosSale({ number, table, save: true, acquire: true });
    if (!opened)
      await this.loaders.showAlert(
        `Erro na Abertura de ${this.word}!`,
        `Não foi possível efectuar abertura de ${this.word}. Por favor tente novamente.`,
        { confirmText: 'Ok, Tentar Novamente!' },
      );
    return opened;
  }

  /** The first table of the zone that nobody uses, and never one that another terminal has just taken. */
  private async openTakeAway(): Promise<PosSale> {
    if (!(await this.master.checkServerConnection())) throw new Cancelled();
    const tables = (this.state.zone()?.tables ?? [])
      .filter(isTable)
      .toSorted((a, b) => a.table_number - b.table_number);
    const used = new Set((await this.storage.getPosSales()).map((sale) => Number(sale.number)));
    for (const table of tables.filter(({ table_number }) => !used.has(Number(table_number)))) {
      const opened = await this.saleService.newPosSale({ table, save: true, acquire: true, onlyNew: true });
      if (opened) return opened;
    }
    return this.loaders.refuse(
      'Nenhuma Mesa Disponível para Take-Away',
      'Todas as Mesas para Take-Away/Delivery estão a ser usadas.',
    );
  }

  // Whatever else is done with a table

  /** No other terminal touches it meanwhile; the next look at the tables lets go of it. */
  private async hold(sale: PosSale | null, action: string): Promise<PosSale> {
    return sale ? this.locks.acquirePosSale(sale) : this.refuseClosed(action);
  }

  private refuseClosed(action: string): Promise<never> {
    return this.loaders.refuse(
      `${this.word} Fechada!`,
      `Não é possível ${action} ${this.word} que se encontra fechada.`,
    );
  }

  private async emitConsult(sale: PosSale, digital: boolean): Promise<void> {
    // These are ordered when they are paid. Elsewhere the operator may clear what was not ordered yet.
    const ordered = isOrderedWhenPaid(sale) ? sale : await this.orders.handleHasPendingSaleOrders(sale);
    if (ordered) await this.consults.confirmEmitTableConsult(ordered, { skipConfirm: true, digital });
  }

  private async transfer({ number }: Place, from: PosSale): Promise<null> {
    this.state.register();
    if (isSameId(from.number, number))
      return this.loaders.refuse(
        'Transferência de Mesa Cancelada!',
        'Não pode transferir itens para a própria mesa.',
      );
    // What was paid would be charged at the other table.
    await this.parts.refuseToChargeAgain(from);
    // Somebody may have worked on it since it was chosen.
    const origin = await this.openSaleAt(from.number);
    if (origin && (await this.isAskingForBill(origin))) return null;
    if (origin && !this.locks.canAcquirePosSale(origin)) await this.locks.errorPosSaleAlreadyLocked(origin);
    else await this.transfers.transferSale(await this.hold(origin, 'transferir uma'), number);
    return null;
  }

  private async pay(sale: PosSale): Promise<boolean> {
    await this.rights.checkMayCloseAccounts(sale);
    await this.rights.checkOwner(sale);
    // Before its parts are settled: a colleague would serve the table while what was paid leaves it.
    const held = await this.hold(sale, 'dividir uma');
    await this.parts.refuseToChargeAgain(held);
    if (await this.partPayments.hasToSettleParts(held)) return false;
    const way = await this.selectors.openSelectOptionModal(
      [
        { value: 'part', text: 'Conta Parcial', icon: 'git-branch-outline', size: 6 },
        { value: 'people', text: 'Dividir por Nº de Pessoas', icon: 'calculator-outline', size: 6 },
      ],
      null,
      { title: html`Dividir ${this.word}` },
    );
    // A till that went dark has left them there: they would be paid, and never cooked.
    const ordered = await this.orders.sendBeforeLeaving(held);
    const part = await (way === 'part' ? this.parts.partialSale(ordered) : this.parts.splitSale(ordered));
    this.state.register();
    await this.partPayments.payFrom(part);
    return true;
  }

  private async unlock(place: Place, sale: PosSale | null): Promise<PosSale | null> {
    this.state.mode.set(REGISTER);
    if (!sale) return this.refuseClosed('desbloquear uma');
    if (hasDigitalTableConsult(sale)) {
      const isWanted = await this.loaders.confirmActionAlert(
        'A Mesa está a Pedir Conta!',
        'Para entrar na mesa, terá que desbloquear a acção de "Pedir Conta" e toda a informação da mesma será apagada.<br><br>Pretende Cancelar Pedido de Conta?',
        { color: 'danger', confirmText: 'Desbloquear Mesa' },
      );
      if (isWanted) await this.consults.resetDigitalTableConsult(sale);
      return null;
    }
    if (!isHeld(sale))
      return this.loaders.refuse(
        `${this.word} não está Bloqueada!`,
        'Apenas poderá desbloquear mesas que estejam bloqueadas.',
      );
    if (!(await this.devices.isPosMaster()))
      return this.loaders.refuse(
        'Erro ao Desbloquear Mesa',
        'Apenas o Posto Principal poderá forçar o desbloqueio e entrar na mesa.',
      );
    const freed = await this.locks.forceReleasePosSale(sale);
    return isHeld(freed) ? null : this.enter(place, freed);
  }

  private tableWithNumber(number: number): RestTable | undefined {
    return this.settings.restZones
      .flatMap((zone) => zone.tables ?? [])
      .find((table) => isTable(table) && isSameId(table.table_number, number));
  }

  private get word(): string {
    return saleWord(this.settings);
  }
}
