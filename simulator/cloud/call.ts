import type { World, Seat } from './world.ts';

/** One request of a signed-in till, as its handler sees it. */
export interface Call extends Seat {
  world: World;
  token: string;
  /** Scheme and host at which the till reaches the service. */
  origin: string;
  /** Ids and names taken from the path. */
  params: Record<string, string>;
  query: URLSearchParams;
  body: Record<string, unknown>;
}

/** A table of `GET path` or `POST path`, without `/v2/`; `:name` stands for a value in the path. */
export type Routes = Record<string, (call: Call) => unknown>;
