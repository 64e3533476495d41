import type { Callable, createCrossing } from './crossing.ts';
import type { guardPage } from './guards.ts';

/**
 * First thing in every frame, in the page's own world: waits for the other world to hand over the node that both
 * talk through, which happens before any code of the page. Sent to pages as source.
 */
export const enterPageWorld = (
  door: string,
  openCrossing: typeof createCrossing,
  guard: typeof guardPage,
): void => {
  const freeze = (value: unknown) => {
    if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return;
    for (const part of Object.values(Object.freeze(value))) freeze(part);
  };
  const expose: Callable = (name, api) => {
    if ((name as string) in globalThis) {
      throw new Error('Cannot bind an API on top of an existing property on the window object');
    }
    freeze(api);
    Object.defineProperty(globalThis, name as string, { value: api, enumerable: true });
  };
  const enter = (event: Event) => {
    event.stopImmediatePropagation();
    const node = (event as MouseEvent).relatedTarget!;
    guard(openCrossing(node, 'to-page', 'to-preload', expose));
  };
  window.addEventListener(door, enter, { capture: true, once: true });
};
