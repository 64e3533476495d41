export const CHAT_MAX_CHARS = 500;
const MOST_LINES = 7;
const PREVIEW = 120;

export const codePointLength = (text: string): number => Array.from(text).length;
export const truncateToCodePoints = (text: string, length: number): string =>
  Array.from(text).slice(0, length).join('');

/** "" for anything but a text. */
export const clipText = (raw: unknown, length: number): string =>
  typeof raw === 'string' ? raw.slice(0, length) : '';

export const collapseSpaces = (text: string | null | undefined): string =>
  (text ?? '').replace(/\s+/g, ' ').trim();

// oxlint-disable-next-line no-control-regex -- Unicode counts them as line breaks
const LINE_BREAKS = /\r\n|[\r\n\u000b\u000c\u0085\u2028\u2029]/g;
/** They turn or hide text. The joiner inside emoji isn't among them. */
const INVISIBLE = /[\u200b\u200c\u200e\u200f\u202a-\u202e\u2060-\u2064\u2066-\u2069\ufeff\u00ad]/g;

/** What is sent: no hidden signs, no walls of empty lines, at most seven lines. "" is nothing to send. */
export function cleanChatText(text: string): string {
  const lines = text
    .replace(LINE_BREAKS, '\n')
    .replace(INVISIBLE, '')
    .split('\n')
    .map(collapseSpaces)
    .filter((line, index, all) => line !== '' || (index > 0 && all[index - 1] !== ''));
  while (lines[0] === '') lines.shift();
  while (lines.at(-1) === '') lines.pop();
  const rest = lines.slice(MOST_LINES - 1).filter((line) => line !== '');
  return (lines.length > MOST_LINES ? [...lines.slice(0, MOST_LINES - 1), rest.join(' ')] : lines).join('\n');
}

/** A message as an answer quotes it. */
export function quotePreview(text: string): string {
  const line = collapseSpaces(text);
  return codePointLength(line) > PREVIEW ? `${truncateToCodePoints(line, PREVIEW).trimEnd()}…` : line;
}

const isMasked = (sent: string, stored: string) =>
  sent === stored ||
  /^\*+$/.test(stored) ||
  (sent.length === stored.length &&
    Array.from(stored).every((sign, at) => sign === '*' || sign === Array.from(sent)[at]));

/** Whether the stored text is the one that was sent, with words that the server has starred out. */
export function sameMaskedText(sent: string, stored: string): boolean {
  if (sent === stored) return true;
  const words = collapseSpaces(sent).split(' ');
  const starred = collapseSpaces(stored).split(' ');
  return words.length === starred.length && words.every((word, at) => isMasked(word, starred[at] ?? ''));
}
