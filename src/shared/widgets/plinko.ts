import { soundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The overlay texts that name its prizes until the streamer does. */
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
    auto: { type: 'switch', def: true, labels: { off: 'common.optAlwaysOn' }, label: 'common.autoHide' },
    title: { type: 'text', def: '' },
    drop: { type: 'number', def: 3000, min: 1200, max: 10000 },
    hold: { type: 'number', def: 2600, min: 800, max: 60000, label: 'common.hold' },
    rows: { type: 'number', def: 9, min: 6, max: 14 },
    ball: {
      type: 'choice',
      def: 'avatar',
      options: ['avatar', 'gift', 'plain'],
      labels: { gift: 'plinko.optGiftArt' },
    },
    per: {
      type: 'choice',
      def: 'combo',
      options: ['combo', 'gift'],
      labels: { combo: 'common.optCombo', gift: 'common.optGift' },
      label: 'common.per',
    },
    queue: { type: 'switch', def: true, label: 'common.queue' },
    who: { type: 'switch', def: true, label: 'common.who' },
    color: { type: 'color', def: '#ffc45e', accent: true, label: 'common.color' },
    ...soundSettings(true),
    n: { type: 'number', def: 7, min: 3, max: 9, hidden: true },
    wg: { type: 'game', hidden: true },
    gift: { type: 'gift', def: 0, hidden: true },
    min: { type: 'number', def: 0, min: 0, max: 100000000, hidden: true },
  },
});
