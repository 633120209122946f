import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../api-routes/api-routes.service';
import { isUnanswered } from '../http/failure.rules';
import { RecordChanges } from './record-changes.service';
import { Settings } from './settings';
import type { SettingsStore } from './settings/setting';

type Send = (values: Record<string, unknown>) => Promise<unknown>;

/** The one way by which changed settings leave the till. Whoever sends them asks for the right to do so. */
@Injectable({ providedIn: 'root' })
export class SettingsSender {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly settings = inject(Settings);

  private readonly stores: Record<SettingsStore, Send> = {
    terminal: (values) => this.apiRoutes.updateTerminal(this.settings.terminalId, values),
    location: (values) => this.apiRoutes.updateLocation(values),
    config: (values) => this.apiRoutes.updateConfig(values),
    company: (values) => this.apiRoutes.updateCompany(values),
  };

  async send(store: SettingsStore, values: Record<string, unknown>): Promise<void> {
    try {
      await this.stores[store](values);
    } catch (error) {
      // They may be stored all the same.
      if (isUnanswered(error)) void this.changes.readAgain('settings');
      throw error;
    }
  }
}
