/*
 * Registers the showcase sections by name, each with a function that imports its component on
 * demand. Nothing is loaded when this list is read: a section's code is fetched when its `load` is
 * called. The array's order is the order in which a consumer walking through it meets the
 * sections.
 */
import type { Type } from '@angular/core';

/**
 * Pairs a name with a loader. The name is what the query parameter is matched against, so it has
 * to be unique in the list.
 */
export interface Section {
  /** `/showcase?only=<name>` shows this section alone. */
  name: string;
  /**
   * Resolves to the component class itself, not to its module. `unknown` lets classes with
   * unrelated members share one list.
   */
  load: () => Promise<Type<unknown>>;
}

/** One line for each `sections/<name>.section.ts`. */
export const sections: readonly Section[] = [
  { name: 'keys', load: () => import('./sections/keys.section').then((file) => file.KeysSection) },
  {
    name: 'overlays',
    // `import()` resolves to the module's namespace object, so `then` has to pick the exported
    // class by name; renaming the class means changing it here too.
    load: () => import('./sections/overlays.section').then((file) => file.OverlaysSection),
  },
  { name: 'pieces', load: () => import('./sections/pieces.section').then((file) => file.PiecesSection) },
  { name: 'chrome', load: () => import('./sections/chrome.section').then((file) => file.ChromeSection) },
  { name: 'forms', load: () => import('./sections/forms.section').then((file) => file.FormsSection) },
  { name: 'images', load: () => import('./sections/images.section').then((file) => file.ImagesSection) },
  { name: 'numpad', load: () => import('./sections/numpad.section').then((file) => file.NumpadSection) },
  { name: 'screens', load: () => import('./sections/screens.section').then((file) => file.ScreensSection) },
  { name: 'lists', load: () => import('./sections/lists.section').then((file) => file.ListsSection) },
  {
    name: 'list-page',
    // The path is a plain literal in each entry, because a bundler can split off a chunk only for
    // a path it can read at build time. Building it from `name` would lose that.
    load: () => import('./sections/list-page.section').then((file) => file.ListPageSection),
  },
  {
    name: 'list-5000',
    // The class name cannot follow the file name letter by letter here, since an identifier takes
    // no hyphen.
    load: () => import('./sections/list-5000.section').then((file) => file.List5000Section),
  },
  {
    name: 'segments',
    load: () => import('./sections/segments.section').then((file) => file.SegmentsSection),
  },
  {
    name: 'hardware',
    load: () => import('./sections/hardware.section').then((file) => file.HardwareSection),
  },
  { name: 'menus', load: () => import('./sections/menus.section').then((file) => file.MenusSection) },
  { name: 'actions', load: () => import('./sections/actions.section').then((file) => file.ActionsSection) },
  {
    name: 'sale-actions',
    load: () => import('./sections/sale-actions.section').then((file) => file.SaleActionsSection),
  },
  { name: 'touch', load: () => import('./sections/touch.section').then((file) => file.TouchSection) },
  { name: 'cards', load: () => import('./sections/cards.section').then((file) => file.CardsSection) },
];
