import { soundSettings } from './soundSettings.ts';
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
    max: { type: 'number', def: 24, min: 4, max: 60 },
    names: { type: 'switch', def: true },
    chest: { type: 'switch', def: true },
    likes: { type: 'switch', def: true },
    color: { type: 'color', def: '#4fd8f5', accent: true, label: 'common.color' },
    ...soundSettings(true),
  },
});
