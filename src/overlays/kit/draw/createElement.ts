/** Creates an element: `createElement('b', 'name', 'Mia')` is `<b class="name">Mia</b>`. */
export const createElement = (
  tagName: string,
  className: string,
  ...children: (Node | string)[]
): HTMLElement => {
  const element = document.createElement(tagName);
  element.className = className;
  element.append(...children);
  return element;
};
