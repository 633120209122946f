import { EnvironmentInjector, inject, type Type } from '@angular/core';

/**
 * A service that is fetched when it is first asked for, so that a screen need not wait for it. Name its file in
 * `fetched-later.ts` too.
 */
export function injectLater<T>(fetch: () => Promise<Type<T>>): () => Promise<T> {
  const injector = inject(EnvironmentInjector);
  return async () => injector.get(await fetch());
}
