/*
 * Hands `later` a dynamic import that resolves to the `MenuPosService` class.
 */
import { later } from '../../core/later';

export const fetchMenus = later(() => import('./menu-pos.service').then((file) => file.MenuPosService));
