/**
 * Builds HTML elements and finds existing ones by id. `createElement` assigns properties directly,
 * but handles `style` and `data` separately.
 */
type Properties<Tag extends keyof HTMLElementTagNameMap> = Omit<
  Partial<HTMLElementTagNameMap[Tag]>,
  'style'
> & {
  style?: Record<string, string>;
  data?: Record<string, string>;
};
type Child = Node | string | null | false;

/** Creates an HTML element: `createElement('button', { title: 'Undo', onclick: undo }, '↶')`. */
export function createElement<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  { style, data, ...properties }: Properties<Tag>,
  ...children: Child[]
): HTMLElementTagNameMap[Tag] {
  const element = Object.assign(document.createElement(tag), properties);
  // `setProperty` also takes custom properties such as `--from`, which plain assignment would not
  // set.
  for (const [name, value] of Object.entries(style ?? {})) element.style.setProperty(name, value);
  Object.assign(element.dataset, data);
  // `append` would turn null into the text "null".
  element.append(...children.filter((child) => child !== null && child !== false));
  return element;
}

export const getElement = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;
