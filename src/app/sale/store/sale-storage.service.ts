import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { Preferences } from '../../core/platform/preferences';
import { DocumentNature, SaleAction } from '../../core/enums';
import { failureCode } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { isSameId } from '../../core/utils/values.rules';
import { InTurn } from '../../core/utils/in-turn';
import { deviceMoney } from '../device-money/device-money.rules';
import { SaleSettingsService } from '../sale-settings.service';
import { ClosedOrdersService } from './closed-orders.service';
import { freeSaleNumber } from './free-number.rules';
import { isHeldElsewhere, isLockedBy, lockToStore, savedBy } from './locks.rules';
import { MasterConnectionService } from './master-connection.service';
import { NewestCopies, type Place, placeOf } from './newest-copies';
import { isOfOwnKind } from './own-kind.rules';
import { SaleAlertsService } from './sale-alerts.service';
import { RememberedSales } from './remembered-sales';
import { saleKeys } from './sale-keys';
import { saleWord } from './sale-names.rules';
import { againWhenOvertaken, IN_USE, type SaleStore } from './sale-store';
import { SaleStores } from './sale-stores.service';
import { sentOf } from './sent-sale.rules';
import { partsAmong } from '../tables/partial-sales.rules';
import { readRecord, writeRecord } from './stored-records';
import { UnfinishedWorksService } from './unfinished-works.service';
import { unsoldOf } from './unsold.rules';

const REMOVAL_ATTEMPTS = 3;
/** The screen shows these at once, and the operator goes on meanwhile: each change waits for the one before. */
const CHANGES_OF_LINES: readonly (SaleAction | undefined)[] = [
  SaleAction.add_detail,
  SaleAction.update_detail,
  SaleAction.remove_detail,
];

type SaleOrGuid = PosSale | string;
const guidOf = (sale: SaleOrGuid) => (typeof sale === 'string' ? sale : sale.guid);

interface SalesWanted {
  salesman?: number | null;
  withPartials?: boolean;
  withConsults?: boolean;
  /** Also those that this terminal can't open: tables at one without any, and the other way round. */
  ofAnyKind?: boolean;
}

/**
 * The open sales: on this station, or on the master station when several work together. Reading rejects when the
 * master station does not answer: "nobody knows" must not pass for "none".
 */
@Injectable({ providedIn: 'root' })
export class SaleStorageService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly settings = inject(Settings);
  private readonly closedOrders = inject(ClosedOrdersService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly stores = inject(SaleStores);
  private readonly removals = inject(UnfinishedWorksService).of('removal', async ({ id }) => {
    if (!(await this.removePosSale(id, SaleAction.set_id))) throw IN_USE;
  });

  private readonly inTurn = new InTurn();
  private readonly copies = new NewestCopies();
  private readonly removed = new Set<string>();
  /** Of sales that were closed here: their stored copies don't name them. */
  private readonly documents = new Map<string, Pick<PosSale, 'id' | 'doc_key'>>();
  /** How often each sale could not be stored, so that changes notice a failure while they waited. */
  private readonly failures = new Map<string, number>();

  /** Without partial payments and shown bills, unless they are asked for. */
  async getPosSales({ salesman, withPartials, withConsults, ofAnyKind }: SalesWanted = {}): Promise<
    PosSale[]
  > {
    const [sales, finalized] = await Promise.all([this.store.all(), this.finalized.guids()]);
    return sales.filter((sale) => {
      // A part goes once its table is without it.
      if (sale.is_partial && finalized.includes(sale.guid)) return false;
      if (finalized.includes(sale.guid) && !isHeldElsewhere(sale, this.settings)) {
        // It could not be removed when its document was made.
        void this.removePosSale(sale, SaleAction.set_id);
        return false;
      }
      return (
        (ofAnyKind || isOfOwnKind(sale, this.settings)) &&
        (withPartials || !sale.is_partial) &&
        (withConsults || sale.document_nature !== DocumentNature.table_consult) &&
        (!salesman || isSameId(sale.salesman, salesman))
      );
    });
  }

  /** After the saves that are under way. */
  getPosSale(sale: SaleOrGuid): Promise<PosSale | null> {
    return this.inTurn.run(guidOf(sale), () => this.store.read(guidOf(sale)));
  }

  async getPosSaleByNumber(number: number | null | undefined): Promise<PosSale | null> {
    if (!number) return null;
    return (await this.getPosSales()).find((sale) => isSameId(sale.number, number)) ?? null;
  }

  async getPartialPosSalesByNumber(number: number | null | undefined): Promise<PosSale[]> {
    return number ? partsAmong(await this.getPosSales({ withPartials: true }), number) : [];
  }

  async hasPartialPosSaleByNumber(number: number, partialNumber?: string): Promise<boolean> {
    const partials = await this.getPartialPosSalesByNumber(number);
    return partials.some(({ partial_number }) =>
      partialNumber ? partial_number === partialNumber : Boolean(partial_number),
    );
  }

  /** Null where a table must be chosen first. */
  async getPosSaleNextNumber(): Promise<number | null> {
    const sales = await this.getPosSales();
    return freeSaleNumber(
      sales.map(({ number }) => number),
      { ownNumber: this.settings.terminalPosDefaultSale, onlyOwn: this.settings.isPosBillingSystemTables },
    );
  }

  /** Those that somebody still has to pay. */
  async countActivePosSales(): Promise<number> {
    const sales = await this.getPosSales({ ofAnyKind: true });
    return sales.filter(
      (sale) => !sale.is_internal_consumption && (sale.total_amount > 0 || sale.details.length > 0),
    ).length;
  }

  /**
   * Applies a change to the newest copy of the sale and stores it; changes of one sale wait for each other, so that
   * two quick touches lose nothing. Rejects with `Cancelled` when nothing was stored; the operator has read why. Ask
   * him whatever there is to ask before: a change gives its copy at once. For what costs nothing, such as locks:
   * `SaleService.changePosSale` works out the totals too.
   */
  changeWithoutTotals(
    sale: PosSale,
    change: (newest: PosSale) => PosSale,
    action?: SaleAction,
  ): Promise<PosSale> {
    const failures = this.failures.get(sale.guid);
    return this.inTurn.run(sale.guid, async () => {
      // The save that it waited for has failed: the operator reads that once, not after each of his touches.
      if (this.failures.get(sale.guid) !== failures) throw new Cancelled();
      const newest = this.copies.of(sale);
      const changed = change(newest);
      return changed === newest ? newest : this.write({ ...changed, updated: newest.updated }, action);
    });
  }

  /**
   * Changes a sale that nobody here has in hand: for what a cook does, and for works that are finished late. It is read,
   * changed and stored without a word to the operator; whoever has just read it hands it over, and spares that. Gives it
   * as it is then, or null where it is gone. Rejects while somebody else works on it, who would lose what he does there:
   * `isWorthLater` tells whether to try again.
   */
  changeQuietly(
    sale: SaleOrGuid,
    change: (stored: PosSale) => PosSale,
    action?: SaleAction,
  ): Promise<PosSale | null> {
    const guid = guidOf(sale);
    let justRead = typeof sale === 'string' ? null : sale;
    const attempt = async () => {
      const stored = justRead ?? (await this.store.read(guid));
      justRead = null;
      const changed = stored && change(stored);
      if (!changed || changed === stored) return stored;
      if (await this.isInUse(stored)) throw IN_USE;
      return this.writeStamped({ ...changed, updated: stored.updated }, (sale) =>
        this.store.write(sale, action),
      );
    };
    return this.inTurn.run(guid, () => againWhenOvertaken(attempt));
  }

  /** As it was last stored from here: the copy in hand may lack the touch before. Asks nobody, so it never rejects. */
  newestPosSale(sale: PosSale): Promise<PosSale> {
    return this.inTurn.run(sale.guid, async () => this.copies.of(sale));
  }

  /** Stores a sale as it is given, whatever others did to it from here: for new sales and copies. */
  savePosSale(sale: PosSale, action?: SaleAction): Promise<PosSale> {
    return this.changeWithoutTotals(sale, () => ({ ...sale }), action);
  }

  /**
   * False when the sale may still be there: tell the operator. With a condition it goes only when its stored copy,
   * not the one in hand, meets it, and never while another terminal works on it. Without a document
   * (`SaleAction.set_id`) no sale goes for which a device has taken money, nor one that may have its document: emptied
   * line by line, it would take that along. With one, what was added since it was sent stays as a sale of its own.
   */
  removePosSale(
    sale: SaleOrGuid,
    action?: SaleAction,
    condition?: (stored: PosSale) => boolean,
  ): Promise<boolean> {
    const guid = guidOf(sale);
    return this.inTurn.run(guid, async () => {
      try {
        const stored = await this.store.read(guid);
        if (stored) {
          const hasDocument = action === SaleAction.set_id;
          const isPaid = deviceMoney(stored, this.settings).length || sentOf(stored);
          if (isPaid && !hasDocument) return false;
          if (condition?.(stored) === false || isHeldElsewhere(stored, this.settings)) return false;
          if (!hasDocument || this.mayHaveGrown(stored)) await this.claim(stored);
          if (hasDocument) await this.keepRest(stored);
          await this.closedOrders.keep({ ...stored, ...this.documents.get(guid) });
        }
        await this.store.remove(guid, action);
        this.copies.forget(guid);
        this.removed.add(guid);
        return true;
      } catch {
        return false;
      }
    });
  }

  /** Its document exists: call this before anything else that could fail. The guid is never charged again here. */
  rememberFinalizedPosSale(sale: SaleOrGuid): Promise<void> {
    const guid = guidOf(sale);
    if (typeof sale !== 'string') this.documents.set(guid, { id: sale.id, doc_key: sale.doc_key });
    this.copies.forget(guid);
    this.removed.add(guid);
    return this.finalized.add(guid);
  }

  isFinalizedPosSale(guid: string): Promise<boolean> {
    return this.finalized.has(guid);
  }

  /** What was added since a sale was sent stands in no document: it goes on as a sale of its own. */
  keepUnsold({ guid }: PosSale): Promise<void> {
    return this.inTurn.run(guid, async () => {
      const stored = await this.store.read(guid);
      if (stored) await this.keepRest(stored);
    });
  }

  /** Takes a sale that has become a document out of the store; where that fails the operator reads which one stays. */
  async removeFinalizedPosSale(sale: PosSale): Promise<boolean> {
    for (let attempt = 0; attempt < REMOVAL_ATTEMPTS; attempt++) {
      if (attempt) await delay(1000);
      if (await this.removePosSale(sale, SaleAction.set_id)) return true;
    }
    // On the other terminals it looks like any open sale.
    await this.removals.keep({ id: sale.guid });
    void this.alerts.finalizedSaleStays(sale);
    return false;
  }

  /** Forgets the working copy of a waiter's terminal. */
  async removeActivePosSale(): Promise<void> {
    if (this.settings.locationPosUseMultiStation)
      await Preferences.remove({ key: saleKeys.activeSale(this.settings) });
  }

  async getActivePosSale(): Promise<PosSale | null> {
    const stored = await readRecord<PosSale>(saleKeys.activeSale(this.settings));
    return stored && this.stores.sound(stored);
  }

  /** Somebody else has changed or closed the sale: says who, and leads back to the tables. */
  async errorPosSaleOutOfDate(sale: PosSale): Promise<void> {
    await this.loaders.closeAllOverlays();
    const isRemoved = this.removed.has(sale.guid);
    const stored = isRemoved ? null : await this.store.read(sale.guid).catch(() => sale);
    this.alerts.saleOutOfDate(sale, stored);
  }

  /** Before a sale goes others may still put something into it. Rejects when they have; afterwards they are refused. */
  private async claim(stored: PosSale): Promise<void> {
    const claim = (sale: PosSale) => this.store.write(sale, SaleAction.acquire);
    // Should it stay after all, whoever has it open here goes on with it.
    const held = { ...stored, is_locked: !stored.is_partial, left_by: undefined };
    await this.writeStamped(held, claim).catch((error: unknown) => {
      if (failureCode(error) === 'sale_out_of_date') throw error;
    });
  }

  /** Nothing keeps the other terminals from a sale that this one doesn't hold. */
  private mayHaveGrown(sold: PosSale): boolean {
    return this.settings.locationPosUseMultiStation && !sold.is_partial && !isLockedBy(sold, this.settings);
  }

  private async keepRest(sold: PosSale): Promise<void> {
    const rest = unsoldOf(sold, this.saleSettings.current());
    // It may have been paid since: the old sale could not be removed until now.
    if (!rest || (await this.finalized.has(rest.guid))) return;
    // A till that went dark in the middle of this has done it already.
    if (!(await this.store.read(rest.guid))) await this.writeStamped(rest, (sale) => this.store.write(sale));
  }

  /** Another terminal works on it, or a waiter at this one, whose copy would undo the change. */
  private async isInUse(stored: PosSale): Promise<boolean> {
    if (isHeldElsewhere(stored, this.settings)) return true;
    const { terminalPosUseLayoutOrdersOffline } = this.settings;
    return terminalPosUseLayoutOrdersOffline && (await this.getActivePosSale())?.guid === stored.guid;
  }

  private get store(): SaleStore {
    return this.stores.open;
  }

  /** An open copy that stayed must not be charged again. */
  private get finalized(): RememberedSales {
    return new RememberedSales(saleKeys.finalizedSales(this.settings));
  }

  private async write(changed: PosSale, action?: SaleAction): Promise<PosSale> {
    if (this.removed.has(changed.guid)) {
      void this.errorPosSaleOutOfDate(changed);
      throw new Cancelled();
    }
    const write = (given: PosSale) =>
      this.writeStamped(given, (sale) => this.writeTo(placeOf(sale), sale, action));
    try {
      return await write(changed).catch(async (error: unknown) => {
        if (action !== SaleAction.acquire || failureCode(error) !== 'sale_out_of_date') throw error;
        // Whoever enters a table has changed nothing yet: he takes it as a cook has just left it.
        const stored = await this.store.read(changed.guid);
        if (!stored || isHeldElsewhere(stored, this.settings)) throw error;
        return write({ ...stored, is_locked: changed.is_locked, left_by: changed.left_by });
      });
    } catch (error) {
      this.failures.set(changed.guid, (this.failures.get(changed.guid) ?? 0) + 1);
      if (failureCode(error) === 'sale_out_of_date') void this.errorPosSaleOutOfDate(changed);
      else this.alerts.errorPosSaleSave(error);
      throw new Cancelled();
    }
  }

  /** Every save names who holds the sale, and is known to the copies that this till has in hand. */
  private async writeStamped(changed: PosSale, write: (sale: PosSale) => Promise<PosSale>): Promise<PosSale> {
    const sale = { ...changed, ...lockToStore(changed, this.settings), ...savedBy(this.settings) };
    const stored = await write(sale);
    this.copies.add(sale, stored);
    return stored;
  }

  private async writeTo(place: Place, sale: PosSale, action?: SaleAction): Promise<PosSale> {
    if (place === 'screen') return sale;
    if (place === 'terminal') {
      if (this.settings.locationPosUseMultiStation)
        await writeRecord(saleKeys.activeSale(this.settings), sale);
      return sale;
    }
    if (this.settings.terminalPosUseLayoutOrdersOffline && !(await this.master.checkServerConnection()))
      throw new Error('The master station can not be reached');
    const write = () => this.store.write(sale, action);
    // Only a master station can keep the operator waiting.
    if (!this.settings.locationPosUseMultiStation) return write();
    const saving = `A Gravar ${saleWord(this.settings)}...`;
    return CHANGES_OF_LINES.includes(action)
      ? this.loaders.tellWhenSlow(saving, 'Por Favor Aguarde.', write)
      : this.loaders.showWhenSlow(`${saving}<br>Por Favor Aguarde.`, write);
  }
}
