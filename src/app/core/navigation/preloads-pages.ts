import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, lastValueFrom, type Observable } from 'rxjs';
import { later } from '../later';

/** Pages are fetched together with everything else that comes later, before anybody opens them. */
@Injectable({ providedIn: 'root' })
export class PreloadsPages implements PreloadingStrategy {
  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    later(() => lastValueFrom(load(), { defaultValue: null }));
    return EMPTY;
  }
}
