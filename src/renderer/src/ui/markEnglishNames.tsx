import type { ReactNode } from 'react';

// The last four are words to be typed: a widget's setting takes them in English only.
const NAMES = /(TikTok(?: LIVE)?(?: Studio)?|Studio(?: Mode)?|\b(?:viewers|likes|gifts|diamonds)\b)/;

/** For texts that a style turns into capitals: names in them stay English, or Turkish makes "TİKTOK" of one. */
export const englishNames = (text: ReactNode): ReactNode =>
  typeof text === 'string' && NAMES.test(text)
    ? text.split(NAMES).map((piece, index) =>
        index % 2 === 1 ? (
          // oxlint-disable-next-line react/no-array-index-key -- pieces of one text keep their order
          <span key={index} lang="en">
            {piece}
          </span>
        ) : (
          piece
        ),
      )
    : text;
