/** An element of the page's own markup. A selector that finds none is a slip in that page. */
export const find = <E extends HTMLElement = HTMLElement>(
  selector: string,
  within: ParentNode = document,
): E => {
  const element = within.querySelector<E>(selector);
  if (!element) throw new Error(`Nothing in this page matches ${selector}`);
  return element;
};
