import type { TextKey } from './textKeys.ts';
import type { TextValues, Translator } from './translator.ts';

/** What state holds of a text, so that an open dialog follows a change of language. */
export interface Message {
  key: TextKey;
  values?: TextValues;
}

export const messageText = (t: Translator, { key, values }: Message) => t(key, values);
