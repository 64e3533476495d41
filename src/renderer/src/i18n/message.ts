import type { TextKey } from './textKeys.ts';
import type { TextValues, Translator } from './translator.ts';

/**
 * A text as state should store it: its key and values, not the finished text. An open dialog can then change
 * its language.
 */
export interface Message {
  key: TextKey;
  values?: TextValues;
}

export const translateMessage = (t: Translator, { key, values }: Message) => t(key, values);
