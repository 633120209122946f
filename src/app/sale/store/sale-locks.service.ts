import { inject, Injectable } from '@angular/core';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { isHeld, isHeldElsewhere, isLockedBy } from './locks.rules';
import { SaleAlertsService } from './sale-alerts.service';
import { saleWord } from './sale-names.rules';
import { SaleStorageService } from './sale-storage.service';

/**
 * Keeps two terminals from working on one sale. The lock stands in the stored sale, so it survives a restart. A
 * single station has no locks: every sale is free.
 *
 * What a till held when it went dark stays locked until that till shows its tables again (`TablesLoader`), or somebody
 * presses "Desbloquear Mesa" at the master station: no lock runs out by itself. A table that can't be opened may also be
 * somebody else's (`SaleRightsService`), or ask for its bill on a waiter's device (`hasDigitalTableConsult`).
 */
@Injectable({ providedIn: 'root' })
export class SaleLocksService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly storage = inject(SaleStorageService);

  canAcquirePosSale(sale: PosSale): boolean {
    return !isHeldElsewhere(sale, this.settings);
  }

  /** Rejects with `Cancelled` when another terminal was quicker, which the operator has read. */
  async acquirePosSale(sale: PosSale): Promise<PosSale> {
    if (!this.hasLocks) return sale;
    return this.storage.changeWithoutTotals(
      sale,
      (newest) => ({ ...newest, is_locked: true, left_by: undefined }),
      SaleAction.acquire,
    );
  }

  /** For who is about to work on it. Rejects with `Cancelled` when another terminal does, which he has read. */
  async takePosSale(sale: PosSale): Promise<PosSale> {
    if (this.canAcquirePosSale(sale)) return this.acquirePosSale(sale);
    await this.errorPosSaleAlreadyLocked(sale);
    throw new Cancelled();
  }

  async validatePosSaleIsLocked(sale: PosSale | null): Promise<boolean> {
    if (!this.hasLocks || (sale && this.isOurs(sale))) return true;
    await this.alerts.saleNotLocked();
    return false;
  }

  async errorPosSaleAlreadyLocked(sale: PosSale | null): Promise<void> {
    if (this.hasLocks) await this.alerts.saleAlreadyLocked(sale);
  }

  hasPosSalesLocked(sales: readonly PosSale[]): boolean {
    return this.hasLocks && sales.some((sale) => this.isOurs(sale));
  }

  /** Asks the store, not the copy in hand. */
  async canReleasePosSale(sale: PosSale): Promise<boolean> {
    if (!this.hasLocks) return false;
    const stored = await this.storage.getPosSale(sale);
    return stored !== null && this.isOurs(stored);
  }

  /** False when another terminal has taken the sale meanwhile: the operator has read so, drop the copy in hand. */
  async handleCanReleasePosSale(sale: PosSale): Promise<boolean> {
    if (!this.hasLocks || !sale.guid || !isHeld(sale)) return true;
    const isOurs = await this.loaders.showWhile(
      `A Verificar ${saleWord(this.settings)}...<br>Por Favor Aguarde.`,
      () => this.canReleasePosSale(sale),
      { noDismiss: true },
    );
    if (isOurs) return true;
    await this.storage.errorPosSaleOutOfDate(sale);
    return false;
  }

  async releasePosSale(sale: PosSale): Promise<PosSale> {
    if (!this.hasLocks) return sale;
    return this.storage.changeWithoutTotals(
      sale,
      (newest) => ({ ...newest, is_locked: false }),
      SaleAction.release,
    );
  }

  /**
   * Frees what this terminal holds, for as long as that is wanted, and gives the whole list. One that can't be freed stays
   * as it is.
   */
  async releaseAllPosSales(sales: readonly PosSale[], isWanted = () => true): Promise<readonly PosSale[]> {
    const released: PosSale[] = [];
    for (const sale of sales) {
      if (!isWanted()) return sales;
      const isHeld = this.hasLocks && this.isOurs(sale);
      released.push((isHeld && (await this.releasePosSale(sale).catch(dropCancelled))) || sale);
    }
    return released;
  }

  /** For the master station, when the terminal that holds the sale is out of reach. */
  async forceReleasePosSale(sale: PosSale): Promise<PosSale> {
    if (!this.hasLocks || !isHeld(sale)) return sale;
    const wanted = await this.loaders.confirmActionAlert(
      'Pretende Desbloquear Mesa?',
      'A mesa está a ser usada por outro terminal.<br>Caso pretenda, como Posto Principal, poderá forçar o desbloqueio e entrar na mesa.<br><br><span class="text-danger full-width text-center">*** ATENÇÃO ***<br>Ao Desbloquear a Mesa irá invalidar quaisquer lançamentos efectuados pelo terminal que está a usá-la.</span>',
      { color: 'danger', confirmText: 'Forçar Desbloqueio da Mesa!' },
    );
    return wanted ? this.releasePosSale(sale) : sale;
  }

  private get hasLocks(): boolean {
    return this.settings.locationPosUseMultiStation;
  }

  private isOurs(sale: PosSale): boolean {
    return isLockedBy(sale, this.settings);
  }
}
