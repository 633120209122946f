/*
 * Gathers the settings, the local time and the stored sales, has tablesStatusRecord make a record
 * of them, and puts that in place of the former ones through DevicesService. The record is
 * complete before anything is deleted, so when reading the sales fails, the former state stays.
 */
import { inject, Injectable } from '@angular/core';
import { SyncActionType } from '../core/enums';
import { DatesService } from '../core/formats/dates.service';
import { Settings } from '../core/session/settings';
import { DevicesService } from '../devices/devices.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { tablesStatusRecord } from './tables-status.rules';

/** Writes down on the master station how the tables stand. */
@Injectable({ providedIn: 'root' })
export class TablesStatusService {
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly sales = inject(SaleStorageService);
  private readonly settings = inject(Settings);

  /** Only the newest state is of use. */
  async addSyncTablesStatus(): Promise<void> {
    const { syncKey, locationId, terminalId, appSessionUserId: userId, restZones } = this.settings;
    const moment = this.dates.getLocalDateTimeStr(true);
    const facts = { syncKey, locationId, terminalId, userId, moment };
    const record = tablesStatusRecord(restZones, await this.sales.getPosSales(), facts);
    // Awaited before the add, or the new record could be listed and deleted with the former ones.
    // A failure here is swallowed so that the new state is still written.
    await this.forgetFormer().catch(() => undefined);
    await this.devices.syncAdd([record]);
  }

  private async forgetFormer(): Promise<void> {
    const former = await this.devices.syncList({ type: SyncActionType.tables_status }, { limit: 9999 });
    for (const { guid } of former) await this.devices.syncDelete(guid);
  }
}
