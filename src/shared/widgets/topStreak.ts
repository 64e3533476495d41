import { defineWidget } from './widget.ts';

export const topStreak = defineWidget({
  kind: 'top_streak',
  width: 460,
  height: 150,
  accent: '#ec4899',
  library: {
    order: 5,
    group: 'viewers',
    name: 'Top Streak',
    desc: 'Biggest gift streak of the session — who sent it and how long it ran.',
  },
  settings: {
    label: { type: 'text', def: '', okey: 'top_streak.label' },
    /** The font size of the name, in px. */
    size: { type: 'number', def: 30, min: 10, max: 200 },
    /** Celebrates a new record with a stamp and particles. */
    burst: { type: 'switch', def: true, label: 'common.burst' },
    /** The text of the stamp. */
    record: { type: 'text', def: '', okey: 'common.newRecord', label: 'common.record' },
    color: { type: 'color', def: '#ec4899', accent: true },
  },
});
