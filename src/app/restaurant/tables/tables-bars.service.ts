/*
 * Gathers settings, permissions, platform and the state of the tables into one record of facts and
 * derives both rows of keys from it. Everything is computed, so a change to a signal read on the
 * way renews the rows without anybody asking for it. Whether this terminal is the master is the
 * one fact that arrives later, through a promise.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { actionsBar, type BarFacts, zonesBar } from './tables-bars.rules';
import { TablesState } from './tables-state';

/** The keys above and below the tables. */
@Injectable()
export class TablesBarsService {
  private readonly permissions = inject(PermissionsService);
  private readonly platform = inject(PlatformService);
  private readonly settings = inject(Settings);
  private readonly state = inject(TablesState);
  /**
   * False until the devices have answered. The zone configuration key needs it, so that key is
   * missing at first and appears by itself.
   */
  private readonly isMaster = signal(false);

  private readonly facts = computed<BarFacts>(() => {
    const { permissions, platform, settings, state } = this;
    // Orders belong to tables here: with another billing system this is false whatever
    // `posUseOrders` says, and the KDS key goes with it.
    const usesOrders = settings.posUseOrders && settings.isPosBillingSystemTables;
    const { terminalPosUseLayoutOrders, terminalPosUseLayoutKds, posUseOrdersKds } = settings;
    return {
      settings,
      isWeb: platform.isWeb,
      usesOrders,
      showsKds:
        platform.isWeb &&
        usesOrders &&
        posUseOrdersKds &&
        !terminalPosUseLayoutKds &&
        !terminalPosUseLayoutOrders,
      isMaster: this.isMaster(),
      zones: state.zones(),
      zone: state.zone(),
      isConsumption: state.isConsumption(),
      isConfiguring: state.isConfiguring(),
      mode: state.mode(),
      mayConfigure: permissions.hasPermissionPosAllowZonesConfig(),
      mayViewConsumption: permissions.hasPermissionPosViewInternalConsumptionSelf(),
      mayViewConsumptionOfOthers: permissions.hasPermissionPosViewInternalConsumptionOthers(),
      hasDrawer: settings.terminalReceiptPrinterUseCashDrawer && permissions.hasPermissionPosCanOpenDrawer(),
    };
  });

  readonly zones = computed(() => zonesBar(this.facts()));
  readonly actions = computed(() => actionsBar(this.facts()));

  constructor() {
    // The constructor cannot wait, so the answer is put into the signal whenever it comes, and
    // `facts` follows.
    void inject(DevicesService)
      .isPosMaster()
      .then((isMaster) => this.isMaster.set(isMaster));
  }
}
