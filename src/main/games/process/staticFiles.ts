import { join, normalize, sep } from 'node:path';

/** Gives a page in a frame or a browser what the launcher's windows have: it lies among the widget pages. */
export const BRIDGE_SCRIPT = '_bridge.js';
const BRIDGE_TAG = `<script src="/${BRIDGE_SCRIPT}"></script>`;

/**
 * Gives a page its bridge, before any script of its own. The widget pages load it themselves; a game's own pages know
 * nothing of it.
 */
export function injectBridgeScript(page: string): string {
  if (page.includes(`src="${BRIDGE_SCRIPT}"`)) return page;
  const opening = /<head[^>]*>/i.exec(page) ?? /<html[^>]*>/i.exec(page);
  const at = opening ? opening.index + opening[0].length : 0;
  return page.slice(0, at) + BRIDGE_TAG + page.slice(at);
}

/** The file inside the root that a request's path names; null for any path that leads out of it, and for the root. */
export function safeJoin(root: string, requestPath: string): string | null {
  const path = requestPath
    .replace(/[?#].*$/s, '')
    // Windows takes either; elsewhere a backslash would hide a "..".
    .replaceAll('\\', '/')
    .replace(/^\/+/, '');
  const inside = normalize(root).replace(/[\\/]+$/, '') + sep;
  const file = join(inside, path);
  return file.startsWith(inside) && file !== inside ? file : null;
}
