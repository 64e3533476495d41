/*
 * Serves the web site's pages that a launcher opens in a browser, together with the news picture
 * and the hosted overlay. Terms, guides and the like are built by `createPageHandler`, which puts
 * a title and a text into one HTML template. Both go in as they are, so they must be written as
 * valid HTML. The service spreads the groups of routes into one object, where a later route
 * replaces an earlier one with the same key.
 */
import { fileURLToPath } from 'node:url';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import type { Reply, Routes } from '../http/route.ts';
import { NEWS_PICTURE_ROUTES } from './newsPictureRoutes.ts';
import { createHostedOverlayRoutes } from './hostedOverlayRoutes.ts';

/** Returns a route handler for a simple page, which replaces a page of the real web site. */
export const createPageHandler = (title: string, text: string) => (): Reply => ({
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

/**
 * Each value is the function that `createPageHandler` returns, not a finished page: the HTML is
 * put together when a request comes in.
 */
const PAGE_ROUTES: Routes = {
  'GET /terms': createPageHandler('Terms of service', 'The practice site has no terms. Play as you like.'),
  'GET /privacy': createPageHandler(
    'Privacy policy',
    'Everything you type into the practice world stays on this machine.',
  ),
  'GET /auth': createPageHandler(
    'Forgot your password?',
    'No mail leaves this machine. Create another account in the launcher.',
  ),
  'GET /checkout/done': createPageHandler(
    'You’re all set',
    'Your address is confirmed. You can go back to the launcher.',
  ),
  'GET /streams': createPageHandler('Streams', 'Here the real site shows who is live.'),
};

/** The guides that the launcher's lessons link to, by path. */
const GUIDE_TITLES = {
  'interactive-games': 'Interactive games on your LIVE',
  'capture-programs': 'Show a game on your stream',
  'gift-actions': 'Choose what your gifts do',
  studio: 'Studio and overlays',
  'more-gifts': 'Get more gifts',
  playground: 'Make your own game',
};
/**
 * Derives one route per guide, so a new guide needs just an entry in `GUIDE_TITLES`: `studio`
 * becomes `GET /guides/studio`. The guides differ in their title and share one text.
 */
const GUIDE_ROUTES: Routes = Object.fromEntries(
  Object.entries(GUIDE_TITLES).map(([name, title]) => [
    `GET /guides/${name}`,
    createPageHandler(title, 'Here the real site tells all about it.'),
  ]),
);

/** The pages of the web site that open in a browser. */
export const createSitePagesService = ({ builtFiles }: LocalServicesContext) =>
  ({
    siteRoutes: {
      ...PAGE_ROUTES,
      ...GUIDE_ROUTES,
      ...NEWS_PICTURE_ROUTES,
      ...createHostedOverlayRoutes(
        fileURLToPath(builtFiles.hostedLinkPage),
        fileURLToPath(builtFiles.widgetPages),
      ),
    },
  }) satisfies ServiceFeature;
