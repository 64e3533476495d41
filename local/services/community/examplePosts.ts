/**
 * Holds the sample suggestions for the community board as plain data, together with the shape of
 * one entry. Nothing is computed here: ages are hours before the present, so whoever reads the
 * list has to turn them into dates. The entries run from oldest to newest, from 900 hours down to
 * 3, and are not sorted by votes.
 */
interface ExamplePost {
  /**
   * Each author, here and in `replies`, is spelled exactly like a name in `SIMULATED_MEMBERS`,
   * which `getSimulatedMember` compares letter by letter.
   */
  author: string;
  /**
   * Relative to the present, so the entries don't grow stale as fixed dates would.
   */
  hoursAgo: number;
  title: string;
  /**
   * May hold several paragraphs, separated by a blank line as in the suggestion for a quiet mode.
   */
  body: string;
  /**
   * A plain string, so the compiler doesn't catch a misspelt value. The entries use `open`,
   * `progress`, `planned`, `done` and `declined`.
   */
  status: string;
  /**
   * Set on the first entry alone; the others leave it out.
   */
  pinned?: boolean;
  /**
   * Only a total, with no record of who voted. The highest, 143, is far more than the nine
   * simulated members could give.
   */
  votes: number;
  /**
   * Pairs of author and text in the order of the conversation, without a time of their own.
   */
  replies: [author: string, body: string][];
}

/** The suggestions that the board contains from the start. */
export const EXAMPLE_POSTS: readonly ExamplePost[] = [
  {
    author: 'Nora',
    hoursAgo: 900,
    title: 'How suggestions work here',
    body: 'One idea for each suggestion, please. Vote for what you want next: we read the list from the top, and we say what became of it.',
    status: 'open',
    pinned: true,
    votes: 64,
    replies: [],
  },
  {
    author: 'mira_plays',
    hoursAgo: 410,
    title: 'Let viewers vote for the next game',
    body: 'Three games on screen, and the chat picks one while I get a glass of water. Right now I count hands in the comments.',
    status: 'progress',
    votes: 143,
    replies: [
      ['benny.live', 'Yes please. My chat never agrees, so let the numbers decide.'],
      ['Nora', 'We are building it. Three games at a time, as you say.'],
      ['aylin.k', 'Best news of the week!'],
    ],
  },
  {
    author: 'kofi.plays',
    hoursAgo: 350,
    title: 'A quiet mode for late evenings',
    body: 'All sounds half as loud after ten, without touching every widget.\n\nMy neighbour would vote for this as well.',
    status: 'planned',
    votes: 97,
    replies: [['tomasz_tv', 'As one of the night people: please.']],
  },
  {
    author: 'sofia.streams',
    hoursAgo: 300,
    title: 'Show the name of whoever sent the last gift a little longer',
    body: 'I thank people by name, and sometimes it is gone before I have finished reading it.',
    status: 'done',
    votes: 88,
    replies: [['Nora', 'You can now set it in the widget: up to ten seconds.']],
  },
  {
    author: 'hugo.enlive',
    hoursAgo: 190,
    title: 'Copy a scene to another account',
    body: 'We stream as a team of three and build everything three times.',
    status: 'open',
    votes: 41,
    replies: [],
  },
  {
    author: 'emma_ontour',
    hoursAgo: 120,
    title: 'A checklist before going live',
    body: 'Microphone, camera, link, water. I forget one of them every time.',
    status: 'open',
    votes: 35,
    replies: [['mira_plays', 'It is always the water.']],
  },
  {
    author: 'tomasz_tv',
    hoursAgo: 96,
    title: 'Let gifts order me a pizza',
    body: 'Ten roses, one slice. I think this is only fair.',
    status: 'declined',
    votes: 52,
    replies: [['Nora', 'We would love to. Our lawyers are still laughing.']],
  },
  {
    author: 'aylin.k',
    hoursAgo: 60,
    title: 'Two like goals at the same time',
    body: 'A small one for every ten minutes and a big one for the whole evening.',
    status: 'open',
    votes: 28,
    replies: [],
  },
  {
    author: 'benny.live',
    hoursAgo: 44,
    title: 'Test a gift without the sound',
    body: 'I test during the stream, and my viewers think that somebody was generous.',
    status: 'open',
    votes: 19,
    replies: [],
  },
  {
    author: 'kofi.plays',
    hoursAgo: 20,
    title: 'More hats',
    body: 'For everyone. For Puddle too.',
    status: 'open',
    votes: 17,
    replies: [['sofia.streams', 'Especially for Puddle.']],
  },
  {
    author: 'hugo.enlive',
    hoursAgo: 9,
    title: 'Remember which widget I had open in Studio',
    body: 'After a restart I always look for it again.',
    status: 'open',
    votes: 8,
    replies: [],
  },
  {
    author: 'emma_ontour',
    hoursAgo: 3,
    title: 'A word for “somebody new is here”',
    body: 'A small sound or a wave when a viewer comes for the first time.',
    status: 'open',
    votes: 4,
    replies: [],
  },
];
