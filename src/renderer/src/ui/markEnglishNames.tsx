import type { ReactNode } from 'react';

// The words "viewers", "likes", "gifts" and "diamonds" are included because the streamer types them into a
// widget's setting, which only accepts them in English.
const ENGLISH_NAMES = /(TikTok(?: LIVE)?(?: Studio)?|Studio(?: Mode)?|\b(?:viewers|likes|gifts|diamonds)\b)/;

/**
 * Marks names in a text as English. Needed for texts that CSS shows in capitals: in Turkish, "TikTok" would
 * become "TİKTOK".
 */
export const markEnglishNames = (text: ReactNode): ReactNode =>
  typeof text === 'string' && ENGLISH_NAMES.test(text)
    ? text.split(ENGLISH_NAMES).map((part, index) =>
        index % 2 === 1 ? (
          // oxlint-disable-next-line react/no-array-index-key -- pieces of one text keep their order
          <span key={index} lang="en">
            {part}
          </span>
        ) : (
          part
        ),
      )
    : text;
