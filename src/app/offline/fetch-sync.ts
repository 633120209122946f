import { later } from '../core/later';

export const fetchSync = later(() => import('./sync.service').then((file) => file.SyncService));
