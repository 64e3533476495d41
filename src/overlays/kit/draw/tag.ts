/** An element with its class and what it holds, for rows and cards that come as viewers do. */
export const tag = (name: string, cls: string, ...parts: (Node | string)[]): HTMLElement => {
  const element = document.createElement(name);
  element.className = cls;
  element.append(...parts);
  return element;
};
