/*
 * Hands `later` a dynamic import that resolves to the `ShellActionsService` class.
 */
import { later } from '../../core/later';

export const fetchShellActions = later(() =>
  import('./shell-actions.service').then((file) => file.ShellActionsService),
);
