import { statSync } from 'node:fs';
import { mimeTypeOf } from '../../../src/main/games/process/mimeTypes.ts';
import { safeJoin } from '../../../src/main/games/process/staticFiles.ts';
import { createPageRoutes } from '../http/pageRoutes.ts';
import type { Routes } from '../http/route.ts';

/**
 * The hosted link, `/overlay?k=KEY`, which streamers paste into their streaming software, and the widget
 * pages that it shows under `/w/`.
 */
export const createHostedOverlayRoutes = (overlayPageDir: string, widgetPagesDir: string): Routes => ({
  ...createPageRoutes('/overlay', overlayPageDir),
  'GET /w/*': ({ params }) => {
    const file = safeJoin(widgetPagesDir, params['*'] ?? '');
    return file !== null && statSync(file, { throwIfNoEntry: false })?.isFile()
      ? { file, headers: { 'content-type': mimeTypeOf(file) } }
      : // A page without text: the audience sees the frame of a missing widget.
        { status: 404, html: '<title>No such file</title>' };
  },
});
