import { Buffer } from 'node:buffer';
// The news is about this game.
import playground from '../../../src/renderer/src/assets/games/playground-horizontal.webp?inline';
import type { Routes } from '../http/route.ts';

const picture = Buffer.from(playground.split(',')[1] ?? '', 'base64');

/** What the launcher's own news shows from the web site. */
export const NEWS_PICTURES: Routes = {
  'GET /images/news/playground-2.webp': () => ({
    bytes: picture,
    headers: { 'content-type': 'image/webp', 'cache-control': 'max-age=86400' },
  }),
};
