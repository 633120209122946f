import { EnvironmentInjector, inject, type Type } from '@angular/core';

const waiting: Later<unknown>[] = [];
let isFetchingAhead = false;

/** Gives a part of the till that comes in a file of its own; asked twice, it is fetched once. */
export type Later<T> = () => Promise<T>;

/** The connection has broken, or a newer version has taken the place of the file: the operator reads so, unless it is caught. */
export class MissingPart extends Error {
  constructor(readonly fetchAgain: Later<unknown>) {
    super('A part of the till could not be fetched');
  }
}

/** Browsers have no code for it. Libraries that prepare something reject so too, which matters to nobody. */
export function isUnfetched(error: unknown): boolean {
  return error instanceof TypeError && /dynamically imported module|importing a module/i.test(error.message);
}

/**
 * A part that the first screen can do without. Soon after the start it is fetched in any case, so that it is there
 * without a network too; for that, it is declared at the top of a file:
 * `const fetchKeyboard = later(() => import('./keyboard.component').then((file) => file.KeyboardComponent));`
 */
export function later<T>(fetch: () => Promise<T>): Later<T> {
  let part: Promise<T> | undefined;
  const get: Later<T> = () =>
    (part ??= fetch().catch((error: unknown) => {
      part = undefined;
      throw isUnfetched(error) ? new MissingPart(get) : error;
    }));
  if (isFetchingAhead) fetchAhead(get);
  else waiting.push(get);
  return get;
}

/** The first screen stands: the network is free for all that `later` has held back, and for what comes with it. */
export function fetchWhatWaits(): void {
  isFetchingAhead = true;
  waiting.splice(0).forEach(fetchAhead);
}

/** A service that comes later. */
export function injectLater<T>(fetch: Later<Type<T>>): () => Promise<T> {
  const injector = inject(EnvironmentInjector);
  return async () => injector.get(await fetch());
}

/** Whoever needs the part asks again, and says what is wrong then. */
function fetchAhead(get: Later<unknown>): void {
  get().catch(() => undefined);
}
