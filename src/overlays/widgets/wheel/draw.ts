/**
 * Builds an SVG element with its attributes and children. The namespace is needed: the browser
 * doesn't draw a `circle` made with plain `createElement`.
 */
const SVG = 'http://www.w3.org/2000/svg';

/** One shape of a vector drawing. */
export const draw = <K extends keyof SVGElementTagNameMap>(
  tag: K,
  attributes: Readonly<Record<string, string | number>> = {},
  ...inside: (Element | string)[]
): SVGElementTagNameMap[K] => {
  const element = document.createElementNS(SVG, tag);
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, String(value));
  element.append(...inside);
  return element;
};
