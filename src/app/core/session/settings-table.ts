import { inject } from '@angular/core';
import { COMPANY_SETTINGS } from './settings-company.keys';
import { TERMINAL_SETTINGS } from './settings-terminal.keys';
import type { AuthUser } from './user-record.rules';
import { UserRecordStore } from './user-record.store';

const SETTINGS = { ...COMPANY_SETTINGS, ...TERMINAL_SETTINGS };
type PlainSettings = { readonly [Name in keyof typeof SETTINGS]: AuthUser[(typeof SETTINGS)[Name]] };

class SettingsReader {
  protected readonly store = inject(UserRecordStore);
}

for (const [name, key] of Object.entries(SETTINGS)) {
  Object.defineProperty(SettingsReader.prototype, name, {
    get(this: SettingsReader) {
      return this.store.record()[key];
    },
  });
}

/** One getter for each line of the two tables. It reads the record of the moment, so templates follow by themselves. */
export const SettingsTable = SettingsReader as new () => SettingsReader & PlainSettings;
