import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import type { TableType } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RestTable, RestZone, ZonePrinterRow } from '../../core/records/restaurant.model';

/**
 * The dialogs in which zones, tables and the printers of a zone are set up. Each rejects with `Cancelled` when it is left
 * or fails, which the operator has read.
 */
@Injectable({ providedIn: 'root' })
export class RestTablesService {
  private readonly loaders = inject(LoadersService);

  showUpdateTableModal(_table: number): Promise<RestTable> {
    return this.notYet();
  }
  confirmDeleteTable(_table: number): Promise<true> {
    return this.notYet();
  }

  showAddZoneModal(): Promise<RestZone> {
    return this.notYet();
  }
  showUpdateZoneModal(_zone: number): Promise<RestZone> {
    return this.notYet();
  }
  confirmDeleteZone(_zone: number): Promise<true> {
    return this.notYet();
  }
  confirmClearZone(_zone: number): Promise<true> {
    return this.notYet();
  }
  confirmRearrangeZone(_zone: number): Promise<true> {
    return this.notYet();
  }
  openTablesAutoFillModal(_zone: RestZone): Promise<true> {
    return this.notYet();
  }
  selectTableType(): Promise<TableType> {
    return this.notYet();
  }
  /** A texture, or a blank for none. */
  selectZoneBackground(): Promise<string> {
    return this.notYet();
  }

  selectZonePrinter(_zone: number): Promise<number> {
    return this.notYet();
  }
  showAddZonePrinterModal(_zone?: number): Promise<ZonePrinterRow> {
    return this.notYet();
  }
  showUpdateZonePrinterModal(_printer: number): Promise<ZonePrinterRow> {
    return this.notYet();
  }

  openInternalConsumptions(): Promise<void> {
    return this.notYet();
  }

  private async notYet(): Promise<never> {
    await this.loaders.showNotYet();
    throw new Cancelled();
  }
}
