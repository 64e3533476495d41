import type { TextKey } from './textKeys.ts';
import type { TextValues, Translator } from './translator.ts';

/**
 * The text for an error code from a service. Its key has the same parent as `fallbackKey` and ends with the
 * code in camel case. Example: for the code `too-long` and the fallback `community.failed.unavailable`, this
 * is the text at `community.failed.tooLong`. Without such a text, the fallback is used.
 */
export function errorCodeText(
  t: Translator,
  code: string,
  fallbackKey: TextKey,
  values?: TextValues,
): string {
  const camelCaseCode = code.replace(/-([a-z])/g, (_, letter: string) => letter.toUpperCase());
  const textKey = `${fallbackKey.slice(0, fallbackKey.lastIndexOf('.'))}.${camelCaseCode}`;
  return t(/^[a-z]+$/i.test(camelCaseCode) && t.has(textKey) ? textKey : fallbackKey, values);
}
