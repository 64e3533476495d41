import { fileURLToPath } from 'node:url';
import type { Ground, Subject } from '../ground.ts';
import type { Reply, Routes } from '../http/route.ts';
import { NEWS_PICTURES } from './newsPictures.ts';
import { overlayLinkRoutes } from './overlayLink.ts';

/** Pages that the launcher opens in the browser. Their real texts live on the real site. */
export const page = (title: string, text: string) => (): Reply => ({
  html: `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #121212; color: #f4f4f6;
    font: 17px/1.6 system-ui, sans-serif; }
  main { max-width: 480px; padding: 32px; }
  h1 { font-size: 26px; }
  p { color: #a9a9b8; }
</style>
<main><h1>${title}</h1><p>${text}</p></main>
</html>`,
});

const PAGE_ROUTES: Routes = {
  'GET /terms': page('Terms of service', 'The practice site has no terms. Play as you like.'),
  'GET /privacy': page(
    'Privacy policy',
    'Everything you type into the practice world stays on this machine.',
  ),
  'GET /auth': page(
    'Forgot your password?',
    'No mail leaves this machine. Create another account in the launcher.',
  ),
  'GET /checkout/done': page('You’re all set', 'Your address is confirmed. You can go back to the launcher.'),
  'GET /streams': page('Streams', 'Here the real site shows who is live.'),
};

/** What lessons lead on to. */
const GUIDES = {
  'interactive-games': 'Interactive games on your LIVE',
  'capture-programs': 'Show a game on your stream',
  'gift-actions': 'Choose what your gifts do',
  studio: 'Studio and overlays',
  'more-gifts': 'Get more gifts',
  playground: 'Make your own game',
};
const GUIDE_ROUTES: Routes = Object.fromEntries(
  Object.entries(GUIDES).map(([name, title]) => [
    `GET /guides/${name}`,
    page(title, 'Here the real site tells all about it.'),
  ]),
);

/** What the site shows to browsers and streaming programs. */
export const sitePages = ({ built }: Ground) =>
  ({
    site: {
      ...PAGE_ROUTES,
      ...GUIDE_ROUTES,
      ...NEWS_PICTURES,
      ...overlayLinkRoutes(fileURLToPath(built.linkPage), fileURLToPath(built.overlays)),
    },
  }) satisfies Subject;
