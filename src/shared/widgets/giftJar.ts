import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const giftJar = defineWidget({
  kind: 'gift_jar',
  width: 420,
  height: 580,
  accent: '#4fd8f5',
  library: {
    order: 16,
    group: 'viewers',
    name: 'Gift Jar',
    desc: 'Every gift drops that viewer’s face into a jar. It fills up, then spills and starts again.',
  },
  settings: {
    /** What drops a token: each gift, or a number of diamonds. */
    mode: { type: 'choice', def: 'gift', options: ['gift', 'coins'] },
    /** How many diamonds drop a token, in the mode `coins`. */
    per: { type: 'number', def: 10, min: 1 },
    /** How many tokens fill the jar. */
    cap: { type: 'number', def: 60, min: 6, max: 140 },
    label: { type: 'text', def: '', okey: 'gift_jar.label' },
    /** Shows how many tokens are in the jar. */
    count: { type: 'switch', def: true },
    /** Empties the jar when it is full. */
    empty: { type: 'switch', def: true },
    color: { type: 'color', def: '#4fd8f5', accent: true },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when the jar is full. */
    fa: { type: 'action' },
    ...createSoundSettings(true),
    /** How many tokens one gift event may drop. */
    max: { type: 'number', def: 8, min: 1, max: 40, hidden: true },
  },
});
