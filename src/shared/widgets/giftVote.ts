import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const giftVote = defineWidget({
  kind: 'gift_vote',
  width: 640,
  height: 420,
  accent: '#1cb0f6',
  library: {
    order: 28,
    group: 'play',
    name: 'Gift Vote',
    desc: 'A poll viewers vote in with gifts. Each option has its own gift; the winner can fire an in-game action.',
  },
  settings: {
    /** The question above the options. */
    q: { type: 'text', def: '', okey: 'gift_vote.q' },
    /** How many options there are. Option 1 has the settings `o1` (text), `g1` (gift) and `a1` (action). */
    n: { type: 'choice', def: '2', options: ['2', '3', '4'], symbols: { '2': '2', '3': '3', '4': '4' } },
    o1: {
      type: 'text',
      short: true,
      def: '',
      okey: 'gift_vote.o1',
      label: 'giftVote.option',
      labelVars: { n: 1 },
    },
    g1: { type: 'gift', def: 5655, label: 'giftVote.gift', labelVars: { n: 1 } },
    o2: {
      type: 'text',
      short: true,
      def: '',
      okey: 'gift_vote.o2',
      label: 'giftVote.option',
      labelVars: { n: 2 },
    },
    g2: { type: 'gift', def: 5269, label: 'giftVote.gift', labelVars: { n: 2 } },
    o3: {
      type: 'text',
      short: true,
      def: '',
      okey: 'gift_vote.o3',
      label: 'giftVote.option',
      labelVars: { n: 3 },
      showIf: { param: 'n', in: ['3', '4'] },
    },
    g3: {
      type: 'gift',
      def: 5487,
      label: 'giftVote.gift',
      labelVars: { n: 3 },
      showIf: { param: 'n', in: ['3', '4'] },
    },
    o4: {
      type: 'text',
      short: true,
      def: '',
      okey: 'gift_vote.o4',
      label: 'giftVote.option',
      labelVars: { n: 4 },
      showIf: { param: 'n', in: ['4'] },
    },
    g4: {
      type: 'gift',
      def: 5879,
      label: 'giftVote.gift',
      labelVars: { n: 4 },
      showIf: { param: 'n', in: ['4'] },
    },
    wg: { type: 'game', label: 'common.game' },
    a1: { type: 'action', short: true, label: 'giftVote.action', labelVars: { n: 1 } },
    a2: { type: 'action', short: true, label: 'giftVote.action', labelVars: { n: 2 } },
    a3: {
      type: 'action',
      short: true,
      label: 'giftVote.action',
      labelVars: { n: 3 },
      showIf: { param: 'n', in: ['3', '4'] },
    },
    a4: {
      type: 'action',
      short: true,
      label: 'giftVote.action',
      labelVars: { n: 4 },
      showIf: { param: 'n', in: ['4'] },
    },
    /** What a gift counts: its value in diamonds, or one vote. */
    mode: { type: 'choice', def: 'coins', options: ['coins', 'count'] },
    /** How long a poll lasts, in seconds; 0 for no limit. */
    secs: { type: 'number', def: 60, min: 0, max: 3600 },
    /** How long the result is shown, in seconds. With 0, it stays until a viewer votes in the next poll. */
    gap: { type: 'number', def: 10, min: 0, max: 600 },
    color: { type: 'color', def: '#1cb0f6', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
