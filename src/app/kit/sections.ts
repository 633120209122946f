/*
 * Lists the kit's sections, each as a name and a loader. The dynamic imports sit inside arrow
 * functions, so reading the list loads none of the sections; calling load() fetches that one
 * module and resolves to its component class.
 */
import type { Type } from '@angular/core';

/**
 * Names have to stay distinct, as a section is picked by its name alone. A new section needs both
 * its file and its entry in the list.
 */
export interface KitSection {
  /** `/kit?only=<name>` shows this section alone. */
  name: string;
  /**
   * The components share no base type, hence unknown. The promise rejects if the module can't be
   * loaded.
   */
  load: () => Promise<Type<unknown>>;
}

/** One line for each `sections/<name>.kit.ts`. */
export const sections: readonly KitSection[] = [
  { name: 'keys', load: () => import('./sections/keys.kit').then((file) => file.KeysKit) },
  { name: 'overlays', load: () => import('./sections/overlays.kit').then((file) => file.OverlaysKit) },
  { name: 'pieces', load: () => import('./sections/pieces.kit').then((file) => file.PiecesKit) },
  { name: 'chrome', load: () => import('./sections/chrome.kit').then((file) => file.ChromeKit) },
  { name: 'forms', load: () => import('./sections/forms.kit').then((file) => file.FormsKit) },
  { name: 'images', load: () => import('./sections/images.kit').then((file) => file.ImagesKit) },
  { name: 'numpad', load: () => import('./sections/numpad.kit').then((file) => file.NumpadKit) },
  { name: 'screens', load: () => import('./sections/screens.kit').then((file) => file.ScreensKit) },
  { name: 'lists', load: () => import('./sections/lists.kit').then((file) => file.ListsKit) },
  { name: 'list-page', load: () => import('./sections/list-page.kit').then((file) => file.ListPageKit) },
  { name: 'list-5000', load: () => import('./sections/list-5000.kit').then((file) => file.List5000Kit) },
  { name: 'segments', load: () => import('./sections/segments.kit').then((file) => file.SegmentsKit) },
  { name: 'menus', load: () => import('./sections/menus.kit').then((file) => file.MenusKit) },
  { name: 'actions', load: () => import('./sections/actions.kit').then((file) => file.ActionsKit) },
  { name: 'touch', load: () => import('./sections/touch.kit').then((file) => file.TouchKit) },
  { name: 'cards', load: () => import('./sections/cards.kit').then((file) => file.CardsKit) },
];
