import type { TextKey } from './textKeys.ts';
import type { TextValues, Translator } from './translator.ts';

/** What state holds of a text, so that an open dialog follows a change of language: its key, or a server's own words. */
export type Message = { key: TextKey; values?: TextValues } | { words: string };

export const messageText = (t: Translator, message: Message) =>
  'words' in message ? message.words : t(message.key, message.values);
