import type { AnyFunction, shareFunctionsWithOtherScript } from './shareFunctionsWithOtherScript.ts';
import type { addPermissionChecksToBrowserApis } from './addPermissionChecksToBrowserApis.ts';

/**
 * The page's end of the connection to its preload script. It runs in every frame before the page's own code,
 * and replaces Electron's context bridge: it adds the preload script's APIs to the page's global variables.
 *
 * The preload script dispatches an event when it is ready. With this event, it passes a DOM node that isn't
 * in the document. Both ends then send each other messages as events on this node (see
 * `shareFunctionsWithOtherScript`). The first event's name is random, so the page's code can't guess it.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const connectPageToPreloadScript = (
  preloadReadyEventName: string,
  shareFunctions: typeof shareFunctionsWithOtherScript,
  guardPagePermissions: typeof addPermissionChecksToBrowserApis,
): void => {
  const freeze = (value: unknown) => {
    if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return;
    for (const child of Object.values(Object.freeze(value))) freeze(child);
  };
  const exposePreloadApi: AnyFunction = (name, api) => {
    if ((name as string) in globalThis) {
      throw new Error('Cannot bind an API on top of an existing property on the window object');
    }
    freeze(api);
    Object.defineProperty(globalThis, name as string, { value: api, enumerable: true });
  };
  const connectToPreloadScript = (event: Event) => {
    event.stopImmediatePropagation();
    const node = (event as MouseEvent).relatedTarget!;
    guardPagePermissions(shareFunctions(node, 'to-page', 'to-preload', exposePreloadApi));
  };
  window.addEventListener(preloadReadyEventName, connectToPreloadScript, { capture: true, once: true });
};
