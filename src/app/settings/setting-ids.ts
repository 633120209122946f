import type { EditorId } from './editors/editors.rules';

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
