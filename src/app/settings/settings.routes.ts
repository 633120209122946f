/*
 * Describes the settings area as one section: its page, its menu, and the card and lines that tell
 * about account and station. stationFacts gathers what is known of the station; lines takes the
 * device and the legal notice from that result, next to the settings. The entries of SETTINGS_MENU
 * come first, followed by company change, support and logout.
 */
import { inject } from '@angular/core';
import { section } from '../components/section/section';
import { SettingsSection } from '../core/enums';
import { NavService } from '../core/navigation/nav.service';
import { PlatformService } from '../core/platform/platform.service';
import { Texts } from '../core/translations/texts.service';
import { inTime } from '../core/utils';
import { DevicesService } from '../devices/devices.service';
import { accountCard, stationLines } from './settings-account.rules';
import { SETTINGS_MENU, type StationFacts } from './settings-menu.rules';
import { SettingsPosDetailsPage } from './settings-pos-details.page';

/** Nobody waits longer for a silent agent: then counts what it said last. */
const ANSWERS_WITHIN = 1000;

/** An agent that does not answer can do nothing. */
async function stationFacts(): Promise<StationFacts & { device: PlatformService; legalNotice: string }> {
  // All three inject calls stand before the first await, because Angular's injection context is
  // gone once an async function resumes.
  const devices = inject(DevicesService);
  const device = inject(PlatformService);
  const legalNotice = inject(Texts).get('COMMON.COPYRIGHT_TEXT', { year: new Date().getFullYear() });
  // A status request that fails becomes null, which is an answer too and does not wait for the
  // time limit.
  const [isMaster, status] = await Promise.all([
    devices.isPosMaster(),
    inTime(
      devices.getStatus().catch(() => null),
      ANSWERS_WITHIN,
      devices.lastStatus(),
    ),
  ]);
  // Without a status both flags are false, never undefined.
  return { isMaster, useSync: !!status?.useSync, useBranding: !!status?.useBranding, device, legalNotice };
}

export const settingsRoutes = section({
  name: 'settings',
  title: 'Definições',
  page: SettingsPosDetailsPage,
  start: [SettingsSection.point_of_sale, SettingsSection.layout, SettingsSection.support],
  facts: stationFacts,
  card: ({ settings }) => accountCard(settings),
  lines: ({ settings }, { device, legalNotice }) => stationLines(settings, device, legalNotice),
  menu: [
    ...SETTINGS_MENU,
    {
      id: SettingsSection.change_company,
      title: 'Mudar de Empresa',
      icon: 'swap-horizontal-outline',
      when: ({ isWeb }) => !isWeb,
      // inject runs when the entry is chosen, so act has to be called within an injection context.
      act: () => inject(NavService).gotoChangeCompany(),
    },
    { id: SettingsSection.support, title: 'Suporte', icon: 'help-buoy-outline' },
    {
      id: SettingsSection.logout,
      title: 'Sair',
      icon: 'power-outline',
      color: 'danger',
      act: () => inject(NavService).gotoLogout(),
    },
  ],
});
