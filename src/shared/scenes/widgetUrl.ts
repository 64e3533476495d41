import { withLangQuery } from './langQuery.ts';

// A scene stores each widget as the URL of its page. The query of the URL has all of the widget's settings.

/** Returns null if the URL is invalid. */
function parseUrl(url: string | null | undefined): URL | null {
  try {
    return url ? new URL(url) : null;
  } catch {
    return null;
  }
}

/** Sets parameters of the query, and removes those that are null. Returns an invalid URL unchanged. */
export function setUrlParams(url: string, params: Readonly<Record<string, string | null>>): string {
  const parsedUrl = parseUrl(url);
  if (!parsedUrl) return url;
  for (const [name, value] of Object.entries(params)) {
    if (value === null) parsedUrl.searchParams.delete(name);
    else parsedUrl.searchParams.set(name, value);
  }
  return parsedUrl.href;
}

/** Returns a parameter of the query, or null if there is none. */
export const urlParam = (url: string, name: string): string | null =>
  parseUrl(url)?.searchParams.get(name) ?? null;

/**
 * Returns the kind of widget that this URL shows, such as `goal`. Null if the page isn't one of our widgets.
 */
export function widgetKindOf(url: unknown, knownWidgets: { has(kind: string): boolean }): string | null {
  const kind = typeof url === 'string' ? /\/overlays\/(\w+)\.html/.exec(url)?.[1] : undefined;
  return kind !== undefined && knownWidgets.has(kind) ? kind : null;
}

/**
 * Returns the URL for the preview on Studio's canvas. The parameter `frame=1` tells the widget that it is
 * one.
 */
export const previewUrl = (url: string, locale: unknown): string =>
  parseUrl(url) ? withLangQuery(setUrlParams(url, { frame: '1' }), locale) : url;

/**
 * Returns the id of the game whose package contains this page: "pixie-climb" for `zlgame://pixie-climb/…`.
 * Null for `zlgame://game/…`, which means the game to which the scene belongs, and for all other URLs.
 */
export function getGameIdFromPackageUrl(url: string): string | null {
  const packageName = /^zlgame:\/\/([^/?#]+)/.exec(url)?.[1];
  return packageName === undefined || packageName === 'game' || packageName === 'overlays'
    ? null
    : packageName;
}

const getFileName = ({ pathname }: URL) => pathname.slice(pathname.lastIndexOf('/') + 1);

/**
 * Returns the URL of an overlay that belongs to a game, with the settings that the streamer has saved. Only
 * the query of the saved URL is used, because the rest may have changed with a new version of the game.
 */
export function mergeSavedUrl(gameOverlayUrl: string, savedUrl: string | null | undefined): string {
  const [mergedUrl, parsedSavedUrl] = [parseUrl(gameOverlayUrl), parseUrl(savedUrl)];
  if (!mergedUrl || !parsedSavedUrl || getFileName(mergedUrl) !== getFileName(parsedSavedUrl))
    return gameOverlayUrl;
  for (const [name, value] of parsedSavedUrl.searchParams) mergedUrl.searchParams.set(name, value);
  return mergedUrl.href;
}

/**
 * Returns the URL with which a page of the launcher loads a widget into a frame. A `file:` URL would be
 * unsafe: the widget shows texts that viewers write, and would have the same rights as the launcher's page.
 */
export const toZlgameUrl = (url: string): string =>
  url.replace(/^file:[^?#]*\/overlays\//i, 'zlgame://overlays/');

/**
 * Returns the URL with which a page of the launcher loads a picture or sound of the widgets. Complete URLs
 * stay the same.
 */
export const overlayAssetUrl = (path: string): string =>
  path === '' || /^(https?:|file:|zlgame:|data:|\/)/.test(path) ? path : `overlays/${path}`;
