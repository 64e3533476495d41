import { defineWidget } from './widget.ts';

export const bestGift = defineWidget({
  kind: 'best_gift',
  width: 460,
  height: 150,
  accent: '#f5a524',
  library: {
    order: 6,
    group: 'viewers',
    name: 'Best Gift',
    desc: 'The single biggest gift moment so far — gift, sender and diamond value.',
  },
  settings: {
    /** What counts: a whole streak, or only a single gift. */
    mode: { type: 'choice', def: 'combo', options: ['combo', 'single'] },
    label: { type: 'text', def: '', okey: 'best_gift.label' },
    size: { type: 'number', def: 30, min: 10, max: 200 },
    /** Celebrates a new record with a stamp and particles. */
    burst: { type: 'switch', def: true, label: 'common.burst' },
    /** The text of the stamp. */
    record: { type: 'text', def: '', okey: 'common.newRecord', label: 'common.record' },
    color: { type: 'color', def: '#f5a524', accent: true },
  },
});
