import type { TextKey } from './catalogue.ts';
import { type TextValues, findText } from './translator.ts';

/**
 * Splits a text at its placeholders: "TO {who}!" gives "TO ", "who", "!". Every second part is a placeholder.
 */
const splitAtPlaceholders = (key: TextKey): string[] => (findText(key) ?? key).split(/\{(\w+)\}/g);

/** Like `TextValues`, but a value may also be an element. */
export type ElementValues = Readonly<Record<string, TextValues[string] | Node>>;

const getValue = <V>(values: Readonly<Record<string, V>>, name: string): V | undefined =>
  Object.hasOwn(values, name) ? values[name] : undefined;

/**
 * Appends a text to an element. The values may be elements, such as a viewer's name in bold. Each stands
 * where the page's language wants it, and a name is never parsed as markup.
 */
export const tInto = <E extends Element | null | undefined>(
  element: E,
  key: TextKey,
  values: ElementValues = {},
): E => {
  if (!element) return element;
  for (const [i, textOrPlaceholder] of splitAtPlaceholders(key).entries()) {
    const value =
      i % 2 === 0 ? textOrPlaceholder : (getValue(values, textOrPlaceholder) ?? `{${textOrPlaceholder}}`);
    if (value !== '') element.append(value instanceof Node ? value : String(value));
  }
  return element;
};

export const escapeMarkup = (text: string): string =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/**
 * Returns a text as markup. The values must already be escaped, so prefer `tInto` wherever it can be used.
 */
export const tHtml = (key: TextKey, escapedValues: TextValues = {}): string =>
  splitAtPlaceholders(key)
    .map((textOrPlaceholder, i) => {
      if (i % 2 === 0) return escapeMarkup(textOrPlaceholder);
      return String(getValue(escapedValues, textOrPlaceholder) ?? escapeMarkup(`{${textOrPlaceholder}}`));
    })
    .join('');

/**
 * Translates markup. An element names its texts in one of these attributes:
 * - `data-wk="key"`: the element's text.
 * - `data-wk-html="key"`: the element's markup.
 * - `data-wk-attr="title:key1,aria-label:key2"`: the element's attributes.
 * If a key is unknown, the English text of the markup stays.
 */
export const applyText = (scope: ParentNode = document): void => {
  const translateEach = (attribute: string, translate: (element: Element, value: string) => void) => {
    for (const element of scope.querySelectorAll(`[${attribute}]`))
      translate(element, element.getAttribute(attribute) ?? '');
  };
  translateEach('data-wk', (element, key) => {
    const text = findText(key);
    if (text !== undefined) element.textContent = text;
  });
  translateEach('data-wk-html', (element, key) => {
    const markup = findText(key);
    if (markup !== undefined) element.innerHTML = markup;
  });
  translateEach('data-wk-attr', (element, list) => {
    for (const pair of list.split(',')) {
      const [attribute, key, ...more] = pair.split(':').map((part) => part.trim());
      const text = attribute && key && more.length === 0 ? findText(key) : undefined;
      if (attribute && text !== undefined) element.setAttribute(attribute, text);
    }
  });
};
