import type { IncomingHttpHeaders } from 'node:http';

export interface ApiRequest {
  method: string;
  /** The path without the service's base path: "/api/wallet", not "/site/api/wallet". */
  path: string;
  /** The values of `:name` and `*` in the route's path. */
  params: Record<string, string>;
  query: URLSearchParams;
  headers: IncomingHttpHeaders;
  body: Buffer;
  /** The body as JSON, or undefined if it isn't valid JSON. */
  json: unknown;
  /** The access token from the header "Authorization: Bearer …", otherwise "". */
  token: string;
}

export interface Reply {
  status?: number;
  headers?: Record<string, string>;
  /** The body: at most one of the following fields. */
  json?: unknown;
  html?: string;
  bytes?: Uint8Array;
  /** The path of a file that is streamed. */
  file?: string;
}

export type RouteHandler = (request: ApiRequest) => Reply | Promise<Reply>;

/**
 * Route handlers by method and path, such as "GET /api/games/list". A part of the path can be `:name`, and
 * the last part can be `*` for any number of parts. An exact path is preferred to patterns. Among patterns,
 * the first match is used.
 */
export type Routes = Record<string, RouteHandler>;

export interface MatchedRoute {
  /** The key of the route in `Routes`, such as "GET /files/:file". */
  name: string;
  handler: RouteHandler;
  params: Record<string, string>;
}

export function findRoute(routes: Routes, method: string, path: string): MatchedRoute | undefined {
  const exactName = `${method} ${path}`;
  const exactHandler = Object.hasOwn(routes, exactName) && routes[exactName];
  if (exactHandler) return { name: exactName, handler: exactHandler, params: {} };
  for (const [name, handler] of Object.entries(routes)) {
    const [routeMethod, pattern = ''] = name.split(' ');
    const params = routeMethod === method ? matchPath(pattern, path) : undefined;
    if (params) return { name, handler, params };
  }
  return undefined;
}

function matchPath(pattern: string, path: string): Record<string, string> | undefined {
  const patternParts = pattern.split('/');
  const pathParts = path.split('/');
  const params: Record<string, string> = {};
  for (const [index, part] of patternParts.entries()) {
    if (part === '*') {
      params['*'] = pathParts.slice(index).map(decodePart).join('/');
      return params;
    }
    const value = pathParts[index];
    if (value === undefined) return undefined;
    if (part.startsWith(':')) params[part.slice(1)] = decodePart(value);
    else if (part !== value) return undefined;
  }
  return pathParts.length === patternParts.length ? params : undefined;
}

function decodePart(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}
