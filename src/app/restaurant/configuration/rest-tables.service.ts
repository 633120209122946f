import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { ListsService } from '../../components/lists/lists.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { TableType } from '../../core/enums/tables';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { BACKGROUND_ROWS, FURNITURE_ROWS } from './floor-pictures.rules';
import { numbersToFill, tableSections, ZONE_TABS, zoneChanges, zoneSections } from './zone-forms.rules';
import { html } from '../../core/formats/markup.rules';
import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import { InternalConsumptionsService } from './internal-consumptions.service';
import { listedUnder, type RecordForm, RecordDialogsService } from './record-dialogs.service';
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
  private readonly forms = inject(FormsService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly consumptions = inject(InternalConsumptionsService);
  private readonly dialogs = inject(RecordDialogsService);
  private readonly settings = inject(Settings);

  showUpdateTableModal(table: number): Promise<RestTable> {
    return this.dialogs.edit({
      title: 'Editar Mesa',
      preparing: 'Preparar Ficha da Mesa',
      saving: 'Actualizar Item',
      pk: table,
      sections: tableSections,
      get: () => this.apiRoutes.getUpdateTable(table),
      post: (values) => this.apiRoutes.updateTable(table, values),
    });
  }

  confirmDeleteTable(table: number): Promise<true> {
    return this.dialogs.confirm(
      'Confirma Remover?',
      'Ao confirmar, o item será removido de forma permanente.',
      'Apagar Item',
      () => this.apiRoutes.deleteTable(table),
    );
  }

  showAddZoneModal(): Promise<RestZone> {
    return this.editZone({
      title: 'Nova Zona',
      preparing: 'Preparar Zona',
      saving: 'Criar Nova Zona',
      get: () => this.apiRoutes.getAddZone(),
      post: (values) => this.apiRoutes.addZone(values),
    });
  }

  showUpdateZoneModal(zone: number): Promise<RestZone> {
    return this.editZone({
      title: 'Editar Zona',
      preparing: 'Preparar Ficha da Zona',
      saving: 'Actualizar Zona',
      pk: zone,
      get: () => this.apiRoutes.getUpdateZone(zone),
      post: (values) => this.apiRoutes.updateZone(zone, values),
    });
  }

  async confirmDeleteZone(zone: number): Promise<true> {
    if (this.settings.getRestZone(zone)?.tables?.length) {
      await this.loaders.confirmActionAlert(
        'Atenção! Ainda existem mesas nesta zona',
        'Para remover a zona, deve eliminar primeiro todas as mesas.',
      );
      throw new Cancelled();
    }
    return this.dialogs.confirm(
      'Confirma Remover?',
      'Ao confirmar, a zona será removida de forma permanente.',
      'Apagar Zona',
      () => this.apiRoutes.deleteZone(zone),
    );
  }

  confirmClearZone(zone: number): Promise<true> {
    return this.dialogs.confirm(
      'Confirma Remover os Items da Zona?',
      'Ao confirmar, todos os items contidos na zona, incluindo as mesas, serão removidos de forma permanente.',
      'Apagar Items da Zona',
      () => this.apiRoutes.clearZone(zone),
    );
  }

  confirmRearrangeZone(zone: number): Promise<true> {
    return this.dialogs.confirm(
      'Confirma Reordenar as Mesas da Zona?',
      'Ao confirmar, todas as mesas da zona serão dispostas em grelha ordenadas de forma crescente pelo número da mesa.',
      'Reordenar Mesas da Zona',
      () => this.apiRoutes.rearrangeZone(zone),
    );
  }

  async openTablesAutoFillModal(zone: RestZone): Promise<true> {
    await this.forms.open({
      title: 'Criação Automática de Mesas',
      fields: numbersToFill(zone),
      formButtonText: 'Criar Mesas',
      extraButton: {
        helpTexts: [
          'Durante a criação, serão ignoradas todas as Mesas com números que já existam, fora do intervalo de números definido na Zona actual ou que pertençam a intervalos de números definidos noutras Zonas.',
          this.settings.posEnableZonesLayout
            ? ''
            : 'Poderá criar tantas Mesas quanto as que forem possíveis de visualizar no ecrã da Zona, as restantes serão ignoradas.',
        ],
      },
      confirm: (values) =>
        this.dialogs.change('Criar Mesas da Zona', () =>
          this.apiRoutes.autoFillZone(zone.id, {
            table_type: TableType.RECTANGULAR_4,
            ...values,
            rearrange: true,
          }),
        ),
    });
    return true;
  }

  async selectTableType(): Promise<TableType> {
    const { item } = await this.lists.pick({ title: 'Seleccione um Tipo de Item', items: FURNITURE_ROWS });
    return item as TableType;
  }

  /** A texture, or a blank for none. */
  async selectZoneBackground(): Promise<string> {
    return String((await this.lists.pick({ title: 'Seleccione uma Textura', items: BACKGROUND_ROWS })).item);
  }

  selectZonePrinter(zone: number): Promise<number> {
    const { description = '' } = this.settings.getRestZone(zone) ?? {};
    return this.dialogs.choose({
      title: html`Zona ${description}: Impressoras de Pedidos`,
      reading: 'Impressoras de Pedidos',
      read: () => this.apiRoutes.getZonePrinters(zone),
      items: listedUnder(
        { title: 'Secção de Pedido', subTitle: 'Impressora' },
        'Não foram encontradas impressoras de pedidos.',
        zonePrinterRow,
      ),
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

  private editZone(form: Omit<RecordForm<RestZone>, 'sections'>): Promise<RestZone> {
    const isNew = !form.pk;
    const { useInternalConsumption: usesInternalConsumption, posUseOrders: sendsOrders } = this.settings;
    return this.dialogs.edit({
      ...form,
      tabs: ZONE_TABS,
      sections: (instance) => zoneSections(instance, { isNew, usesInternalConsumption, sendsOrders }),
      watched: zoneChanges(isNew),
    });
  }
}
