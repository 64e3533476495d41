import { soundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The overlay texts that name its prizes until the streamer does. */
export const WHEEL_PRIZES = [
  'prize.x2gift',
  'prize.shoutout',
  'prize.nothing',
  'prize.freeSkip',
  'prize.doubleDamage',
  'prize.pickSong',
] as const;

export const wheel = defineWidget({
  kind: 'wheel',
  width: 620,
  height: 720,
  accent: '#ffc45e',
  library: {
    order: 13,
    group: 'play',
    name: 'Spin Wheel',
    desc: 'A gift spins the wheel and one of your prizes wins. Weighted, animated, with a winner banner.',
  },
  settings: {
    auto: { type: 'switch', def: true, off: ['off', '0'], labels: { off: 'wheel.optAlwaysOn' } },
    title: { type: 'text', def: '' },
    spin: { type: 'number', def: 6500, min: 1500, max: 30000 },
    hold: { type: 'number', def: 3200, min: 800, max: 60000 },
    per: { type: 'choice', def: 'combo', options: ['combo', 'gift'] },
    queue: { type: 'switch', def: true, off: ['off', '0'] },
    who: { type: 'switch', def: true, off: ['off', '0'] },
    tick: { type: 'switch', def: true, off: ['off', '0'] },
    idle: { type: 'switch', def: true, off: ['off', '0'] },
    barker: { type: 'switch', def: true, off: ['off', '0'] },
    tent: { type: 'switch', def: true, off: ['off', '0'] },
    bulbs: { type: 'switch', def: true, off: ['off', '0'] },
    accent: { type: 'color', def: '#ffc45e' },
    text: { type: 'color', def: '#ffffff' },
    ...soundSettings(true),
    gift: { type: 'gift', def: 0, hidden: true },
    min: { type: 'number', def: 0, min: 0, max: 1000000, hidden: true },
    wg: { type: 'game', hidden: true },
    n: { type: 'number', def: 6, min: 2, max: 16, hidden: true },
  },
});
