/*
 * Carries out what an operator chooses while setting up zones and tables: it opens the matching
 * dialog or calls the server directly. `run` handles actions on the shown zone, following menus
 * until one leads to an actual step, and `edit` handles a single touched table. Steps that could
 * cut off an open sale first ask the sale storage. Afterwards the changes are announced through
 * `RecordChanges`, except that an updated table is patched straight into the user's record.
 */
import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { offered } from '../../components/menus/menu.rules';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { TablesAction, TableType } from '../../core/enums/tables';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import { SettingsSender } from '../../core/session/settings-sender.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { isSameId } from '../../core/utils/values.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { OrderGroupsService } from '../configuration/order-groups.service';
import { MessageRecordsService } from '../configuration/message-records.service';
import { RestOrdersService } from '../configuration/rest-orders.service';
import { RestTablesService } from '../configuration/rest-tables.service';
import { CONFIGURATION_MENUS, ZOOM_MENU } from './configuration-menus';
import { TablesState } from './tables-state';

/**
 * The order is that of turning: each touch moves one place on, and after 'L' comes 'T' again.
 */
const ORIENTATIONS = ['T', 'R', 'B', 'L'] as const;
/** A copy lies beside what it was made of. */
const COPY_MOVED_BY = 50;

type TableChoice =
  | 'edit-table'
  | 'set-pos-default-sale'
  | 'remove-pos-default-sale'
  | 'change-orientation'
  | 'duplicate-table'
  | 'remove-table';

/** Sets up zones and tables on the tables screen itself. The forms are dialogs of `configuration/`. */
@Injectable()
export class TablesConfiguration {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly loaders = inject(LoadersService);
  private readonly groups = inject(OrderGroupsService);
  private readonly messages = inject(MessageRecordsService);
  private readonly orders = inject(RestOrdersService);
  private readonly record = inject(UserRecordStore);
  private readonly selectors = inject(SelectorsService);
  private readonly sender = inject(SettingsSender);
  private readonly settings = inject(Settings);
  private readonly state = inject(TablesState);
  private readonly storage = inject(SaleStorageService);
  private readonly tables = inject(RestTablesService);

  /** Each gets the shown zone; without one they do nothing. */
  private readonly zoneActions: Partial<Record<TablesAction, (zone: RestZone) => unknown>> = {
    [TablesAction.edit_zone]: ({ id }) => this.tables.showUpdateZoneModal(id),
    // The check runs before the confirmation, and its rejection is what keeps the confirmation
    // from opening. A zone without a table list counts as empty.
    [TablesAction.clear_zone]: async (zone) => {
      await this.refuseWhileOpen(zone.tables ?? []);
      await this.tables.confirmClearZone(zone.id);
    },
    // The zone is let go of last, once the deletion has gone through; until then the state still
    // points to it, and a rejected confirmation leaves it shown.
    [TablesAction.remove_zone]: async (zone) => {
      await this.refuseWhileOpen(zone.tables ?? []);
      await this.tables.confirmDeleteZone(zone.id);
      this.state.chooseZone(null);
    },
    // Only the pattern is sent, without surrounding blanks. Nobody waits for the announcement,
    // here or in `add`: the action is over once the server has answered.
    [TablesAction.edit_background]: async ({ id }) => {
      const background_pattern = (await this.tables.selectZoneBackground()).trim();
      await this.apiRoutes
        .updateZone(id, { background_pattern })
        .catch(this.loaders.explain('Actualizar Zona'));
      void this.changes.tell('zones');
    },
    [TablesAction.zoom_in_out]: ({ id }) => this.zoom(id),
    [TablesAction.tables_auto_fill]: (zone) => this.autoFill(zone),
    [TablesAction.tables_rearrange]: ({ id }) => this.tables.confirmRearrangeZone(id),
    // The type is asked for only where a floor plan is used; elsewhere each new table is a
    // `SQUARE_4`.
    [TablesAction.new_table]: async ({ id }) => {
      const table_type = this.state.usesPlan() ? await this.tables.selectTableType() : TableType.SQUARE_4;
      await this.add({ pos_zone: id, table_type }, 'Criar Nova Mesa');
    },
    // The inner choice is awaited first, so the form opens with the chosen record, and not at all
    // if the choice is rejected. The other `list_` actions work the same way.
    [TablesAction.list_order_groups]: async () =>
      this.groups.showUpdateOrderGroupModal(await this.groups.selectOrderGroup()),
    [TablesAction.new_order_group]: () => this.groups.showAddOrderGroupModal(),
    [TablesAction.list_order_printer_types]: async () =>
      this.orders.showUpdatePrinterTypeModal(await this.orders.selectPrinterType()),
    [TablesAction.new_order_printer_type]: () => this.orders.showAddPrinterTypeModal(),
    [TablesAction.list_zone_printers]: async ({ id }) =>
      this.tables.showUpdateZonePrinterModal(id, await this.tables.selectZonePrinter(id)),
    [TablesAction.new_zone_printer]: ({ id }) => this.tables.showAddZonePrinterModal(id),
    [TablesAction.list_order_messages]: async () =>
      this.messages.showUpdateOrderMessageModal(await this.messages.selectOrderMessage()),
    [TablesAction.new_order_message]: () => this.messages.showAddOrderMessageModal(),
  };

  async run(action: TablesAction): Promise<void> {
    // Without a shown zone, whatever action was asked for leads to the form for a new one, which
    // is then shown. The action itself is not carried out afterwards and has to be chosen again.
    const zone = this.state.zone();
    if (action === TablesAction.new_zone || !zone)
      return this.state.chooseZone((await this.tables.showAddZoneModal()).id);
    // An action that has a menu is not a step itself: the choice goes back into `run`, so a menu
    // may lead to another one, and the zone is read afresh each time.
    const menu = CONFIGURATION_MENUS[action];
    if (menu)
      return this.run(await this.selectors.openSelectOptionModal(menu(this.state.usesPlan()), null, {}));
    // An action that has no entry in the table does nothing.
    await this.zoneActions[action]?.(zone);
  }

  /** A touch on a table, or on another thing of the floor plan. */
  async edit(table: RestTable): Promise<void> {
    switch (await this.selectors.openSelectOptionModal(this.tableMenu(table), null, {})) {
      case 'edit-table':
        // Editing is guarded like removing, since the form works on the very table that an open
        // sale is found by.
        await this.refuseWhileOpen([table]);
        await this.tables.showUpdateTableModal(table.id);
        break;
      case 'remove-table':
        await this.refuseWhileOpen([table]);
        await this.tables.confirmDeleteTable(table.id);
        break;
      case 'set-pos-default-sale':
        return this.setDefault(table.table_number);
      case 'remove-pos-default-sale':
        // Zero takes the place of a table number when there is to be no default.
        return this.setDefault(0);
      case 'change-orientation': {
        // A table without an orientation counts as 'T'. From 'T' it goes (0 + 1) % 4 = 1, which is
        // 'R'; from 'L' it goes (3 + 1) % 4 = 0, back to 'T'.
        const next = (ORIENTATIONS.indexOf(table.orientation ?? 'T') + 1) % ORIENTATIONS.length;
        // The menu opens again so that several turns need one touch each. It must get the returned
        // table: with the old one the next turn would start from the old orientation.
        return this.edit(await this.updateTable(table, { orientation: ORIENTATIONS[next] }));
      }
      case 'duplicate-table': {
        // Id and table number are left out on purpose of the copy, as they belong to the original.
        // Missing positions count as 0, so an item at 100, 40 is copied to 150, 90.
        const { table_type, number_of_seats, orientation, position_x = 0, position_y = 0 } = table;
        const place = { position_x: position_x + COPY_MOVED_BY, position_y: position_y + COPY_MOVED_BY };
        const pos_zone = this.state.zone()?.id ?? table.pos_zone;
        await this.add({ pos_zone, table_type, number_of_seats, orientation, ...place }, 'Duplicar Item');
      }
    }
  }

  /** Gives the table as it is now. It is drawn so at once, without reading all zones again. */
  async updateTable(table: RestTable, changes: Partial<RestTable>): Promise<RestTable> {
    const saved = await this.apiRoutes
      .updateTable(table.id, changes)
      .catch(this.loaders.explain('Actualizar Mesa'));
    // Later spreads win: the server's answer over the requested changes, and those over the old
    // values. The zone is put back last, so neither can change the one the table is recorded
    // under.
    const changed = { ...table, ...changes, ...saved, pos_zone: table.pos_zone };
    // Zones and their lists are built anew instead of altered in place, with just the matching
    // table replaced. A zone without a list stays without one.
    const rest_zones = this.settings.restZones.map((zone) => ({
      ...zone,
      tables: zone.tables?.map((one) => (isSameId(one.id, table.id) ? changed : one)),
    }));
    this.record.merge({ rest_zones });
    return changed;
  }

  /**
   * Setting and removing the default exclude each other, and internal consumption offers neither.
   * Turning and duplicating need a floor plan, as they concern the place and look of an item.
   */
  private tableMenu({ table_number }: RestTable) {
    const isConsumption = this.state.isConsumption();
    const isDefault = isSameId(table_number, this.settings.terminalPosDefaultSale);
    const isOnPlan = this.state.usesPlan();
    return offered<{ value: TableChoice; text: string; icon: string; iconColor?: 'danger'; size: number }>([
      { value: 'edit-table', text: 'Editar Mesa', icon: 'create-outline', size: 4, when: true },
      {
        value: 'set-pos-default-sale',
        text: 'Definir Mesa<br>por Defeito',
        icon: 'star-outline',
        size: 4,
        when: !isConsumption && !isDefault,
      },
      {
        value: 'remove-pos-default-sale',
        text: 'Remover como Mesa<br>por Defeito',
        icon: 'star-outline',
        iconColor: 'danger',
        size: 4,
        when: !isConsumption && isDefault,
      },
      {
        value: 'change-orientation',
        text: 'Alterar Orientação',
        icon: 'sync-outline',
        size: 4,
        when: isOnPlan,
      },
      { value: 'duplicate-table', text: 'Duplicar Item', icon: 'copy-outline', size: 4, when: isOnPlan },
      {
        value: 'remove-table',
        text: 'Remover Mesa',
        icon: 'trash-outline',
        iconColor: 'danger',
        size: 4,
        when: true,
      },
    ]);
  }

  /** An open sale is found by its table's number: without the table nobody would get to it any more. */
  private async refuseWhileOpen(tables: readonly RestTable[]): Promise<void> {
    // Both sides go through `Number` because a `Set` compares strictly: a table '7' and a sale 7
    // would otherwise never meet.
    const numbers = new Set(tables.map(({ table_number }) => Number(table_number)));
    // A failed read must not pass for "nothing is open", so it is explained as an error instead of
    // being replaced by an empty list.
    const sales = await this.storage.getPosSales().catch(this.loaders.explain('Verificar Mesas Abertas'));
    const open = sales.filter(({ number }) => numbers.has(Number(number)));
    if (!open.length) return;
    // A sale without a table description is named by its number, so the message lists each open
    // one.
    const names = open.map((sale) => sale.table_description || sale.number).join(', ');
    return this.loaders.refuse(
      'Existem Mesas Abertas!',
      html`Por favor feche primeiro a conta das mesas: <b>${names}</b>.`,
    );
  }

  /**
   * The default belongs to this terminal's settings, not to the table, so it is `settings` that is
   * announced as changed.
   */
  private async setDefault(pos_default_sale: number): Promise<void> {
    await this.sender
      .send('terminal', { pos_default_sale })
      .catch(this.loaders.explain('Definir/Remover Mesa por Defeito'));
    await this.changes.tell('settings');
  }

  /**
   * Shared by new and duplicated tables; `action` is the wording used to explain a failure.
   */
  private async add(table: Partial<RestTable>, action: string): Promise<void> {
    await this.apiRoutes.addTable(table).catch(this.loaders.explain(action));
    void this.changes.tell('zones');
  }

  private async autoFill(zone: RestZone): Promise<void> {
    // Outside internal consumption the dialog takes over from here and its result is dropped. In
    // internal consumption nothing is asked: the server fills the zone and rearranges it.
    if (!this.state.isConsumption()) return void (await this.tables.openTablesAutoFillModal(zone));
    await this.apiRoutes
      .autoFillZone(zone.id, { rearrange: true })
      .catch(this.loaders.explain('Criar Mesas'));
    void this.changes.tell('zones');
  }

  /** Each further step is one touch, until the operator closes the menu. */
  private async zoom(zone: number): Promise<never> {
    // Nothing inside ends the loop but a rejection, hence the `never` in the return type. Closing
    // the menu therefore has to reject.
    for (;;) {
      const step = await this.selectors.openSelectOptionModal(ZOOM_MENU, null, { title: 'Zoom In/Out' });
      // A choice that is neither zooming in nor out finds no entry and rearranges the zone
      // instead.
      const send = {
        [TablesAction.zoom_in]: () => this.apiRoutes.updateZoneZoomIn(zone, {}),
        [TablesAction.zoom_out]: () => this.apiRoutes.updateZoneZoomOut(zone, {}),
      }[step as string];
      await (send ? send() : this.apiRoutes.rearrangeZone(zone)).catch(this.loaders.explain('Alterar Zoom'));
      // Awaited here, so the menu comes back only after the announcement has been dealt with.
      await this.changes.tell('zones');
    }
  }
}
