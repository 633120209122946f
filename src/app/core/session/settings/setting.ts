import type { SalesmanEntry } from '../../records/salesman.model';
import type { TextKey } from '../../translations/texts.rules';
import type { AuthUser } from '../user-record.rules';

/** One key of the user record. */
export interface Setting<Value, Getter extends string = string> {
  /** What it is until the cloud service says otherwise; also declares its type. */
  initial: Value;
  /** The getter of `Settings` that reads it. Without one, the key is read by rules of its subject, or by nobody yet. */
  getter?: Getter;
  /** The initial value also stands in for 0 and "". */
  neverEmpty: boolean;
}

export function setting<Value, Getter extends string = never>(
  initial: Value,
  getter?: Getter,
  emptiness?: 'never empty',
): Setting<Value, Getter> {
  return { initial, getter, neverEmpty: emptiness !== undefined };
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
