import type { companyEditors, configEditors, locationEditors } from './editors/company-editors.rules';
import type { terminalEditors } from './editors/terminal-editors.rules';

/** Rows that open a form. */
export type EditorId =
  | keyof ReturnType<typeof terminalEditors>
  | keyof ReturnType<typeof configEditors>
  | keyof ReturnType<typeof locationEditors>
  | keyof ReturnType<typeof companyEditors>;

/** Rows and keys that start something else. */
export type StartId =
  | 'contact-us'
  | 'mail-us'
  | 'add-to-mac-address'
  | 'remove-from-mac-address'
  | 'set-custom-mac-address'
  | 'restore-custom-mac-address'
  | 'toggle-pos-master-station'
  | 'reset-pos-master-station-ip-address'
  | 'view-history-logs'
  | 'db-pos-init'
  | 'toggle-pos-offline'
  | 'pos-multi-station-offline-serie'
  | 'send-offline-logs'
  | 'db-offline-init'
  | 'db-offline-unlock'
  | 'db-sync-init'
  | 'new-salesman'
  | 'new-tickets-user'
  | 'new-tickets-door'
  | 'new-tickets-card'
  | 'new-hardware'
  | 'test-hardware'
  | 'search-mobile-printers'
  | 'delete-mobile-printer'
  | 'test-mobile-printer'
  | 'alice-test-connection'
  | 'test-alice-printer'
  | 'brand-intro-image'
  | 'brand-screensaver-image'
  | 'clear-branding';

/** A part of the company's own look, with a form of its own. */
type BrandingId = `brand-${'intro' | 'screensaver'}-${string}`;

export type SettingId = EditorId | StartId | BrandingId;
