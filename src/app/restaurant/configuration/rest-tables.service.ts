import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import type { TableType } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import { Settings } from '../../core/session/settings';
import { InternalConsumptionsService } from './internal-consumptions.service';
import { RecordDialogsService } from './record-dialogs.service';
import { zonePrinterRow, zonePrinterSections } from './zone-printers-form.rules';

const PREPARING_PRINTER = 'Preparar Dados das Impressoras de Pedidos';
const ON_USE_KDS = { use_kds: { url: 'rest-zone-printer-onusekds-changed' } };

/**
 * The dialogs in which zones, tables and the printers of a zone are set up. Each rejects with `Cancelled` when it is left
 * or fails, which the operator has read.
 */
@Injectable({ providedIn: 'root' })
export class RestTablesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly consumptions = inject(InternalConsumptionsService);
  private readonly dialogs = inject(RecordDialogsService);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);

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

  selectZonePrinter(zone: number): Promise<number> {
    const { description = '' } = this.settings.getRestZone(zone) ?? {};
    return this.dialogs.choose({
      title: html`Zona ${description}: Impressoras de Pedidos`,
      header: { title: 'Secção de Pedido', subTitle: 'Impressora' },
      empty: 'Não foram encontradas impressoras de pedidos.',
      reading: 'Impressoras de Pedidos',
      read: () => this.apiRoutes.getZonePrinters(zone),
      row: zonePrinterRow,
      remove: (id) => this.confirmDeleteZonePrinter(id),
    });
  }
  showAddZonePrinterModal(zone?: number): Promise<unknown> {
    const title = 'Atribuir Nova Impressora de Pedidos à Zona';
    return this.dialogs.edit({
      title,
      preparing: PREPARING_PRINTER,
      saving: title,
      sections: zonePrinterSections,
      watched: { ...ON_USE_KDS, pos_zone: { url: 'rest-zone-printer-onposzone-changed' } },
      get: () => this.apiRoutes.getAddZonePrinter(zone ? { pos_zone: zone } : {}),
      post: (values) => this.apiRoutes.addZonePrinter(values),
    });
  }
  showUpdateZonePrinterModal(printer: number): Promise<unknown> {
    return this.dialogs.edit({
      pk: printer,
      title: 'Editar Impressora de Pedidos da Zona',
      preparing: PREPARING_PRINTER,
      saving: 'Actualizar Impressora de Pedidos da Zona',
      sections: zonePrinterSections,
      watched: ON_USE_KDS,
      get: () => this.apiRoutes.getUpdateZonePrinter(printer),
      post: (values) => this.apiRoutes.updateZonePrinter(printer, values),
    });
  }
  confirmDeleteZonePrinter(printer: number): Promise<true> {
    return this.dialogs.confirmRemoval({
      what: 'a Impressora de Pedidos',
      removing: 'Apagar Impressora de Pedidos',
      remove: () => this.apiRoutes.deleteZonePrinter(printer),
    });
  }

  openInternalConsumptions(): Promise<void> {
    return this.consumptions.open();
  }

  private async notYet(): Promise<never> {
    await this.loaders.showNotYet();
    throw new Cancelled();
  }
}
