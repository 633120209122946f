import { inject, Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, lastValueFrom, type Observable } from 'rxjs';
import { later } from '../later';
import { PlatformService } from '../platform/platform.service';
import { PermissionsService } from '../rights/permissions.service';
import { Settings } from '../session/settings';

/** The `data` of a route to pages that not every terminal offers. */
export interface OfferedPage {
  when: (context: { rights: PermissionsService; settings: Settings; isWeb: boolean }) => boolean;
}

/**
 * Pages are fetched together with everything else that comes later, before anybody opens them. The router asks anew after
 * each change of page: what is offered may depend on who works here.
 */
@Injectable({ providedIn: 'root' })
export class PreloadsPages implements PreloadingStrategy {
  private readonly context = {
    rights: inject(PermissionsService),
    settings: inject(Settings),
    isWeb: inject(PlatformService).isWeb,
  };

  preload({ data }: Route, load: () => Observable<unknown>): Observable<unknown> {
    const { when } = (data ?? {}) as Partial<OfferedPage>;
    if (!when || when(this.context)) later(() => lastValueFrom(load(), { defaultValue: null }));
    return EMPTY;
  }
}
