import type { IncomingHttpHeaders } from 'node:http';

export interface Call {
  method: string;
  /** Without the base address of its service. */
  path: string;
  /** What `:name` and `*` stand for in the route's path. */
  params: Record<string, string>;
  query: URLSearchParams;
  headers: IncomingHttpHeaders;
  body: Buffer;
  /** The body as JSON; undefined when it is none. */
  json: unknown;
  /** What follows "Bearer " in the Authorization header, else "". */
  token: string;
}

export interface Reply {
  status?: number;
  headers?: Record<string, string>;
  /** At most one of these is the body. */
  json?: unknown;
  html?: string;
  bytes?: Uint8Array;
  /** Path of a file, streamed. */
  file?: string;
}

export type Answer = (call: Call) => Reply | Promise<Reply>;

/**
 * "GET /api/games/list" → its answer. A part of the path may be `:name`, the last one `*` for all the rest.
 * A path that stands here as it is asked for goes before patterns; of those, the first that fits wins.
 */
export type Routes = Record<string, Answer>;

export interface Found {
  /** The route as it stands in the table. */
  name: string;
  answer: Answer;
  params: Record<string, string>;
}

export function findRoute(routes: Routes, method: string, path: string): Found | undefined {
  const exact = `${method} ${path}`;
  const own = Object.hasOwn(routes, exact) && routes[exact];
  if (own) return { name: exact, answer: own, params: {} };
  for (const [name, answer] of Object.entries(routes)) {
    const [wantedMethod, pattern = ''] = name.split(' ');
    const params = wantedMethod === method ? matchPath(pattern, path) : undefined;
    if (params) return { name, answer, params };
  }
  return undefined;
}

function matchPath(pattern: string, path: string): Record<string, string> | undefined {
  const wanted = pattern.split('/');
  const given = path.split('/');
  const params: Record<string, string> = {};
  for (const [index, part] of wanted.entries()) {
    if (part === '*') {
      params['*'] = given.slice(index).map(decodePart).join('/');
      return params;
    }
    const value = given[index];
    if (value === undefined) return undefined;
    if (part.startsWith(':')) params[part.slice(1)] = decodePart(value);
    else if (part !== value) return undefined;
  }
  return given.length === wanted.length ? params : undefined;
}

function decodePart(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}
