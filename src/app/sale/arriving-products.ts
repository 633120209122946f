import { InjectionToken } from '@angular/core';

/** Products on their way into the open sale: the cloud service is asked about them, or the operator. */
export const ARRIVING_PRODUCTS = new InjectionToken('ARRIVING_PRODUCTS', {
  providedIn: 'root',
  factory: () => new Set<Promise<void>>(),
});
