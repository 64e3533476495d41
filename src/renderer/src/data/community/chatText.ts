/** The maximum length of a message, in code points. */
export const CHAT_MAX_CHARS = 500;
const MAX_LINES = 7;
const MAX_QUOTE_LENGTH = 120;

/** The length of a text in Unicode code points. An emoji counts as one or a few, as on the server. */
export const codePointLength = (text: string): number => Array.from(text).length;
export const truncateByCodePoints = (text: string, maxLength: number): string =>
  Array.from(text).slice(0, maxLength).join('');

/** Returns at most `maxLength` characters of a text. "" if `raw` isn't a text. */
export const clipText = (raw: unknown, maxLength: number): string =>
  typeof raw === 'string' ? raw.slice(0, maxLength) : '';

/** Replaces line breaks and repeated spaces by single spaces. */
export const collapseSpaces = (text: string | null | undefined): string =>
  (text ?? '').replace(/\s+/g, ' ').trim();

// oxlint-disable-next-line no-control-regex -- Unicode counts these control characters as line breaks
const LINE_BREAKS = /\r\n|[\r\n\u000b\u000c\u0085\u2028\u2029]/g;
/**
 * Invisible characters that hide text or reverse its direction. The zero-width joiner isn't included, because
 * emoji need it.
 */
const INVISIBLE = /[\u200b\u200c\u200e\u200f\u202a-\u202e\u2060-\u2064\u2066-\u2069\ufeff\u00ad]/g;

/**
 * Cleans a message before it is sent. Removes invisible characters and repeated empty lines. Joins all lines
 * after the sixth, so that there are at most seven. "" if nothing remains.
 */
export function cleanChatText(text: string): string {
  const lines = text
    .replace(LINE_BREAKS, '\n')
    .replace(INVISIBLE, '')
    .split('\n')
    .map(collapseSpaces)
    .filter((line, index, allLines) => line !== '' || (index > 0 && allLines[index - 1] !== ''));
  while (lines[0] === '') lines.shift();
  while (lines.at(-1) === '') lines.pop();
  const overflowLines = lines.slice(MAX_LINES - 1).filter((line) => line !== '');
  return (
    lines.length > MAX_LINES ? [...lines.slice(0, MAX_LINES - 1), overflowLines.join(' ')] : lines
  ).join('\n');
}

/** Shortens a message so that it can be shown as a quote in a reply. */
export function quotePreview(text: string): string {
  const line = collapseSpaces(text);
  return codePointLength(line) > MAX_QUOTE_LENGTH
    ? `${truncateByCodePoints(line, MAX_QUOTE_LENGTH).trimEnd()}…`
    : line;
}

const isSameOrMaskedWord = (sentText: string, maskedText: string) =>
  sentText === maskedText ||
  /^\*+$/.test(maskedText) ||
  (sentText.length === maskedText.length &&
    Array.from(maskedText).every(
      (character, index) => character === '*' || character === Array.from(sentText)[index],
    ));

/**
 * Returns whether both texts are the same message. In `maskedText`, the server may have replaced forbidden
 * words by asterisks, such as "what the ****".
 */
export function sameMaskedText(sentText: string, maskedText: string): boolean {
  if (sentText === maskedText) return true;
  const sentWords = collapseSpaces(sentText).split(' ');
  const maskedWords = collapseSpaces(maskedText).split(' ');
  return (
    sentWords.length === maskedWords.length &&
    sentWords.every((word, index) => isSameOrMaskedWord(word, maskedWords[index] ?? ''))
  );
}
