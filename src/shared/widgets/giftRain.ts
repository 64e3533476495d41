import { soundSettings } from './soundSettings.ts';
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
    min: { type: 'number', def: 1, min: 1, max: 100000 },
    per: { type: 'number', def: 20, min: 1, max: 60 },
    size: { type: 'number', def: 64, min: 24, max: 160 },
    keep: { type: 'number', def: 8, min: 2, max: 60 },
    max: { type: 'number', def: 120, min: 20, max: 300 },
    big: { type: 'number', def: 100, min: 0, max: 100000000 },
    likes: { type: 'switch', def: false },
    color: { type: 'color', def: '#4fd8f5', accent: true, label: 'common.color' },
    ...soundSettings(true),
  },
});
