/*
 * Hands ionicons all exports of the icon list, keyed by export name.
 */
import { addIcons } from 'ionicons';
import * as icons from './icon-list';

export function registerIcons(): void {
  addIcons({ ...icons });
}
