/*
 * Gathers the separate groups of forms into one table, keyed by the store that a change is saved
 * in, and derives from it the type of all valid row names. Entries are functions, so forms are
 * built from the settings at the time of the call.
 */
import { companyEditors } from './company-editors.rules';
import { deviceEditors } from './device-editors.rules';
import { documentEditors } from './document-editors.rules';
import { LAUNDRY_EDITORS } from './laundry-editors.rules';
import { layoutEditors } from './layout-editors.rules';
import { locationEditors } from './location-editors.rules';
import { paymentEditors } from './payment-editors.rules';
import { salesmenEditors } from './salesmen-editors.rules';
import { sellingEditors } from './selling-editors.rules';
import type { EditorContext, SettingEditors } from './setting-editor';
import type { SettingsStore } from '../../core/session/settings/setting';
import { terminalEditors } from './terminal-editors.rules';
import { workingEditors } from './working-editors.rules';

/** Every form of the settings, by the place where the cloud service keeps what is changed there. */
export const EDITORS = {
  // Later spreads win: a row name repeated in two groups would silently replace the earlier form.
  terminal: (settings: EditorContext) => ({
    ...terminalEditors(settings),
    ...layoutEditors(settings),
    ...deviceEditors(settings),
  }),
  // `LAUNDRY_EDITORS` is a constant and not called, as it doesn't depend on the settings.
  config: (settings: EditorContext) => ({
    ...workingEditors(settings),
    ...sellingEditors(settings),
    ...paymentEditors(settings),
    ...salesmenEditors(settings),
    ...documentEditors(settings),
    ...LAUNDRY_EDITORS,
  }),
  location: locationEditors,
  company: companyEditors,
} satisfies Record<SettingsStore, (settings: EditorContext) => SettingEditors>;

/** Rows that open a form. */
export type EditorId = {
  /**
   * Collects the row names store by store, then joins them into one union: "company-name" comes
   * from `company`, "saft-email" from `config`. A group typed as plain `SettingEditors` would lose
   * its literal names here.
   */
  [Store in SettingsStore]: keyof ReturnType<(typeof EDITORS)[Store]>;
}[SettingsStore];
