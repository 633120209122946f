/**
 * What is fetched only when it is first used, apart from the pages. It can't be fetched any more once the network
 * is gone, so the till does it by itself as soon as it stands.
 */
export const fetchedLater: readonly (() => Promise<unknown>)[] = [
  () => import('./components/forms/form-field.component').then((file) => file.fetchEditors()),
  () => import('./components/keyboard/keyboard-modal.component'),
  () => import('@capacitor/screen-orientation').then((file) => file.ScreenOrientation.orientation()),
];
