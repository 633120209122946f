import { inject, Injectable } from '@angular/core';
import { SaleAction } from '../core/enums';
import { html } from '../core/formats/markup.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { isPending } from './lines/pending-lines.rules';
import { SaleService } from './sale.service';
import { getSaleBillingName, listOf } from './store/sale-names.rules';
import { SaleStorageService } from './store/sale-storage.service';
import { withStored } from './store/working-copy.rules';

/**
 * A waiter's terminal works on a copy of its own, so that he goes on where the master station is out of reach. The
 * station gets the copy back when he orders, has the table pay or leaves it; until then the table is locked to him. Every
 * other till works on the stored sale: there each of these gives what it was given.
 */
@Injectable({ providedIn: 'root' })
export class WorkingCopiesService {
  private readonly loaders = inject(LoadersService);
  private readonly saleService = inject(SaleService);
  private readonly settings = inject(Settings);
  private readonly storage = inject(SaleStorageService);

  async take(sale: PosSale): Promise<PosSale> {
    if (!this.settings.terminalPosUseLayoutOrdersOffline || sale.is_active) return sale;
    return this.saleService.setPosSale({ ...(await this.storage.newestPosSale(sale)), is_active: true });
  }

  /** Null when another terminal has the table now. Rejects while nobody can tell. */
  async current(copy: PosSale): Promise<PosSale | null> {
    const stored = await this.storage.getPosSale(copy);
    const newest = await this.storage.newestPosSale(copy);
    const current = withStored(newest, stored, this.settings);
    return current && current !== newest ? this.saleService.setPosSale(current) : current;
  }

  /** Rejects with `Cancelled` when the master station has not taken it: the copy stays. */
  async putBack(copy: PosSale): Promise<PosSale> {
    if (!copy.is_active) return copy;
    const stored = await this.saleService.changePosSale(
      copy,
      (newest) => ({ ...newest, is_active: false }),
      SaleAction.sync_active_sale,
    );
    await this.storage.removeActivePosSale();
    return stored;
  }

  /** What this terminal was working on when it was switched off or started anew. */
  async interrupted(): Promise<PosSale | null> {
    if (!this.settings.terminalPosUseLayoutOrdersOffline) return null;
    const copy = await this.storage.getActivePosSale();
    if (!copy) return null;
    const current = await this.current(copy);
    if (current) return current;
    await this.storage.removeActivePosSale();
    const lost = copy.details.filter(isPending);
    if (lost.length)
      void this.loaders.showAlert(
        'Artigos Não Pedidos!',
        html`A ${getSaleBillingName(copy, this.settings)} foi entretanto libertada ou fechada por outro posto.
        Estes artigos não chegaram à cozinha:` + listOf(lost),
      );
    return null;
  }
}
