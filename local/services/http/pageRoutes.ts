/*
 * Serves a built web page from `dir`: the HTML at the given path, and its scripts, styles and
 * fonts under `/assets`.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { Reply, Routes } from './route.ts';

const PAGE_TYPES: Record<string, string> = {
  js: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  html: 'text/html; charset=utf-8',
  woff2: 'font/woff2',
};

/** The routes of a built page: its HTML file at `path`, and its scripts, styles and fonts under `/assets`. */
export function createPageRoutes(path: string, dir: string): Routes {
  // The type comes from the extension of the last path part: "assets", "app.js" gives "js".
  // Unlisted extensions become a plain byte stream.
  const replyWithFile = (...pathParts: string[]): Reply => ({
    file: join(dir, ...pathParts),
    headers: {
      'content-type': PAGE_TYPES[pathParts.at(-1)?.split('.').at(-1) ?? ''] ?? 'application/octet-stream',
    },
  });
  // `params.name` is already decoded here, so "..%2Fa.js" arrives as "../a.js" and fails the
  // pattern.
  return {
    [`GET ${path}`]: () =>
      existsSync(join(dir, 'assets'))
        ? replyWithFile('index.html')
        : { status: 404, html: 'This page is not built yet: <code>npm run build -- local</code>' },
    'GET /assets/:name': ({ params }) =>
      /^[\w-]+\.(js|css|woff2)$/.test(params.name ?? '')
        ? replyWithFile('assets', params.name ?? '')
        : { status: 404, json: { error: 'No such file' } },
  };
}
