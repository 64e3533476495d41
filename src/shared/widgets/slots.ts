import { soundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The overlay texts that name its prizes until the streamer does. */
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
    auto: { type: 'switch', def: true, labels: { off: 'common.optAlwaysOn' }, label: 'common.autoHide' },
    title: { type: 'text', def: '' },
    spin: { type: 'number', def: 2600, min: 1200, max: 12000 },
    hold: { type: 'number', def: 3000, min: 800, max: 60000, label: 'common.hold' },
    per: {
      type: 'choice',
      def: 'combo',
      options: ['combo', 'gift'],
      labels: { combo: 'common.optCombo', gift: 'common.optGift' },
      label: 'common.per',
    },
    queue: { type: 'switch', def: true, label: 'common.queue' },
    who: { type: 'switch', def: true, label: 'common.who' },
    lever: { type: 'switch', def: true },
    color: { type: 'color', def: '#ff4d6d', accent: true },
    ...soundSettings(true),
    n: { type: 'number', def: 6, min: 2, max: 8, hidden: true },
    wg: { type: 'game', hidden: true },
    gift: { type: 'gift', def: 0, hidden: true },
    min: { type: 'number', def: 0, min: 0, max: 100000000, hidden: true },
  },
});
