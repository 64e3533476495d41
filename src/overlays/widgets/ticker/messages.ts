/** Those that say something, in their order; `usual` when none does. */
export const messagesOf = (slots: readonly string[], count: number, usual: string): readonly string[] => {
  const filled = slots.slice(0, count).flatMap((slot) => slot.trim() || []);
  return filled.length > 0 ? filled : [usual];
};

/** What would look lost before the "…" */
const LOOSE_END = /[\s,.;:!?—–-]+$/;
const MOST_LETTERS = 300;

/** Cuts a message between words until it fits, and inside a word only when there is but one. */
export const shorten = (message: string, fits: (text: string) => boolean): string => {
  if (fits(message)) return message;
  const words = message.split(/\s+/);
  let shown = message;
  while (words.length > 1 && !fits(shown)) {
    words.pop();
    shown = `${words.join(' ').replace(LOOSE_END, '')}…`;
  }
  if (fits(shown)) return shown;
  const letters = Array.from(new Intl.Segmenter().segment(words[0] ?? ''), ({ segment }) => segment);
  for (let cut = 0; cut < MOST_LETTERS && letters.length > 1 && !fits(shown); cut++) {
    letters.pop();
    shown = `${letters.join('')}…`;
  }
  return shown;
};
