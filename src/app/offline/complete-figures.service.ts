import { inject, Injectable } from '@angular/core';
import { injectLater, later } from '../core/later';
import { Settings } from '../core/session/settings';
import { injectSync } from './fetch-sync';
import { SyncState } from './sync-state';

const fetchUnsent = later(() =>
  import('./unsent-documents.service').then((file) => file.UnsentDocumentsService),
);

interface WhatCounts {
  /** What salesmen took back from the kitchen or moved, and who opened the drawer. */
  alsoActions?: boolean;
  /** Whose figures they are; without one, those of all tills. */
  session?: number | string;
}

/**
 * For all figures and lists that the cloud service makes of the location's sales: those that were made offline are sent
 * first. A station that can't send shows what there is, and says that some are missing.
 */
@Injectable({ providedIn: 'root' })
export class CompleteFiguresService {
  private readonly settings = inject(Settings);
  private readonly state = inject(SyncState);
  private readonly sync = injectSync();
  private readonly unsent = injectLater(fetchUnsent);

  /** Never rejects: figures that lack something are better than none. */
  async sendFirst({ alsoActions = false, session }: WhatCounts = {}): Promise<void> {
    await this.sync((engine) => (alsoActions ? engine.syncWhatWaits() : engine.syncAllUntilCompleted()));
    if (this.settings.serieOfflineId) void this.tellWhatIsMissing(session);
  }

  /** Where this station sends nothing, the request goes out at once. */
  ask<T>(request: () => Promise<T>, counts?: WhatCounts): Promise<T> {
    const isSent = this.sendFirst(counts);
    return this.state.canStart() ? isSent.then(request) : request();
  }

  /** For paper: what the figures lack that were read now, all of them or those of one till's `session`. Never rejects. */
  async whatIsMissing(session?: number | string): Promise<string> {
    if (!this.settings.serieOfflineId) return '';
    const missing = await this.unsent()
      .then((documents) => documents.whatIsMissing(session))
      .catch(() => null);
    return missing?.[0] ?? '';
  }

  private async tellWhatIsMissing(session?: number | string): Promise<void> {
    await this.unsent()
      .then((documents) => documents.tellThatSomeWait(session))
      .catch(() => undefined);
  }
}
