import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const giftFireworks = defineWidget({
  kind: 'gift_fireworks',
  width: 720,
  height: 720,
  accent: '#ffc45e',
  library: {
    order: 25,
    group: 'alerts',
    name: 'Gift Fireworks',
    desc: 'Every gift launches a rocket carrying its icon, bursting into a firework sized by its value.',
  },
  settings: {
    /** The smallest gift that launches rockets, in diamonds. */
    min: { type: 'number', def: 1, min: 0, max: 1000000 },
    /** The size of the bursts, in percent. */
    scale: { type: 'number', def: 100, min: 25, max: 400 },
    /** The smallest gift whose sender is named, in diamonds; -1 for none. */
    label: { type: 'number', def: 100, min: -1, max: 1000000 },
    /** How many rockets may fly at once. */
    max: { type: 'number', def: 6, min: 1, max: 20 },
    color: { type: 'color', def: '#ffc45e', accent: true },
    ...createSoundSettings(true),
  },
});
