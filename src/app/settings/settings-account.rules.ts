/*
 * Puts together the texts around the settings menu: the card of the user above it and the lines
 * about the station below it, all from values handed in.
 */
import type { SettingsValues } from '../core/session/settings-table.rules';
import { salesmanWords } from '../salesman/salesman.rules';

/** Who is signed in, above the menu. */
export function accountCard(settings: SettingsValues): { title: string; subTitle: string } {
  const { one } = salesmanWords(settings.terminalPosLayoutModeIsRestaurant);
  // Roles that do not apply are `false` and get filtered out. With neither left the join is empty,
  // and 'Utilizador' takes its place.
  const roles = [settings.isStaff && '[ Staff ]', settings.isSalesman && one].filter(Boolean);
  return { title: settings.fullName, subTitle: `${roles.join('') || 'Utilizador'} ${settings.username}` };
}

/** What the till runs on. */
type Device = Readonly<
  Record<'isDesktopShell' | 'isDesktop' | 'isWeb' | 'isTablet' | 'isPhablet' | 'isAndroid' | 'isIos', boolean>
>;

function deviceName({
  isDesktopShell,
  isDesktop,
  isWeb,
  isTablet,
  isPhablet,
  isAndroid,
  isIos,
}: Device): string {
  // The first match wins, so a tablet that also counts as web reads 'Web'.
  const form =
    isDesktopShell || isDesktop
      ? 'Desktop'
      : isWeb
        ? 'Web'
        : isTablet
          ? 'Tablet'
          : isPhablet
            ? 'Phablet'
            : 'Mobile';
  // Added whatever the form is: an Android tablet gives 'Tablet - Android'.
  return form + (isAndroid ? ' - Android' : isIos ? ' - iOS' : '');
}

/** Below the menu: what the support asks for first. */
export const stationLines = (settings: SettingsValues, device: Device, legalNotice: string): string[] => [
  `Posto: ${settings.terminal}, ${settings.till}`,
  `Versão: ${settings.versionNum} - ${settings.versionDate}`,
  `[ ${deviceName(device)} ]`,
  legalNotice,
];
