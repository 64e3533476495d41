import { statSync } from 'node:fs';
import { mimeTypeOf } from '../../../src/main/games/process/mimeTypes.ts';
import { safeJoin } from '../../../src/main/games/process/staticFiles.ts';
import { builtPageRoutes } from '../http/builtPage.ts';
import type { Routes } from '../http/route.ts';

/** What streamers paste into their streaming software, `/overlay?k=…`, and the widget pages that it shows. */
export const overlayLinkRoutes = (pageDir: string, overlaysDir: string): Routes => ({
  ...builtPageRoutes('/overlay', pageDir),
  'GET /w/*': ({ params }) => {
    const file = safeJoin(overlaysDir, params['*'] ?? '');
    return file !== null && statSync(file, { throwIfNoEntry: false })?.isFile()
      ? { file, headers: { 'content-type': mimeTypeOf(file) } }
      : { status: 404, json: { error: 'No such file' } };
  },
});
