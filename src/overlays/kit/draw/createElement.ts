/** Creates an element: `createElement('b', 'name', 'Mia')` is `<b class="name">Mia</b>`. */
export const createElement = (name: string, cls: string, ...children: (Node | string)[]): HTMLElement => {
  const element = document.createElement(name);
  element.className = cls;
  element.append(...children);
  return element;
};
