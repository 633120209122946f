/*
 * Runs the dialogs for zones, their tables and their order printers. Tables and zones are each
 * described once, as a `RecordKind` built with the service; printers are described anew for each
 * call, because their list depends on the zone. `RecordsService` carries out the choosing, forms
 * and changes, while this service adds what is particular to zones: refusing to delete one that
 * still has tables, clearing, rearranging and filling it. Current settings decide which zone
 * fields appear and whether a zone counts as having tables.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { ListsService } from '../../components/lists/lists.service';
import { keptBy, listedUnder, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { TableType } from '../../core/enums/tables';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { BACKGROUND_ROWS, FURNITURE_ROWS } from './floor-pictures.rules';
import { numbersToFill, tableSections, ZONE_TABS, zoneChanges, zoneSections } from './zone-forms.rules';
import { html } from '../../core/formats/markup.rules';
import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import { InternalConsumptionsService } from './internal-consumptions.service';
import { zonePrinterRow, zonePrinterSections } from './zone-printers-form.rules';

/**
 * Kept outside `printerOf` because this endpoint applies to new and existing printers alike.
 */
const ON_USE_KDS = { use_kds: { url: 'rest-zone-printer-onusekds-changed' } };

/** The dialogs in which zones, tables and the printers of a zone are set up. */
@Injectable({ providedIn: 'root' })
export class RestTablesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly consumptions = inject(InternalConsumptionsService);
  private readonly forms = inject(FormsService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly settings = inject(Settings);

  /**
   * Must stand above `table` and `zone`: both pass `this.mayKeep` itself to `keptBy` while the
   * service is being built, and it would still be undefined if it were declared below them. The
   * permission is looked up on each call.
   */
  private readonly mayKeep = () => this.permissions.hasPermissionPosAllowZonesConfig();

  /**
   * Has neither a list nor a `create`, so this kind serves only to edit and remove tables that
   * exist.
   */
  private readonly table: RecordKind<RestTable> = {
    rights: keptBy(this.mayKeep, 'Mesas', 'Novas Mesas'),
    sections: tableSections,
    edit: {
      title: 'Editar Mesa',
      preparing: 'Preparar Ficha da Mesa',
      saving: 'Actualizar Item',
      get: this.apiRoutes.getUpdateTable,
      post: this.apiRoutes.updateTable,
    },
    remove: {
      ask: { title: 'Confirma Remover?', text: 'Ao confirmar, o item será removido de forma permanente.' },
      action: 'Apagar Item',
      send: this.apiRoutes.deleteTable,
    },
    tells: () => ['zones'],
  };

  /**
   * Without a list of its own; a zone is reached by an id that the caller already has.
   */
  private readonly zone: RecordKind<RestZone> = {
    rights: keptBy(this.mayKeep, 'Zonas', 'Novas Zonas'),
    tabs: ZONE_TABS,
    // The settings are read inside the function, so a change in them shows the next time the
    // sections are built, not only after a restart.
    sections: (instance, isNew) => {
      const { useInternalConsumption: usesInternalConsumption, posUseOrders: sendsOrders } = this.settings;
      return zoneSections(instance, { isNew, usesInternalConsumption, sendsOrders });
    },
    watched: zoneChanges,
    create: {
      title: 'Nova Zona',
      preparing: 'Preparar Zona',
      saving: 'Criar Nova Zona',
      get: this.apiRoutes.getAddZone,
      post: this.apiRoutes.addZone,
    },
    edit: {
      title: 'Editar Zona',
      preparing: 'Preparar Ficha da Zona',
      saving: 'Actualizar Zona',
      get: this.apiRoutes.getUpdateZone,
      post: this.apiRoutes.updateZone,
    },
    remove: {
      ask: { title: 'Confirma Remover?', text: 'Ao confirmar, a zona será removida de forma permanente.' },
      action: 'Apagar Zona',
      send: this.apiRoutes.deleteZone,
    },
    // Names 'zones', as the tables and the printers do, so all three kinds report their changes
    // under the same subject.
    tells: () => ['zones'],
  };

  showUpdateTableModal(table: number): Promise<RestTable> {
    return this.records.edit(this.table, table);
  }

  confirmDeleteTable(table: number): Promise<true> {
    return this.records.remove(this.table, table);
  }

  showAddZoneModal(): Promise<RestZone> {
    return this.records.create(this.zone);
  }

  showUpdateZoneModal(zone: number): Promise<RestZone> {
    return this.records.edit(this.zone, zone);
  }

  /**
   * A zone that still has tables is refused here, before anything is sent. With 3 tables the
   * notice appears and the promise rejects; with an empty list, or a zone that the settings do not
   * know, it goes on to the usual question and removal.
   */
  async confirmDeleteZone(zone: number): Promise<true> {
    if (this.settings.getRestZone(zone)?.tables?.length) {
      await this.loaders.confirmActionAlert(
        'Atenção! Ainda existem mesas nesta zona',
        'Para remover a zona, deve eliminar primeiro todas as mesas.',
      );
      // Thrown whatever the answer to the notice was: it is there to be read, and a yes does not
      // delete the zone.
      throw new Cancelled();
    }
    return this.records.remove(this.zone, zone);
  }

  /**
   * Reuses the zone's kind for a change that is neither an edit nor a removal. The zone itself
   * stays; its contents go, tables included, which is why the question names them. No check for
   * tables stands in the way here, unlike in `confirmDeleteZone`.
   */
  confirmClearZone(zone: number): Promise<true> {
    return this.records.change(this.zone, zone, {
      ask: {
        title: 'Confirma Remover os Items da Zona?',
        text: 'Ao confirmar, todos os items contidos na zona, incluindo as mesas, serão removidos de forma permanente.',
      },
      action: 'Apagar Items da Zona',
      send: this.apiRoutes.clearZone,
    });
  }

  /**
   * Same path as clearing, with its own question, since the tables' present arrangement is
   * replaced by a grid.
   */
  confirmRearrangeZone(zone: number): Promise<true> {
    return this.records.change(this.zone, zone, {
      ask: {
        title: 'Confirma Reordenar as Mesas da Zona?',
        text: 'Ao confirmar, todas as mesas da zona serão dispostas em grelha ordenadas de forma crescente pelo número da mesa.',
      },
      action: 'Reordenar Mesas da Zona',
      send: this.apiRoutes.rearrangeZone,
    });
  }

  /**
   * Asks for the first and last number, then has the cloud create the tables. Resolves with `true`
   * once the form is done; a rejection of the form passes on to the caller.
   */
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
      // No `ask` here: the operator has just filled in the form and pressed its button, which
      // stands for the confirmation.
      confirm: (values) =>
        this.records.change(this.zone, zone.id, {
          action: 'Criar Mesas da Zona',
          // The order of the keys counts. `table_type` comes before the form's values, so a value
          // of that name would replace it; `rearrange` comes after them, so it stays `true`
          // whatever the form holds.
          send: () =>
            this.apiRoutes.autoFillZone(zone.id, {
              table_type: TableType.RECTANGULAR_4,
              ...values,
              rearrange: true,
            }),
        }),
    });
    return true;
  }

  /**
   * The cast is not checked when the code runs, so the items in `FURNITURE_ROWS` must themselves
   * be values of `TableType`.
   */
  async selectTableType(): Promise<TableType> {
    const { item } = await this.lists.pick({ title: 'Seleccione um Tipo de Item', items: FURNITURE_ROWS });
    return item as TableType;
  }

  /** A texture, or a blank for none. */
  async selectZoneBackground(): Promise<string> {
    // `String` turns the picked item into text, as the return type promises; the rows alone decide
    // which values can come back.
    return String((await this.lists.pick({ title: 'Seleccione uma Textura', items: BACKGROUND_ROWS })).item);
  }

  selectZonePrinter(zone: number): Promise<number> {
    return this.records.choose(this.printerOf(zone));
  }

  /**
   * The zone goes along as `pos_zone` because the routes in `printerOf` are not tied to a zone;
   * only the list is.
   */
  showAddZonePrinterModal(zone: number): Promise<unknown> {
    return this.records.create(this.printerOf(zone), { pos_zone: zone });
  }

  showUpdateZonePrinterModal(zone: number, printer: number): Promise<unknown> {
    return this.records.edit(this.printerOf(zone), printer);
  }

  openInternalConsumptions(): Promise<void> {
    return this.consumptions.open();
  }

  /**
   * Builds the description for one zone. The zone's number is used for the title and for reading
   * the list; the forms and the removal are the same for every zone.
   */
  private printerOf(zone: number): RecordKind<unknown> {
    const { apiRoutes } = this;
    // A zone missing from the settings gives an empty object, so taking the description out of it
    // does not throw and the dialog can still open.
    const { description = '' } = this.settings.getRestZone(zone) ?? {};
    const preparing = 'Preparar Dados das Impressoras de Pedidos';
    return {
      rights: keptBy(this.mayKeep, 'Impressoras de Pedidos', 'Novas Impressoras de Pedidos'),
      sections: zonePrinterSections,
      // A new printer is also watched for a change of zone. For an existing one the spread of
      // `false` adds nothing, which leaves `use_kds` alone.
      watched: (isNew) => ({
        ...ON_USE_KDS,
        ...(isNew && { pos_zone: { url: 'rest-zone-printer-onposzone-changed' } }),
      }),
      list: {
        title: html`Zona ${description}: Impressoras de Pedidos`,
        reading: 'Carregar Impressoras de Pedidos',
        // Runs when the list asks for its rows, so the printers are read then and not when the
        // kind is built.
        rows: async () =>
          listedUnder(
            { title: 'Secção de Pedido', subTitle: 'Impressora' },
            'Não foram encontradas impressoras de pedidos.',
            await apiRoutes.getZonePrinters(zone),
            zonePrinterRow,
          ),
      },
      create: {
        title: 'Atribuir Nova Impressora de Pedidos à Zona',
        preparing,
        saving: 'Atribuir Nova Impressora de Pedidos à Zona',
        get: apiRoutes.getAddZonePrinter,
        post: apiRoutes.addZonePrinter,
      },
      edit: {
        title: 'Editar Impressora de Pedidos da Zona',
        preparing,
        saving: 'Actualizar Impressora de Pedidos da Zona',
        get: apiRoutes.getUpdateZonePrinter,
        post: apiRoutes.updateZonePrinter,
      },
      remove: {
        ask: {
          title: 'Confirma Remover?',
          text: 'Ao confirmar, a Impressora de Pedidos será removida de forma permanente.',
        },
        action: 'Apagar Impressora de Pedidos',
        send: apiRoutes.deleteZonePrinter,
      },
      tells: () => ['zones'],
    };
  }
}
