import { SettingsTable, type SettingsValues } from '../app/core/session/settings-table.rules';
import type { Facts } from '../app/core/session/settings/setting';
import { userRecordFrom } from '../app/core/session/user-record.rules';

/** The settings of a till in a browser, with nobody identified at it; a test names only what matters to it. */
export function settingsOf(
  reply: unknown,
  { device, ...facts }: Partial<Omit<Facts, 'record' | 'device'> & { device: Partial<Facts['device']> }> = {},
): SettingsValues {
  return new SettingsTable({
    record: userRecordFrom(reply),
    salesman: null,
    device: { isWeb: !device, isMobile: false, isTablet: false, isDevicePortrait: () => false, ...device },
    now: () => new Date(),
    text: (key) => key,
    ...facts,
  });
}
