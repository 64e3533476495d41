import type { TextKey } from './textKeys.ts';
import type { TextValues, Translator } from './translator.ts';

/**
 * The text for the code with which a service refuses: it lies beside `otherwise`, under the code's own name. For
 * `too-long` and `community.failed.unavailable` that is `community.failed.tooLong`.
 */
export function errorCodeText(t: Translator, code: string, otherwise: TextKey, values?: TextValues): string {
  const name = code.replace(/-([a-z])/g, (_, letter: string) => letter.toUpperCase());
  const key = `${otherwise.slice(0, otherwise.lastIndexOf('.'))}.${name}`;
  return t(/^[a-z]+$/i.test(name) && t.has(key) ? key : otherwise, values);
}
