import { DestroyRef, inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { TablesState } from './tables-state';

const REFRESHED_AFTER = 15_000;

/**
 * Keeps the tables as the other terminals leave them. While somebody works on a table nothing is read: it would take the
 * lock of that table away again.
 */
@Injectable()
export class TablesLoader {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly state = inject(TablesState);
  private readonly storage = inject(SaleStorageService);

  /** The tables have been read. */
  readonly loaded = new Subject<void>();
  /** What an earlier load finds is dropped. */
  private loads = 0;
  private timer?: ReturnType<typeof setTimeout>;
  private isWorking = false;
  private isGone = false;
  /** A table that this terminal has left, or could not quite open, may still be locked to it. */
  private mayHoldSome = true;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      this.stop();
    });
  }

  async load(): Promise<void> {
    if (this.isGone || this.isWorking) return;
    this.stop();
    const load = this.loads;
    const sales = await this.storage.getPosSales().catch(() => null);
    if (load !== this.loads) return;
    this.state.isOutdated.set(!sales);
    // What this terminal still holds looks free to it: nobody has to wait until it is.
    if (sales) this.state.setSales(sales);
    const free = sales && (await this.releaseOwn(sales, () => load === this.loads));
    if (load !== this.loads) return;
    if (free) this.state.setSales(free);
    // Also when nobody has answered: the tables come back by themselves.
    this.loadLater();
    if (free) this.loaded.next();
  }

  loadVisibly(): Promise<void> {
    const word = this.settings.isPosBillingSystemTables ? 'Mesas' : 'Vendas';
    return this.loaders.showWhile(`A Carregar ${word}...<br>Por Favor Aguarde.`, () => this.load(), {
      goesOn: true,
    });
  }

  /**
   * One work at a time: a second touch meanwhile is dropped. When it has ended the tables are read again, and what it
   * has locked is free for the others; but not the sale that it gives, which is used from now on.
   */
  async during(work: () => Promise<PosSale | null | void>): Promise<void> {
    if (this.isWorking) throw new Cancelled();
    this.isWorking = true;
    this.stop();
    let opened: PosSale | null | void = null;
    try {
      opened = await work();
    } finally {
      this.isWorking = false;
      if (opened) void this.releaseOthers(opened);
      else this.reload();
    }
  }

  private reload(): void {
    this.mayHoldSome = true;
    void this.load();
  }

  /** This screen is about to go: the tables that it could not free before are freed all the same. */
  private async releaseOthers({ guid }: PosSale): Promise<void> {
    // Should it stay after all, it goes on a little later.
    this.loadLater(() => this.reload());
    if (!this.mayHoldSome) return;
    const sales = await this.storage.getPosSales().catch(() => []);
    await this.releaseOwn(sales.filter((sale) => sale.guid !== guid));
  }

  private loadLater(load: () => unknown = () => this.load()): void {
    if (this.settings.locationPosUseMultiStation && !this.isGone)
      this.timer = setTimeout(load, REFRESHED_AFTER);
  }

  private async releaseOwn(sales: readonly PosSale[], isWanted = () => true): Promise<readonly PosSale[]> {
    if (!this.mayHoldSome) return sales;
    const released = await this.locks.releaseAllPosSales(sales, isWanted);
    // Another table may have been opened since.
    if (isWanted()) this.mayHoldSome = this.locks.hasPosSalesLocked(released);
    return released;
  }

  private stop(): void {
    this.loads++;
    clearTimeout(this.timer);
  }
}
