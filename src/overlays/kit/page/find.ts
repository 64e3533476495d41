/** Returns the element of the page's markup that matches the selector. Throws if there is none. */
export const find = <E extends HTMLElement = HTMLElement>(
  selector: string,
  within: ParentNode = document,
): E => {
  const element = within.querySelector<E>(selector);
  if (!element) throw new Error(`Nothing in this page matches ${selector}`);
  return element;
};
