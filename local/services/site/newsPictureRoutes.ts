import { Buffer } from 'node:buffer';
// The launcher's news is about the Playground.
import playgroundPicture from '../../../src/renderer/src/assets/games/playground-horizontal.webp?inline';
import type { Routes } from '../http/route.ts';

const pictureBytes = Buffer.from(playgroundPicture.split(',')[1] ?? '', 'base64');

/** The pictures in the launcher's news. They are loaded from the web service. */
export const NEWS_PICTURE_ROUTES: Routes = {
  'GET /images/news/playground-2.webp': () => ({
    bytes: pictureBytes,
    headers: { 'content-type': 'image/webp', 'cache-control': 'max-age=86400' },
  }),
};
