import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { mergeMap, Observable, timer } from 'rxjs';

/** Until then the network belongs to the screen that the operator waits for. */
export const FIRST_SCREEN_MS = 1000;

/** Fetches every page soon after the start, so that it opens without a network too. */
@Injectable({ providedIn: 'root' })
export class PreloadsPagesLater implements PreloadingStrategy {
  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return timer(FIRST_SCREEN_MS).pipe(mergeMap(load));
  }
}

/** What is fetched only when it is first used, apart from the pages; the same holds for it. */
export const fetchedLater: readonly (() => Promise<unknown>)[] = [
  () => import('./components/forms/form-field.component').then((file) => file.fetchEditors()),
  () => import('./components/keyboard/keyboard-modal.component'),
  () => import('./components/salesman/active-salesman.service'),
  () => import('./components/salesman/screensaver-pos.page'),
  () => import('./shell/menus/menu-pos.service'),
  () => import('@capacitor/screen-orientation').then((file) => file.ScreenOrientation.orientation()),
];
