import { hash } from '../stream/random.ts';
import { params } from './query.ts';

/**
 * Query parameters that aren't settings, so the id of a widget must not depend on them. `frame` marks
 * previews, and `t` is the access token of the local server.
 */
const NON_SETTING_PARAMS = new Set(['frame', 't', '_', 'lang']);

/** "/overlays/goal.html" gives "goal". */
export const getWidgetKind = (path: string): string =>
  path.slice(path.lastIndexOf('/') + 1).replace(/\.html?$/i, '') || 'widget';

/**
 * Returns a hash of the widget's settings. All copies of a widget have the same id, and a widget with other
 * settings has another one.
 */
export const getSettingsHash = (query: URLSearchParams): string => {
  const pairs = [...query]
    .filter(([key]) => !NON_SETTING_PARAMS.has(key))
    .map(([key, value]) => `${key}=${value}`);
  return hash(pairs.sort(compareStrings).join('&')).toString(36);
};

/** Compares by UTF-16 code units, which is the default order of `sort`. */
const compareStrings = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0);

export const kind = getWidgetKind(globalThis.location?.pathname ?? '');
export const instanceId = getSettingsHash(params);
/**
 * Whether the page is a preview on Studio's canvas. A preview is always visible, and never affects the game.
 */
export const preview = params.get('frame') === '1';
/** Whether the page runs in a game's window. Only there does the path begin with "/k/<access token>". */
export const isInGame = globalThis.location?.pathname.startsWith('/k/') ?? false;
