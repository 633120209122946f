/*
 * Carries out the keys around the tables, given their id. `run` decides in a fixed order: a zone
 * to choose, a mode to switch, a handler of its own, and last, while configuring, the tables'
 * configuration. Most results are written to the shared `TablesState`, after which the loader
 * reads the tables again; other keys open a page or a dialog. Some actions call `run` again with
 * another id, so one key can stand for another.
 */
import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ConsultDocsType } from '../../core/enums';
import { TablesAction } from '../../core/enums/tables';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { later } from '../../core/later';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { ConsultDocsService } from '../../documents/consult-docs.service';
import { SyncActionsService } from '../../offline/sync-actions.service';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { RestTablesService } from '../configuration/rest-tables.service';
import { nextInfo, REGISTER, type TableMode } from './table-mode';
import type { BarAction } from './tables-bars.rules';
import { TablesConfiguration } from './tables-configuration';
import { TablesLoader } from './tables-loader';
import { TablesState } from './tables-state';
import { zoneSummary } from './zone-summary.rules';

/**
 * The import sits inside a function, so the kitchen display is not pulled in along with the tables
 * but when it is asked for.
 */
const fetchKitchenDisplay = later(() => import('../kds/kds-pos.page').then((file) => file.KdsPosPage));

/**
 * Typed as strings so that `includes` takes any key's id, while `satisfies` still has the compiler
 * check that each entry is a real mode. `REGISTER` is what remains when one of these is switched
 * off, so it needs no entry.
 */
const MODES: readonly string[] = [
  TablesAction.emit_table_consult,
  TablesAction.table_split,
  TablesAction.table_transfer,
  TablesAction.table_delete,
  TablesAction.table_unlock,
] satisfies TableMode['is'][];

/** What the keys around the tables do. */
@Injectable()
export class ZoneActions {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly configuration = inject(TablesConfiguration);
  private readonly dialogs = inject(Dialogs);
  private readonly documents = inject(ConsultDocsService);
  private readonly lastSales = inject(LastSaleService);
  private readonly loader = inject(TablesLoader);
  private readonly loaders = inject(LoadersService);
  private readonly nav = inject(NavService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(SyncActionsService);
  private readonly renders = inject(RendersService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);
  private readonly state = inject(TablesState);
  private readonly tables = inject(RestTablesService);

  /**
   * Ids missing here are no error: `run` offers them to the configuration. The arrow functions
   * look up the services when a key is pressed.
   */
  private readonly handlers: Partial<Record<BarAction, () => unknown>> = {
    [TablesAction.actions]: () => this.nav.gotoActions(),
    [TablesAction.home]: () => this.nav.gotoHome(),
    [TablesAction.enable_config_zone]: () => this.configure(true),
    [TablesAction.disable_config_zone]: () => this.configure(false),
    [TablesAction.no_zone]: () => this.offerConfiguration(),
    [TablesAction.status_zone]: () => this.showSummary(),
    [TablesAction.table_status]: () => this.showNextInfo(),
    [TablesAction.table_salesman]: () => this.activeSalesman.clearActiveSalesman(true),
    [TablesAction.open_cash_drawer]: () => this.openDrawer(),
    [TablesAction.table_view_internal_consumptions]: () => this.tables.openInternalConsumptions(),
    [TablesAction.last_sale]: () => this.openLastSale(),
    kds: () => this.loader.during(() => this.openKitchenDisplay()),
  };

  async run(id: BarAction): Promise<void> {
    // "zone_12" gives zone 12. The prefix is tested first, so an id beginning with it never
    // reaches the modes or handlers.
    if (id.startsWith('zone_')) return this.chooseZone(Number(id.slice('zone_'.length)));
    // The mode starts with nothing but its kind, so a transfer begun here has no `from` yet.
    if (MODES.includes(id)) return this.toggleMode({ is: id } as TableMode);
    const handler = this.handlers[id];
    // An id without a handler does nothing at all unless the tables are being configured.
    if (handler) await handler();
    else if (this.state.isConfiguring())
      await this.loader.during(() => this.configuration.run(id as TablesAction));
  }

  /** Without a zone there are no tables: whoever may set them up is led there. */
  async offerConfiguration(): Promise<void> {
    // With the configuration already on there is nothing to offer, so this goes straight to
    // creating a zone.
    if (this.state.isConfiguring()) return this.run(TablesAction.new_zone);
    const isWanted = await this.loaders.confirmActionAlert(
      'Não Existem Zonas Criadas!',
      'Para iniciar a configuração das suas mesas, deve iniciar modo "Configuração" e iniciar a configuração das suas zonas/mesas.',
      { confirmText: 'Configurar Zonas' },
    );
    // Declining changes nothing. Agreeing is not enough by itself, as `configure` still asks for
    // the right.
    if (isWanted) await this.configure(true);
  }

  private toggleMode(mode: TableMode): void {
    if (this.state.isConfiguring()) return;
    // Pressing the key of the current mode again switches it off: split then split gives
    // `REGISTER`, split then delete gives delete.
    this.state.mode.update((current) => (current.is === mode.is ? REGISTER : mode));
  }

  private async configure(isOn: boolean): Promise<void> {
    // The right is needed for switching on only. Somebody without it can still leave the
    // configuration, for instance after the salesman has changed.
    if (isOn && !this.permissions.hasPermissionPosAllowZonesConfig()) return;
    this.state.isConfiguring.set(isOn);
    // While configuring, the tables keep to totals; `showNextInfo` holds to the same rule. The
    // state is settled before the tables are read.
    this.state.info.set('totals');
    this.state.register();
    await this.loader.load();
  }

  private async chooseZone(id: number): Promise<void> {
    // Touching the zone already shown means something else: its own configuration while
    // configuring, otherwise the next kind of information. With no zone chosen, the comparison is
    // with undefined and any id counts as new.
    if (id !== this.state.zone()?.id) {
      this.state.chooseZone(id);
      await (this.settings.terminalPosUseLayoutOrdersOffline
        ? this.loader.loadVisibly()
        : this.loader.load());
    } else if (this.state.isConfiguring()) await this.run(TablesAction.current_zone);
    else await this.showNextInfo();
  }

  private async showNextInfo(): Promise<void> {
    // Here the information does not rotate. It is put back to totals and the tables are not read
    // again.
    if (this.settings.terminalPosUseLayoutTabs || this.state.isConfiguring())
      return this.state.info.set('totals');
    this.state.info.update((info) => nextInfo(info, this.settings.isPosBillingSystemTables));
    await this.loader.load();
  }

  private async showSummary(): Promise<void> {
    // Read first, so that the sums are made from fresh views; `zone` is taken afterwards for the
    // same reason.
    await this.loader.load();
    const zone = this.state.zone();
    if (!zone) return;
    const { occupied, free, seats, total } = zoneSummary(this.state.views());
    const money = this.renders.renderFormatCurrency(total, { decimals: this.settings.currencyNumDecimals });
    // `count` decides between the tick and the warning, `amount` is what is printed. They differ
    // for the total, where the number is tested and the formatted money shown: a total of 0 gives
    // the warning.
    const tile = (value: string, count: number, amount: string | number, text: string, size: number) => ({
      value,
      text: html`<b>${amount}</b><br />${text}`,
      icon: count > 0 ? 'checkbox-outline' : 'ban-outline',
      iconColor: count > 0 ? ('success' as const) : ('warning' as const),
      size,
    });
    // The answer is not used, so choosing a tile has no effect beyond the dialog.
    await this.selectors.openSelectOptionModal(
      [
        { type: 'header', text: 'Estado Actual das Mesas' },
        tile('occupied', occupied, occupied, 'Mesas Ocupadas', 4),
        tile('free', free, free, 'Mesas Livres', 4),
        tile('seats', seats, seats, 'Número de Pessoas', 4),
        { type: 'header', text: 'Resumos e Totais' },
        tile('total', total, money, 'Total nas Mesas', 12),
      ],
      null,
      { title: html`Zona -> ${zone.description}`, cssClass: 'medium-wide' },
    );
  }

  private async openDrawer(): Promise<void> {
    if (this.permissions.hasPermissionPosCanOpenDrawer()) await this.records.openDrawerByHand(null);
  }

  private async openKitchenDisplay(): Promise<void> {
    // `display` is used in its own options, which works because the handler runs on a later event,
    // when the constant has its value.
    const display = this.dialogs.open(fetchKitchenDisplay(), {
      label: 'Monitor KDS',
      inputs: { isDialog: true },
      on: { dismiss: () => void display.close() },
      cssClass: 'modal-full',
    });
    // Waits for the dialog to close, so the loader's `during` around this call spans the whole
    // time the display is open.
    await display.closed;
  }

  private async openLastSale(): Promise<void> {
    // Finding no sale is an expected outcome and is told to the operator as a message, not thrown.
    const last = await this.lastSales.getPosLastSale();
    if (last) return this.documents.openConsultDocModal(ConsultDocsType.sales, last.document);
    this.loaders.handleLoadingMessageError(
      'Carregar Última Venda',
      'Não foi possível encontrar a última venda efectuada. Confirme se foi criada e finalizada neste terminal.',
    );
  }
}
