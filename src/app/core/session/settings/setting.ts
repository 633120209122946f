import type { SalesmanEntry } from '../../records/salesman.model';
import type { TextKey } from '../../translations/dictionary.rules';
import type { AuthUser } from '../user-record.rules';

/** The four places where the cloud service keeps settings. */
export type SettingsStore = 'terminal' | 'location' | 'config' | 'company';

/** A setting that is one key of the user record. Its name in the table is its getter of `Settings`. */
export interface Setting<Value, Key extends string = string> {
  key: Key;
  /** What it is until the cloud service says otherwise; also declares its type. */
  initial: Value;
  /** The initial value also stands in for 0 and "". */
  neverEmpty: boolean;
}

export function setting<Value, Key extends string>(
  key: Key,
  initial: Value,
  emptiness?: 'never empty',
): Setting<Value, Key> {
  return { key, initial, neverEmpty: emptiness !== undefined };
}

/** What settings follow from. */
export interface Facts {
  readonly record: AuthUser;
  /** Who works at the till right now. */
  readonly salesman: SalesmanEntry | null;
  readonly device: {
    readonly isWeb: boolean;
    readonly isMobile: boolean;
    readonly isTablet: boolean;
    /** How it is held right now. */
    isDevicePortrait(): boolean;
  };
  now(): Date;
  text(key: TextKey): string;
}
