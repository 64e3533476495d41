/** Creates an element with a class and its children. */
export const createElement = (name: string, cls: string, ...parts: (Node | string)[]): HTMLElement => {
  const element = document.createElement(name);
  element.className = cls;
  element.append(...parts);
  return element;
};
