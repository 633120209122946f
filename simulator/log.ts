/*
 * Turns an incoming request into a plain entry for the log. `logged` shortens the path, groups the
 * query and passes the top-level fields of a body through `loggable`, which masks or shrinks them
 * by key and value.
 */
import type { FastifyRequest } from 'fastify';

export interface LoggedRequest {
  at: string;
  method: string;
  /** Path without the leading `/v2/` and the closing slash. */
  path: string;
  query: Record<string, string | string[]>;
  body: unknown;
  status: number | 'dropped';
}

export interface AgentCall extends LoggedRequest {
  station: string;
}

/** What the log keeps of a posted value: no secrets, and of files and pictures only their size. */
function loggable(key: string, value: unknown): unknown {
  // "pin" counts at the end of a key, so "card_pin" is masked and "pinned" is not.
  if (/password|pin$/.test(key)) return '•••';
  if (typeof value === 'string' && value.startsWith('data:')) return `${value.length} characters`;
  const file = value as { name?: string; content?: unknown } | null;
  return Buffer.isBuffer(file?.content) ? `${file.name}, ${file.content.length} bytes` : value;
}

/**
 * Arrays and single values are kept as they are, and a missing body becomes null.
 */
const loggableBody = (body: unknown): unknown =>
  typeof body !== 'object' || body === null || Array.isArray(body)
    ? (body ?? null)
    : Object.fromEntries(Object.entries(body).map(([key, value]) => [key, loggable(key, value)]));

/**
 * "a=1&a=2&b=3" gives { a: ['1', '2'], b: '3' }.
 */
const grouped = (query: URLSearchParams): Record<string, string | string[]> =>
  Object.fromEntries(
    [...new Set(query.keys())].map((key) => [
      key,
      query.getAll(key).length > 1 ? query.getAll(key) : query.get(key)!,
    ]),
  );

export const logged = (request: FastifyRequest, query: URLSearchParams, at: Date): LoggedRequest => ({
  at: at.toISOString(),
  method: request.method,
  path: request.url
    .split('?')[0]!
    .replace(/^\/(v2\/)?/, '')
    .replace(/\/$/, ''),
  query: grouped(query),
  body: loggableBody(request.body),
  status: 0,
});
