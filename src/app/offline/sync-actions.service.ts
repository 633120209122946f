import { inject, Injectable } from '@angular/core';
import { DatesService } from '../core/formats/dates.service';
import { RendersService } from '../core/formats/renders.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { DevicesService } from '../devices/devices.service';
import { LibraryService } from '../sale/library/library.service';
import type { LinesTaken } from '../sale/salesman-record.service';
import { drawerRecord, type SalesmanAction, salesmanRecords } from './salesman-records.rules';

/** Writes down on the master station what salesmen do with the lines of a table and with the drawer. */
@Injectable({ providedIn: 'root' })
export class SyncActionsService {
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly library = inject(LibraryService);
  private readonly renders = inject(RendersService);
  private readonly settings = inject(Settings);

  addSalesmanCanceledItem({ sale, lines, salesman }: LinesTaken): Promise<unknown> {
    return this.add({ lines, salesman, table: tableOf(sale) });
  }

  addSalesmanTransferedItem({ sale, target, lines, salesman }: Required<LinesTaken>): Promise<unknown> {
    return this.add({ lines, salesman, table: tableOf(sale), target: tableOf(target) });
  }

  /**
   * Opens the drawer, and writes down who has pressed its key: behind a receipt that still prints it may only open when a
   * colleague has taken over.
   */
  async openDrawerByHand(sale: PosSale | null): Promise<void> {
    const { settings, moment } = this;
    const { syncKey, locationId, salesmen } = settings;
    const salesman = settings.posUseSalesmanAuthentication ? settings.activeSalesmanId : sale?.salesman;
    const opening = {
      salesman: salesman || 0,
      terminalId: settings.terminalId,
      userId: settings.appSessionUserId,
    };
    if (!(await this.devices.openDrawerByHand()) || !settings.posSaveSalesmanActions) return;
    const record = drawerRecord(opening, { syncKey, locationId, salesmen, moment });
    // Nobody waits for it, and the drawer is open in any case.
    await this.devices.syncAdd([record]).catch(() => undefined);
  }

  private get moment(): string {
    return this.dates.getLocalDateTimeStr(true);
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

const tableOf = ({ table, table_number }: PosSale) => ({ id: table, number: table_number });
