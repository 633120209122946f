import type { Station } from './station.ts';

export interface AgentRequest {
  station: Station;
  now: Date;
  params: Record<string, string>;
  query: URLSearchParams;
  body: Record<string, unknown>;
}

/** A table of `GET path` or `POST path`; `:name` stands for a value in the path. */
export type AgentRoutes = Record<string, (request: AgentRequest) => unknown>;
