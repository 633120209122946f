import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { isLeftOverNight } from '../../sale/new-sale.rules';
import { NextSale } from '../../sale/next-sale';
import { SaleRightsService } from '../../sale/sale-rights.service';
import { SaleService } from '../../sale/sale.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { WorkingCopiesService } from '../../sale/working-copies.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { isOwnTable, saleNumberToOpen, saleToGoOnWith } from './opening.rules';
import { SalePageState } from './sale-page-state';

/** Which sale the page opens by itself. */
@Injectable()
export class SaleToOpen {
  private readonly copies = inject(WorkingCopiesService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly next = inject(NextSale);
  private readonly page = inject(SalePageState);
  private readonly rights = inject(SaleRightsService);
  private readonly saleService = inject(SaleService);
  private readonly settings = inject(Settings);
  private readonly state = inject(OpenSale);
  private readonly storage = inject(SaleStorageService);

  /** Begins one where there is none to go on with. Null when the operator has to choose. */
  async find(): Promise<PosSale | null> {
    const chosen = this.next.take();
    if (chosen) {
      const sale = await this.storage.getPosSaleByNumber(chosen);
      // A document was copied into it, which locks nothing: the waiter's copy would count as taken by somebody else.
      return sale && this.locks.takePosSale(sale);
    }
    if (this.page.layout === 'waiter') return this.interruptedSale();
    const useTables = this.page.useTables();
    const number = saleNumberToOpen(this.settings, {
      useTables,
      startsAtTables: this.settings.terminalPosLayoutModeIsRestaurant && this.settings.posUseOrders,
      loaded: this.page.loaded(),
      forceTableNumber: this.page.forceTableNumber(),
    });
    if (!number) return null;
    const sales = await this.storage.getPosSales();
    const isTaken = sales.some((sale) => isSameId(sale.number, number));
    if (isTaken && useTables) return null;
    const own = useTables ? null : saleToGoOnWith(sales, number, this.settings, this.state.sale());
    // Left empty over night, or by a colleague, it belongs to nobody.
    const isLeft = own && (isLeftOverNight(own, new Date()) || !this.rights.mayEnter(own));
    if (isLeft && (await this.saleService.clearEmptyActiveSale(own))) return this.find();
    if (own?.table) return this.enterTable(own);
    // What another till sells under this number is not for the customer here.
    const free = isTaken ? null : number;
    return own ?? this.begin(free, true);
  }

  /** Rejects with `Cancelled` where the operator has no screen of tables to choose another one; he has read why. */
  async begin(number: number | null, acquire = false): Promise<PosSale | null> {
    const sale = await this.saleService.newPosSale({ number, save: true, skipSeats: true, acquire });
    if (sale || this.page.useTables() || !this.settings.isPosBillingSystemTables) return sale;
    return this.loaders.refuse(
      'Não Há Mesa para Abrir!',
      'Sem ecrã de mesas, este terminal só abre a que tem nas configurações como "Número de Mesa por Defeito", e apenas enquanto ela está livre.',
    );
  }

  /** Without the screen of tables, who enters another one than the terminal's own is asked as there. */
  async enterTable(table: PosSale): Promise<PosSale> {
    if (!isOwnTable(table, this.settings)) await this.rights.checkOwner(table);
    return this.locks.takePosSale(table);
  }

  /** A colleague may have been at his table when this device was switched off: it goes back with all that it holds. */
  private async interruptedSale(): Promise<PosSale | null> {
    const copy = await this.copies.interrupted();
    if (!copy || this.rights.mayEnter(copy)) return copy;
    await this.copies.putBack(copy);
    return null;
  }
}
