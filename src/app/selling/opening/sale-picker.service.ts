import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import type { SelectOption } from '../../components/pickers/select-option';
import { html } from '../../core/formats/markup.rules';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleService } from '../../sale/sale.service';
import { isSavedBy } from '../../sale/store/locks.rules';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { nextSaleNumber, salesToChoose } from './sale-picker.rules';
import { SaleLeavingService } from './sale-leaving.service';
import { SaleOpeningService } from './sale-opening.service';
import { SaleToOpen } from './sale-to-open';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePageState } from './sale-page-state';

const NEW_SALE = 'new-sale';

/** Changes between the open sales of a terminal that has no screen of tables. */
@Injectable()
export class SalePickerService {
  private readonly settings = inject(Settings);
  private readonly leaving = inject(SaleLeavingService);
  private readonly opening = inject(SaleOpeningService);
  private readonly saleService = inject(SaleService);
  private readonly selectors = inject(SelectorsService);
  private readonly page = inject(SalePageState);
  private readonly state = inject(OpenSale);
  private readonly storage = inject(SaleStorageService);
  private readonly toOpen = inject(SaleToOpen);

  /**
   * The lite version has a key for each of two sales, and no list. Where another till sells under that number, the key
   * leads past it; pressed once more it offers all of them, since that till may never come back.
   */
  async openNumber(number: number): Promise<void> {
    const isAgain = this.page.forceTableNumber() === number;
    this.page.forceTableNumber.set(number);
    const sale = isAgain ? await this.storage.getPosSaleByNumber(number) : null;
    await (sale && !isSavedBy(sale, this.settings) ? this.selectTable() : this.opening.retryNewSale());
  }

  async selectTable(): Promise<void> {
    const held = this.state.sale();
    await this.clearEmptySales(held);
    const sales = salesToChoose(await this.storage.getPosSales());
    const word = saleWord(this.settings);
    const options: SelectOption<string>[] = [
      ...sales.map((sale) => ({
        id: sale.guid,
        text: `${word} ${sale.number}: ` + html`<b>${sale._total_amount}</b>`,
        icon: 'document-text-outline',
        caption: html`${sale._salesman}`,
      })),
      {
        id: NEW_SALE,
        text: `Nova ${word}`,
        color: 'dark',
        icon: 'add-circle-outline',
        iconColor: 'success',
      },
    ];
    const chosen = await this.selectors.openSelectOptionModal(options, held?.guid, {
      title: `Seleccione uma ${word}`,
      force: true,
    });
    const sale =
      chosen === NEW_SALE
        ? await this.toOpen.begin(
            // No count leads to a table: the next one is the terminal's own, while that is free.
            this.settings.isPosBillingSystemTables
              ? null
              : nextSaleNumber(sales, this.page.forceTableNumber()),
          )
        : // Another till may have sold into it, or closed it, while the list stood there.
          await this.storage.getPosSale(chosen);
    if (sale?.table) return this.changeTable(sale);
    if (sale) return this.opening.gotoSale(sale);
    const closed = sales.find(({ guid }) => guid === chosen);
    if (closed) await this.storage.errorPosSaleOutOfDate(closed);
  }

  private async changeTable(table: PosSale): Promise<void> {
    const entered = await this.toOpen.enterTable(table);
    if (table.guid !== this.state.sale()?.guid)
      await this.leaving.leaveSale().catch(async (refusal: unknown) => {
        // The operator stays where he was: colleagues may have the other table.
        await this.leaving.letGo(entered);
        throw refusal;
      });
    await this.opening.gotoSale(entered);
  }

  /** What this till has left empty would only stand in the way. At another one somebody may just begin to sell. */
  private async clearEmptySales(held: PosSale | null): Promise<void> {
    const others = (await this.storage.getPosSales()).filter(
      (sale) => sale.number !== held?.number && isSavedBy(sale, this.settings),
    );
    await Promise.all(others.map((sale) => this.saleService.clearEmptyActiveSale(sale).catch(() => false)));
  }
}
