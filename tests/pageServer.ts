import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { mimeTypeOf } from '../src/main/games/process/mimeTypes.ts';

const WIDGET_FOLDER = 'out/renderer/overlays';

/** The folders of the built pages, by host name. */
const FOLDERS_BY_HOST: Record<string, string> = {
  'overlays.test': WIDGET_FOLDER,
  /** The same pages, but all pictures and sounds are missing. */
  'bare.test': WIDGET_FOLDER,
  'gallery.test': 'out/gallery',
};

const server = createServer((request, response) => {
  const { hostname, pathname } = new URL(request.url ?? '', `http://${request.headers.host}`);
  const extension = extname(pathname);
  const folder = FOLDERS_BY_HOST[hostname] ?? '';
  // 3D models are in the folder above the widget pages.
  const isModel = extension === '.glb' && folder === WIDGET_FOLDER;
  // Remove the link's key, with which the path begins inside a game.
  const file = decodeURIComponent(pathname).replace(/^\/k\/T/, '');
  const path = join(folder, isModel ? '..' : '', file);
  const isMissing = hostname === 'bare.test' && /png|webp|mp3/.test(extension);
  const fileContent = isMissing ? Promise.reject(new Error('Bare')) : readFile(path);
  fileContent.then(
    (bytes) =>
      response
        .setHeader('content-type', mimeTypeOf(pathname))
        .setHeader('cache-control', 'max-age=3600')
        .end(bytes),
    () => response.writeHead(404).end(),
  );
});

/**
 * Starts the server. Returns the browser switch that maps the host names to it. Playwright's own `route`
 * would be simpler, but the browser can't cache what it serves.
 */
export const startPageServerAndGetBrowserSwitch = async (): Promise<string> => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve).unref());
  const { port } = server.address() as AddressInfo;
  const hostRules = Object.keys(FOLDERS_BY_HOST).map((name) => `MAP ${name} 127.0.0.1:${port}`);
  return `--host-resolver-rules=${hostRules.join(', ')}`;
};
