import { withLangQuery } from './langQuery.ts';

/** A widget in a scene is the address of its page: every setting lives in the query. */
function parse(address: string | null | undefined): URL | null {
  try {
    return address ? new URL(address) : null;
  } catch {
    return null;
  }
}

/** Sets each parameter, or removes it for null. An address that can't be read comes back as it was. */
export function setUrlParams(address: string, params: Readonly<Record<string, string | null>>): string {
  const url = parse(address);
  if (!url) return address;
  for (const [name, value] of Object.entries(params)) {
    if (value === null) url.searchParams.delete(name);
    else url.searchParams.set(name, value);
  }
  return url.href;
}

export const urlParam = (address: string, name: string): string | null =>
  parse(address)?.searchParams.get(name) ?? null;

/** The kind of the widget whose page this is; null for any other page. */
export function widgetKindOf(address: unknown, widgets: { has(kind: string): boolean }): string | null {
  const kind = typeof address === 'string' ? /\/overlays\/(\w+)\.html/.exec(address)?.[1] : undefined;
  return kind !== undefined && widgets.has(kind) ? kind : null;
}

/** For Studio's canvas: `frame` tells the widget that it is being arranged. */
export const previewUrl = (address: string, locale: unknown): string =>
  parse(address) ? withLangQuery(setUrlParams(address, { frame: '1' }), locale) : address;

/** The game that an address names because its page lies in that game's package; null where the scene's own is meant. */
export function packageGameOf(address: string): string | null {
  const host = /^zlgame:\/\/([^/?#]+)/.exec(address)?.[1];
  return host === undefined || host === 'game' || host === 'overlays' ? null : host;
}

const pageOf = ({ pathname }: URL) => pathname.slice(pathname.lastIndexOf('/') + 1);

/** The built-in overlay where it lies today, with the settings that the streamer has stored. */
export function mergeSavedUrl(builtIn: string, stored: string | null | undefined): string {
  const [url, saved] = [parse(builtIn), parse(stored)];
  if (!url || !saved || pageOf(url) !== pageOf(saved)) return builtIn;
  for (const [name, value] of saved.searchParams) url.searchParams.set(name, value);
  return url.href;
}

/**
 * From where a launcher page draws a widget's frame: viewers' words show in it, and from disk it would have the
 * launcher page's own rights.
 */
export const frameAddress = (address: string): string =>
  address.replace(/^file:[^?#]*\/overlays\//i, 'zlgame://overlays/');

/** An address from which a launcher page can load what lies beside the widget pages. */
export const overlayAssetUrl = (path: string): string =>
  path === '' || /^(https?:|file:|zlgame:|data:|\/)/.test(path) ? path : `overlays/${path}`;
