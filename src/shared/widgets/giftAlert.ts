import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const giftAlert = defineWidget({
  kind: 'gift_alert',
  width: 620,
  height: 120,
  accent: '#58cc02',
  library: {
    order: 8,
    group: 'alerts',
    name: 'Gift Alert',
    desc: 'Pops in when a gift lands, then slides away. Alerts queue.',
  },
  settings: {
    /** How long an alert is shown, in ms. */
    hold: { type: 'number', def: 3500, min: 800, max: 15000 },
    /** How many diamonds a streak must be worth to get an alert. */
    min: { type: 'number', def: 0, min: 0 },
    /** From these values on, in diamonds, an alert has larger effects; 0 for none. */
    mid: { type: 'number', def: 100, min: 0 },
    big: { type: 'number', def: 1000, min: 0 },
    huge: { type: 'number', def: 10000, min: 0 },
    align: { type: 'choice', def: 'left', options: ['left', 'center', 'right'] },
    color: { type: 'color', def: '#58cc02', accent: true },
    ...createSoundSettings(false),
    avatars: { type: 'switch', def: true, hidden: true },
    /** The URL of a picture for gifts without one. */
    img: { type: 'text', def: '', hidden: true },
  },
});
