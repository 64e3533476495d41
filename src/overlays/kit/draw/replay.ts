/** Plays an animation class again: one that is already there does nothing by itself. */
export const replay = (element: Element | null | undefined, cls: string): void => {
  if (!element) return;
  element.classList.remove(cls);
  element.getBoundingClientRect();
  element.classList.add(cls);
};

const shots = new WeakMap<Element, Map<string, number>>();

/** `replay`, and takes the class away after `ms`: one that stays would start again with the next change of the element. */
export const shot = (element: Element | null | undefined, cls: string, ms: number): void => {
  if (!element) return;
  replay(element, cls);
  const pending = shots.get(element) ?? new Map<string, number>();
  shots.set(element, pending);
  clearTimeout(pending.get(cls));
  pending.set(
    cls,
    window.setTimeout(() => element.classList.remove(cls), ms),
  );
};
