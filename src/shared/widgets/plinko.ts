import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The names of the prizes until the streamer changes them, as keys of the overlay texts. */
export const PLINKO_PRIZES = [
  'prize.shoutout',
  'prize.x2gift',
  'prize.nothing',
  'prize.jackpot',
  'prize.freeSkip',
  'prize.pickSong',
  'prize.doubleDamage',
  'prize.spinAgain',
  'prize.mysteryBox',
] as const;

export const plinko = defineWidget({
  kind: 'plinko',
  width: 560,
  height: 720,
  accent: '#ffc45e',
  library: {
    order: 19,
    group: 'play',
    name: 'Gift Plinko',
    desc: 'A gift drops the viewer’s ball through a peg board into a prize bucket that can fire an in-game action.',
  },
  settings: {
    /** Hides the widget while it has nothing to show. */
    auto: { type: 'switch', def: true, labels: { off: 'common.optAlwaysOn' }, label: 'common.autoHide' },
    title: { type: 'text', def: '' },
    /** How long the ball falls, in ms. */
    drop: { type: 'number', def: 3000, min: 1200, max: 10000 },
    /** How long the prize is shown, in ms. */
    hold: { type: 'number', def: 2600, min: 800, max: 60000, label: 'common.hold' },
    /**
     * How many rows of pegs the board has. The widget adjusts this a little, so that the ball can reach every
     * prize.
     */
    rows: { type: 'number', def: 9, min: 6, max: 14 },
    /** What the ball shows: the viewer's profile picture, the gift's picture, or nothing. */
    ball: {
      type: 'choice',
      def: 'avatar',
      options: ['avatar', 'gift', 'plain'],
      labels: { gift: 'plinko.optGiftArt' },
    },
    /** What drops a ball: each finished streak, or each single gift. */
    per: {
      type: 'choice',
      def: 'combo',
      options: ['combo', 'gift'],
      labels: { combo: 'common.optCombo', gift: 'common.optGift' },
      label: 'common.per',
    },
    /** Whether a gift that comes while a ball is falling drops the next one. If not, it is ignored. */
    queue: { type: 'switch', def: true, label: 'common.queue' },
    /** Names the viewer above the prize. */
    who: { type: 'switch', def: true, label: 'common.who' },
    color: { type: 'color', def: '#ffc45e', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
    /** How many prizes there are. */
    n: { type: 'number', def: 7, min: 3, max: 9, hidden: true },
    wg: { type: 'game', hidden: true },
    /** The gift that drops a ball; 0 for any. */
    gift: { type: 'gift', def: 0, hidden: true },
    /** Only used if any gift drops a ball (`gift` is 0): how many diamonds a streak must be worth. */
    min: { type: 'number', def: 0, min: 0, max: 100000000, hidden: true },
  },
});
