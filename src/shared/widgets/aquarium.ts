import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const aquarium = defineWidget({
  kind: 'aquarium',
  width: 720,
  height: 520,
  accent: '#4fd8f5',
  library: {
    order: 31,
    group: 'viewers',
    name: 'Gift Aquarium',
    desc: 'Every gifter gets a sea creature in your tank. The more they give, the bigger it grows, up to a whale.',
  },
  settings: {
    title: { type: 'text', def: '' },
    /** How many viewers can have a creature in the tank at once. */
    max: { type: 'number', def: 24, min: 4, max: 60 },
    /** Shows the viewers' names below their creatures. */
    names: { type: 'switch', def: true },
    /** Shows the treasure chest, which counts all coins. */
    chest: { type: 'switch', def: true },
    /** Whether likes release bubbles. */
    likes: { type: 'switch', def: true },
    color: { type: 'color', def: '#4fd8f5', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
