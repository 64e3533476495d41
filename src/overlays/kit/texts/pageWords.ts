import type { TextKey } from './catalogue.ts';
import { type Vars, lookup } from './words.ts';

/** A template's pieces: words, and the names of its placeholders in between. */
const piecesOf = (key: TextKey): string[] => (lookup(key) ?? key).split(/\{(\w+)\}/g);

/** As `Vars`, but an element may stand where a word would. */
export type ElementVars = Readonly<Record<string, Vars[string] | Node>>;

const valueOf = <V>(vars: Readonly<Record<string, V>>, name: string): V | undefined =>
  Object.hasOwn(vars, name) ? vars[name] : undefined;

/**
 * Appends a text to an element, in the language's own word order. A placeholder's value may be an element, such as
 * a handle in bold, so that a viewer's name never passes through markup.
 */
export const tInto = <E extends Element | null | undefined>(
  element: E,
  key: TextKey,
  vars: ElementVars = {},
): E => {
  if (!element) return element;
  for (const [i, piece] of piecesOf(key).entries()) {
    const value = i % 2 === 0 ? piece : (valueOf(vars, piece) ?? `{${piece}}`);
    if (value !== '') element.append(value instanceof Node ? value : String(value));
  }
  return element;
};

export const escapeMarkup = (text: string): string =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/** For the rare place that only takes markup: the values must be escaped already. Elsewhere use `tInto`. */
export const tHtml = (key: TextKey, vars: Vars = {}): string =>
  piecesOf(key)
    .map((piece, i) => {
      if (i % 2 === 0) return escapeMarkup(piece);
      return String(valueOf(vars, piece) ?? escapeMarkup(`{${piece}}`));
    })
    .join('');

/**
 * Puts the page's language into markup: `data-wk` names the key of an element's text, `data-wk-html` of its markup,
 * `data-wk-attr` of attributes (`title:key1,aria-label:key2`). What no catalogue has stays as written.
 */
export const applyText = (scope: ParentNode = document): void => {
  const each = (attribute: string, put: (element: Element, value: string) => void) => {
    for (const element of scope.querySelectorAll(`[${attribute}]`))
      put(element, element.getAttribute(attribute) ?? '');
  };
  each('data-wk', (element, key) => {
    const text = lookup(key);
    if (text !== undefined) element.textContent = text;
  });
  each('data-wk-html', (element, key) => {
    const markup = lookup(key);
    if (markup !== undefined) element.innerHTML = markup;
  });
  each('data-wk-attr', (element, list) => {
    for (const pair of list.split(',')) {
      const [attribute, key, ...more] = pair.split(':').map((part) => part.trim());
      const text = attribute && key && more.length === 0 ? lookup(key) : undefined;
      if (attribute && text !== undefined) element.setAttribute(attribute, text);
    }
  });
};
