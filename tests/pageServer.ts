import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { mimeTypeOf } from '../src/main/games/process/mimeTypes.ts';

const OVERLAYS = 'out/renderer/overlays';

/** Pages as they are built, each under a name of its own. */
const FOLDERS: Record<string, string> = {
  'overlays.test': OVERLAYS,
  /** No picture and no sound can be had. */
  'bare.test': OVERLAYS,
  'gallery.test': 'out/gallery',
};

const server = createServer((request, response) => {
  const { hostname, pathname } = new URL(request.url ?? '', `http://${request.headers.host}`);
  const extension = extname(pathname);
  const folder = FOLDERS[hostname] ?? '';
  // Models lie beside the folder of the widget pages.
  const isAbove = extension === '.glb' && folder === OVERLAYS;
  // As inside a game, where the link's key comes first.
  const file = decodeURIComponent(pathname).replace(/^\/k\/T/, '');
  const path = join(folder, isAbove ? '..' : '', file);
  const isMissing = hostname === 'bare.test' && /png|webp|mp3/.test(extension);
  const found = isMissing ? Promise.reject(new Error('Bare')) : readFile(path);
  found.then(
    (bytes) =>
      response
        .setHeader('content-type', mimeTypeOf(pathname))
        .setHeader('cache-control', 'max-age=3600')
        .end(bytes),
    () => response.writeHead(404).end(),
  );
});

/** For the browser's command line. Whatever Playwright serves itself, the browser can't keep for the next page. */
export const servePages = async (): Promise<string> => {
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening).unref());
  const { port } = server.address() as AddressInfo;
  const rules = Object.keys(FOLDERS).map((name) => `MAP ${name} 127.0.0.1:${port}`);
  return `--host-resolver-rules=${rules.join(', ')}`;
};
