import { defineWidget } from './widget.ts';

export const giftList = defineWidget({
  kind: 'gift_list',
  width: 460,
  height: 320,
  accent: '#b18bff',
  library: {
    order: 11,
    group: 'stats',
    name: 'Gift List',
    desc: 'Gift icon + action name rows — show viewers what each gift does.',
  },
  settings: {
    side: { type: 'choice', def: 'left', options: ['left', 'right'] },
    size: { type: 'number', def: 44, min: 12, max: 90 },
    color: { type: 'color', def: '#ffffff' },
    outline: { type: 'number', def: 2, min: 0, max: 8 },
    shadow: { type: 'number', def: 55, min: 0, max: 100 },
    rows: { type: 'number', def: 3, min: 1, max: 8, hidden: true },
    plate: { type: 'switch', def: false, hidden: true },
  },
});
