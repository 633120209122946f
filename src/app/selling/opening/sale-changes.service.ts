import { inject, Injectable } from '@angular/core';
import type { PosSale } from '../../core/records/sale.model';
import { hasDigitalTableConsult } from '../../restaurant/table-consults/table-consults.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';
import type { SaleScreen } from '../../sale-view/open-sale/sale-screen';
import { SaleLeavingService } from './sale-leaving.service';

/** Keeps the open sale on the screen as it is stored. */
@Injectable()
export class SaleChangesService implements SaleScreen {
  private readonly leaving = inject(SaleLeavingService);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly state = inject(OpenSale);
  private readonly storage = inject(SaleStorageService);

  /** Reads the sale anew, after somebody else has changed it. One that is gone makes room for the next. */
  async reload(): Promise<void> {
    const held = this.state.sale();
    if (!held) return;
    const isHere = held.is_offline || held.is_active;
    const stored = isHere
      ? await this.storage.newestPosSale(held)
      : await this.storage.getPosSale(held).catch(() => this.storage.newestPosSale(held));
    if (this.state.sale()?.guid !== held.guid) return;
    if (stored && !hasDigitalTableConsult(stored)) this.state.setSale(stored);
    else {
      this.state.clearSale();
      await this.leaving.gotoTables();
    }
  }

  /** Shows what a change stores. When nothing is stored, the copy on the screen may be out of date. */
  async showStored(change: Promise<PosSale>): Promise<void> {
    try {
      this.state.update(await change);
    } catch (error) {
      await this.reload();
      throw error;
    }
  }

  /** Has an action change the open sale, and shows what it has stored. */
  async change(action: (sale: PosSale) => Promise<PosSale>): Promise<void> {
    const sale = this.state.sale();
    if (!sale) return;
    await this.showStored(action(sale));
    // The customer reads the new total below what he bought last.
    if (this.state.sale()?.total_amount !== sale.total_amount) this.peripherals.displayWelcome();
  }

  gotoTables(): Promise<void> {
    return this.leaving.gotoTables();
  }
}
