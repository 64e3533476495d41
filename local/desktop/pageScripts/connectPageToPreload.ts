import type { AnyFunction, createPreloadBridge } from './createPreloadBridge.ts';
import type { guardPermissions } from './guardPermissions.ts';

/**
 * The page's end of the connection to its preload script. It runs in every frame before the page's own code,
 * and waits for the event `connectEvent`. With this event, the preload script passes a hidden node, on which
 * both send each other messages (see `createPreloadBridge`). The event's name is random, so the page's code
 * can't guess it.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const connectPageToPreload = (
  connectEvent: string,
  createBridge: typeof createPreloadBridge,
  guardPagePermissions: typeof guardPermissions,
): void => {
  const freeze = (value: unknown) => {
    if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return;
    for (const child of Object.values(Object.freeze(value))) freeze(child);
  };
  const exposeApi: AnyFunction = (name, api) => {
    if ((name as string) in globalThis) {
      throw new Error('Cannot bind an API on top of an existing property on the window object');
    }
    freeze(api);
    Object.defineProperty(globalThis, name as string, { value: api, enumerable: true });
  };
  const connectToPreloadScript = (event: Event) => {
    event.stopImmediatePropagation();
    const node = (event as MouseEvent).relatedTarget!;
    guardPagePermissions(createBridge(node, 'to-page', 'to-preload', exposeApi));
  };
  window.addEventListener(connectEvent, connectToPreloadScript, { capture: true, once: true });
};
