import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The names of the prizes until the streamer changes them, as keys of the overlay texts. */
export const SLOT_PRIZES = [
  'prize.x2gift',
  'prize.shoutout',
  'prize.freeSkip',
  'prize.doubleDamage',
  'prize.pickSong',
  'prize.mysteryBox',
  'prize.instantWin',
  'prize.nothing',
] as const;

export const slots = defineWidget({
  kind: 'slots',
  width: 600,
  height: 560,
  accent: '#ff4d6d',
  library: {
    order: 20,
    group: 'play',
    name: 'Slot Machine',
    desc: 'A gift pulls the lever; three reels land three of a kind and that prize’s action fires.',
  },
  settings: {
    /** Hides the widget while it has nothing to show. */
    auto: { type: 'switch', def: true, labels: { off: 'common.optAlwaysOn' }, label: 'common.autoHide' },
    title: { type: 'text', def: '' },
    /** How long the reels turn, in ms. */
    spin: { type: 'number', def: 2600, min: 1200, max: 12000 },
    /** How long the prize is shown, in ms. */
    hold: { type: 'number', def: 3000, min: 800, max: 60000, label: 'common.hold' },
    /** What starts a spin: each finished streak, or each single gift. */
    per: {
      type: 'choice',
      def: 'combo',
      options: ['combo', 'gift'],
      labels: { combo: 'common.optCombo', gift: 'common.optGift' },
      label: 'common.per',
    },
    /** Whether a gift that comes while the reels are turning starts the next spin. If not, it is ignored. */
    queue: { type: 'switch', def: true, label: 'common.queue' },
    /** Names the viewer for whom the reels turn. */
    who: { type: 'switch', def: true, label: 'common.who' },
    /** Shows a lever beside the machine, which the gift pulls. */
    lever: { type: 'switch', def: true },
    color: { type: 'color', def: '#ff4d6d', accent: true },
    ...createSoundSettings(true),
    /** How many prizes there are. */
    n: { type: 'number', def: 6, min: 2, max: 8, hidden: true },
    wg: { type: 'game', hidden: true },
    /** The gift that starts a spin; 0 for any. */
    gift: { type: 'gift', def: 0, hidden: true },
    /** Only used if any gift starts a spin (`gift` is 0): how many diamonds a streak must be worth. */
    min: { type: 'number', def: 0, min: 0, max: 100000000, hidden: true },
  },
});
