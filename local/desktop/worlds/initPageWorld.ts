import type { Callable, createWorldBridge } from './createWorldBridge.ts';
import type { guardPermissions } from './guardPermissions.ts';

/**
 * Runs first in every frame, among the page's own code. It waits for the event `connectEvent`, with which the
 * preload script's world passes the node for their messages (see `createWorldBridge`). This happens before
 * any code of the page runs. The event's name is random, so the page can't guess it.
 *
 * This function is sent to pages as source code.
 */
export const initPageWorld = (
  connectEvent: string,
  createBridge: typeof createWorldBridge,
  guardPage: typeof guardPermissions,
): void => {
  const freeze = (value: unknown) => {
    if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return;
    for (const child of Object.values(Object.freeze(value))) freeze(child);
  };
  const expose: Callable = (name, api) => {
    if ((name as string) in globalThis) {
      throw new Error('Cannot bind an API on top of an existing property on the window object');
    }
    freeze(api);
    Object.defineProperty(globalThis, name as string, { value: api, enumerable: true });
  };
  const connect = (event: Event) => {
    event.stopImmediatePropagation();
    const node = (event as MouseEvent).relatedTarget!;
    guardPage(createBridge(node, 'to-page', 'to-preload', expose));
  };
  window.addEventListener(connectEvent, connect, { capture: true, once: true });
};
