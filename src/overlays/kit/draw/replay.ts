/** Plays an animation class again: one that is already there does nothing by itself. */
export const replay = (element: Element | null | undefined, cls: string): void => {
  if (!element) return;
  element.classList.remove(cls);
  element.getBoundingClientRect();
  element.classList.add(cls);
};
