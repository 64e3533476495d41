/** Returns the messages that aren't empty. If all of them are, returns `fallback`. */
export const getTickerMessages = (
  messageFields: readonly string[],
  count: number,
  fallback: string,
): readonly string[] => {
  const filled = messageFields.slice(0, count).flatMap((slot) => slot.trim() || []);
  return filled.length > 0 ? filled : [fallback];
};

/** Spaces and punctuation that would look odd before the "…". */
const TRAILING_PUNCTUATION = /[\s,.;:!?—–-]+$/;
const MAX_CUT_LETTERS = 300;

/** Shortens a message until it fits. Removes whole words, and only cuts into the last one that is left. */
export const shortenMessage = (message: string, hasSpaceFor: (text: string) => boolean): string => {
  if (hasSpaceFor(message)) return message;
  const words = message.split(/\s+/);
  let shortened = message;
  while (words.length > 1 && !hasSpaceFor(shortened)) {
    words.pop();
    shortened = `${words.join(' ').replace(TRAILING_PUNCTUATION, '')}…`;
  }
  if (hasSpaceFor(shortened)) return shortened;
  const letters = Array.from(new Intl.Segmenter().segment(words[0] ?? ''), ({ segment }) => segment);
  for (let cut = 0; cut < MAX_CUT_LETTERS && letters.length > 1 && !hasSpaceFor(shortened); cut++) {
    letters.pop();
    shortened = `${letters.join('')}…`;
  }
  return shortened;
};
