import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const giftRain = defineWidget({
  kind: 'gift_rain',
  width: 720,
  height: 720,
  accent: '#4fd8f5',
  library: {
    order: 26,
    group: 'alerts',
    name: 'Gift Rain',
    desc: 'Every gift rains its own icon down the screen; they tumble and pile up along the bottom.',
  },
  settings: {
    /** The smallest gift that rains icons, in diamonds. */
    min: { type: 'number', def: 1, min: 1, max: 100000 },
    /** How many icons one gift event may drop. */
    per: { type: 'number', def: 20, min: 1, max: 60 },
    /** The width of the icon of a cheap gift, in px. */
    size: { type: 'number', def: 64, min: 24, max: 160 },
    /** How long the icons lie on the floor, in seconds. */
    keep: { type: 'number', def: 8, min: 2, max: 60 },
    /** How many icons may be visible at once. */
    max: { type: 'number', def: 120, min: 20, max: 300 },
    /** The smallest gift whose sender is named, in diamonds; 0 for none. */
    big: { type: 'number', def: 100, min: 0, max: 100000000 },
    /** Whether likes rain hearts. */
    likes: { type: 'switch', def: false },
    color: { type: 'color', def: '#4fd8f5', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
