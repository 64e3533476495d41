import { defineWidget } from './widget.ts';

export const ticker = defineWidget({
  kind: 'ticker',
  width: 640,
  height: 110,
  accent: '#ff5a8a',
  library: {
    order: 33,
    group: 'text',
    name: 'Rotating Banner',
    desc: 'A plate that turns over through your messages every few seconds.',
  },
  settings: {
    /** How long each message is shown, in seconds. */
    secs: { type: 'number', def: 6, min: 2, max: 120, decimals: true },
    /** How one message replaces another. */
    anim: { type: 'choice', def: 'flip', options: ['flip', 'slide', 'pop'] },
    style: { type: 'choice', def: 'pill', options: ['pill', 'ribbon'] },
    icon: { type: 'switch', def: true },
    align: { type: 'choice', def: 'center', options: ['center', 'left'] },
    color: { type: 'color', def: '#ff5a8a', accent: true, label: 'common.color' },
    /** How many messages there are. `m1` to `m8` are their texts. */
    n: { type: 'number', def: 3, min: 1, max: 8, hidden: true },
    m1: { type: 'text', def: '', okey: 'ticker.m1', hidden: true },
    m2: { type: 'text', def: '', okey: 'ticker.m2', hidden: true },
    m3: { type: 'text', def: '', okey: 'ticker.m3', hidden: true },
    m4: { type: 'text', def: '', hidden: true },
    m5: { type: 'text', def: '', hidden: true },
    m6: { type: 'text', def: '', hidden: true },
    m7: { type: 'text', def: '', hidden: true },
    m8: { type: 'text', def: '', hidden: true },
  },
});
