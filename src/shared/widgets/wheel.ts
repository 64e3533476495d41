import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The names of the prizes until the streamer changes them, as keys of the overlay texts. */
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
    /** Hides the widget while it has nothing to show. */
    auto: { type: 'switch', def: true, offValues: ['off', '0'], labels: { off: 'wheel.optAlwaysOn' } },
    title: { type: 'text', def: '' },
    /** How long the wheel turns, in ms. */
    spin: { type: 'number', def: 6500, min: 1500, max: 30000 },
    /** How long the prize is shown, in ms. */
    hold: { type: 'number', def: 3200, min: 800, max: 60000 },
    /** What spins the wheel: each finished streak, or each single gift. */
    per: { type: 'choice', def: 'combo', options: ['combo', 'gift'] },
    /** Whether a gift that comes while the wheel is turning starts the next spin. If not, it is ignored. */
    queue: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Names the viewer beside the prize. */
    who: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Plays a click for each peg that passes the pointer. */
    tick: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Whether the wheel turns slowly between the spins. */
    idle: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Shows the showman who turns the wheel. */
    barker: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Shows a striped awning behind the title. */
    tent: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Shows blinking lamps around the wheel. */
    bulbs: { type: 'switch', def: true, offValues: ['off', '0'] },
    accent: { type: 'color', def: '#ffc45e' },
    /** The color of the prizes' names on the wheel. */
    text: { type: 'color', def: '#ffffff' },
    ...createSoundSettings(true),
    /** The gift that spins the wheel; 0 for any. */
    gift: { type: 'gift', def: 0, hidden: true },
    /** Only used if any gift spins the wheel (`gift` is 0): how many diamonds a streak must be worth. */
    min: { type: 'number', def: 0, min: 0, max: 1000000, hidden: true },
    wg: { type: 'game', hidden: true },
    /** How many prizes there are. */
    n: { type: 'number', def: 6, min: 2, max: 16, hidden: true },
  },
});
