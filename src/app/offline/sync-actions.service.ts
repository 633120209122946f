import { inject, Injectable } from '@angular/core';
import { DatesService } from '../core/formats/dates.service';
import { RendersService } from '../core/formats/renders.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { DevicesService } from '../devices/devices.service';
import type { CancelledLines } from '../sale/kitchen/cancelled-record';
import { LibraryService } from '../sale/library/library.service';
import type { TransferredLines } from '../sale/tables/transfer-record';
import { drawerRecord, type SalesmanAction, salesmanRecords } from './salesman-records.rules';

/** Writes down on the master station what salesmen do with the lines of a table and with the drawer. */
@Injectable({ providedIn: 'root' })
export class SyncActionsService {
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly library = inject(LibraryService);
  private readonly renders = inject(RendersService);
  private readonly settings = inject(Settings);

  addSalesmanCanceledItem({ sale, lines, salesman }: CancelledLines): Promise<unknown> {
    return this.add({
      lines,
      salesman: salesman || (sale.salesman ?? null),
      table: { id: sale.table, number: sale.table_number },
    });
  }

  addSalesmanTransferedItem(moved: TransferredLines): Promise<unknown> {
    const { sale, lines, salesman, originTable, targetTable } = moved;
    return this.add({
      lines,
      salesman: salesman || (sale.salesman ?? null),
      table: this.tableOf(originTable),
      target: this.tableOf(targetTable),
    });
  }

  addSalesmanOpenCashDrawer(sale: PosSale | null): Promise<unknown> {
    const { settings, moment } = this;
    const { syncKey, locationId, salesmen } = settings;
    const salesman = settings.posUseSalesmanAuthentication ? settings.activeSalesmanId : sale?.salesman;
    const opening = {
      salesman: salesman || 0,
      terminalId: settings.terminalId,
      userId: settings.appSessionUserId,
    };
    return this.devices.syncAdd([drawerRecord(opening, { syncKey, locationId, salesmen, moment })]);
  }

  private get moment(): string {
    return this.dates.getLocalDateTimeStr(true);
  }

  private tableOf(id: number | null) {
    return { id, number: id && this.settings.getRestTableById(id)?.table_number };
  }

  private add(action: SalesmanAction): Promise<unknown> {
    const { syncKey, locationId, salesmen } = this.settings;
    const records = salesmanRecords(action, {
      syncKey,
      locationId,
      salesmen,
      findProduct: (code) => this.library.getProductLibrary(code),
      renderQuantity: (value) => this.renders.renderFormatQuantity(value),
      renderAmount: (value) => this.renders.renderFormatCurrency(value, { noSymbol: true }),
      moment: this.moment,
    });
    return this.devices.syncAdd(records);
  }
}
