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
      : // A frame would show any words to the audience.
        { status: 404, html: '<title>No such file</title>' };
  },
});
