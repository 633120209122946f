/*
 * Gathers what each settings page needs and hands the finished page to a callback. A table maps
 * every section to a source, which can draw the whole page, possibly after reading from a service,
 * and in some cases a provisional one as well. `build` starts the whole drawing first and shows
 * the provisional page only if the result takes too long. Failed reads become a state that the
 * page can show, except for cancellations, which pass through to the caller.
 */
import { inject, Injectable } from '@angular/core';
import { MenusService } from '../../components/menus/menus.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { isCancelled } from '../../core/cancelled';
import { BrandingPlace, PosDeviceType, SettingsSection } from '../../core/enums';
import { deployment } from '../../core/environment';
import { DatesService } from '../../core/formats/dates.service';
import { inTime, succeeds } from '../../core/utils/browser';
import { BrandingService } from '../../devices/branding/branding.service';
import { DevicesService } from '../../devices/devices.service';
import { WaitingRecordsService } from '../../offline/waiting-records.service';
import { WorkstationService } from '../station/workstation.service';
import { COMPANY_DATA_TABS } from './company-data-tabs.rules';
import { COMPANY_TABS } from './company-tabs.rules';
import { hardwareTab, type ListedDevice } from './hardware-tab.rules';
import { DEVICE_TABS } from './device-tabs.rules';
import type { Records } from './record-rows.rules';
import { salesmenTab } from './salesmen-tab.rules';
import { LOADING, type SettingsTab, type TabContext } from './settings-tab.rules';
import {
  type Branding,
  brandingTab,
  multiStationTab,
  offlineTab,
  UNKNOWN_STATION,
  workstationTab,
} from './station-tabs.rules';
import { supportTab } from './support-tab.rules';
import { TERMINAL_TABS } from './terminal-tabs.rules';
import { ticketCardsTab, ticketConfigTab, ticketDoorsTab, ticketUsersTab } from './ticket-tabs.rules';

/** The sections that show settings; the others of the menu do something. */
export type TabId = Exclude<
  SettingsSection,
  SettingsSection.change_company | SettingsSection.logout | SettingsSection.cash_drawer
>;

/**
 * A source without `meanwhile` is shown once, however long it takes.
 */
interface TabSource {
  /** What stands there while the rest is asked for, should that take longer than a moment. */
  meanwhile?: (context: TabContext) => SettingsTab;
  whole: (context: TabContext) => SettingsTab | Promise<SettingsTab>;
}

/**
 * Wraps plain drawing functions as sources without a provisional page. The cast is needed because
 * `Object.fromEntries` loses the names of the keys.
 */
const drawn = <Id extends TabId>(tabs: Record<Id, (context: TabContext) => SettingsTab>) =>
  Object.fromEntries(Object.entries(tabs).map(([id, whole]) => [id, { whole }])) as Record<Id, TabSource>;

/** A quick answer finds nothing there that it would have to move. */
const SEEN_AFTER = 100;

/** What a failed read leaves to show; an ended session shows nothing more. */
const or =
  <T>(instead: T) =>
  (error: unknown): T => {
    // Thrown again, so the promise of `build` is rejected too and the final `show` doesn't happen.
    if (isCancelled(error)) throw error;
    return instead;
  };

/** A tab with records of the cloud service: the rest of it stands while they are read. */
const listing = <Row>(
  read: () => Promise<readonly Row[] | null>,
  draw: (context: TabContext, records: Records<Row>) => SettingsTab,
): TabSource => ({
  // The same `draw` serves both passes, so the parts that don't depend on the records stay in
  // place when these arrive.
  meanwhile: (context) => draw(context, 'loading'),
  whole: async (context) => {
    // Null stands for no records and becomes an empty list, which is drawn as such. A failure
    // becomes the word 'unreadable', which `??` leaves alone.
    const records = (await read().catch(or('unreadable' as const))) ?? [];
    // An answer that is neither null nor an array is also treated as unreadable, so `draw` gets
    // nothing it can't go through.
    return draw(context, Array.isArray(records) ? records : 'unreadable');
  },
});

/** Knows what must be asked for before a tab of the settings can be drawn. */
@Injectable({ providedIn: 'root' })
export class SettingsTabsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly branding = inject(BrandingService);
  private readonly context = inject(MenusService).context;
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly waiting = inject(WaitingRecordsService);
  private readonly workstation = inject(WorkstationService);

  /** Hands over what can be shown, as soon as it can: once or twice. What can't be read is said in its place. */
  async build(id: TabId, show: (tab: SettingsTab, isWhole: boolean) => void): Promise<void> {
    // Looked up before the first `await`; the context below is made once, and both passes are
    // drawn from that same object.
    const { meanwhile, whole } = this.tabs[id];
    const context: TabContext = {
      ...this.context,
      isMaster: await this.devices.isPosMaster(),
      today: this.dates.todayStr,
    };
    // Started before the wait, so that the provisional page costs no time. `Promise.resolve` lets
    // sources that answer at once be treated like those that read.
    const drawn = Promise.resolve(whole(context));
    if (meanwhile && !(await inTime(succeeds(drawn), SEEN_AFTER, false))) {
      const tab = meanwhile(context);
      // The loading row is added to a copy, as `rows` is readonly. `false` tells the receiver that
      // another call is to follow.
      show({ ...tab, rows: [...tab.rows, LOADING] }, false);
    }
    // Waits for the drawing that was started above and doesn't start a second one. If it fails,
    // `build` fails with the same error.
    show(await drawn, true);
  }

  /**
   * Built once with the service. The type demands a source for every `TabId`, so a new section
   * without one doesn't compile. The functions inside reach for the services only when a page is
   * built.
   */
  private readonly tabs: Record<TabId, TabSource> = {
    ...drawn(COMPANY_TABS),
    ...drawn(COMPANY_DATA_TABS),
    ...drawn(TERMINAL_TABS),
    ...drawn(DEVICE_TABS),
    [SettingsSection.multi_station]: { whole: multiStationTab },
    [SettingsSection.offline]: {
      // `false` is the provisional answer, as if nothing were locked, until the numbers have been
      // read.
      meanwhile: (context) => offlineTab(context, false),
      whole: async (context) => {
        const locked = await this.waiting.lockedNumbers().catch(or('unreadable' as const));
        // Three outcomes: 'unreadable' after a failure, `true` for two locked numbers, `false` for
        // an empty list.
        return offlineTab(context, locked === 'unreadable' ? locked : locked.length > 0);
      },
    },
    [SettingsSection.terminal]: {
      meanwhile: (context) => workstationTab(context, UNKNOWN_STATION),
      whole: async (context) => workstationTab(context, await this.workstation.describe()),
    },
    [SettingsSection.branding]: {
      meanwhile: (context) => brandingTab(context, 'loading'),
      whole: async (context) => {
        // Not awaited, so the page doesn't wait for the pictures to be applied. It happens each
        // time this page is built.
        for (const place of [BrandingPlace.body, BrandingPlace.intro])
          void this.branding.applyPosBranding(place);
        return brandingTab(context, await this.readBranding().catch(or('unreadable' as const)));
      },
    },
    [SettingsSection.salesmen]: listing(
      async () => (await this.apiRoutes.getSalesmen()).results,
      salesmenTab,
    ),
    [SettingsSection.printer]: this.devicesOf(PosDeviceType.pos_printer),
    [SettingsSection.display]: this.devicesOf(PosDeviceType.customer_display),
    [SettingsSection.weight_scale]: this.devicesOf(PosDeviceType.weight_scale),
    [SettingsSection.tpa]: this.devicesOf(PosDeviceType.tpa),
    [SettingsSection.ticket_config]: { whole: ticketConfigTab },
    [SettingsSection.ticket_user]: listing(() => this.apiRoutes.getTicketUsers(), ticketUsersTab),
    [SettingsSection.ticket_door]: listing(() => this.apiRoutes.getTicketDoors(), ticketDoorsTab),
    [SettingsSection.ticket_card]: listing(() => this.apiRoutes.getTicketCards(), ticketCardsTab),
    [SettingsSection.support]: { whole: () => supportTab(deployment.support ?? {}) },
  };

  /**
   * Ties one device type to both the request and the drawing, so a list can't appear under the
   * heading of another kind. It runs while `tabs` is being set up, but the request is sent only
   * when the page is built.
   */
  private devicesOf(type: ListedDevice): TabSource {
    return listing(
      async () => (await this.apiRoutes.getHardwares(type, 100)).results,
      (context, devices) => hardwareTab(context, type, devices),
    );
  }

  /**
   * All or nothing: if the values or one of the pictures can't be read, the call fails, and the
   * page shows its unreadable state.
   */
  private async readBranding(): Promise<Branding> {
    const values = await this.devices.posBrandingGetAll();
    // Without a file name the picture is an empty text, and no request is made for it.
    const pictureOf = async (file: unknown) =>
      file ? this.devices.posBrandingGetImageUrl(String(file)) : '';
    // The values are copied, so the page doesn't hold the object that the devices service
    // returned. The pictures are asked for one after the other.
    return {
      values: { ...values },
      pictures: {
        intro: await pictureOf(values.brand_intro_image),
        screensaver: await pictureOf(values.brand_screensaver_image),
      },
    };
  }
}
