import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { dropCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { hasDigitalTableConsult } from '../../restaurant/table-consults/table-consults.rules';
import { usualPriceLine, withUsualPrices } from '../../sale/new-sale.rules';
import { SaleService } from '../../sale/sale.service';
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
  private readonly saleService = inject(SaleService);
  private readonly settings = inject(Settings);
  private readonly state = inject(OpenSale);
  private readonly storage = inject(SaleStorageService);

  readonly sale = this.state.sale;

  constructor() {
    const usual = computed(() => usualPriceLine(this.settings));
    let former = usual();
    effect(() => {
      const [before, now] = [former, usual()];
      // Nobody has any when the session ends: the sale would be stored, and the next one opened, for no company.
      if (now === null || now === before) return;
      former = now;
      untracked(() => void this.followUsualPrices(before, now).catch(dropCancelled));
    });
  }

  /** The back office may change them while an empty sale waits over night for its first customer. */
  private async followUsualPrices(before: number | null, price_line: number): Promise<void> {
    const sale = this.state.sale();
    const follow = (one: PosSale) => withUsualPrices(one, before, price_line);
    if (!sale || this.settings.getRestZone(sale.table_zone)?.price_line || follow(sale) === sale) return;
    await this.change((sale) => this.saleService.changePosSale(sale, follow, SaleAction.set_price_line));
  }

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
