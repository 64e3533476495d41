import { defineWidget } from './widget.ts';

export const eventFeed = defineWidget({
  kind: 'event_feed',
  width: 420,
  height: 380,
  accent: '#7abbff',
  library: {
    order: 9,
    group: 'alerts',
    name: 'Event Feed',
    desc: 'Rolling list of the latest gifts and follows, newest on top.',
  },
  settings: {
    /** How many entries are shown. */
    rows: { type: 'number', def: 5, min: 2, max: 10 },
    gifts: { type: 'switch', def: true, offValues: ['off'] },
    follows: { type: 'switch', def: true, offValues: ['off'] },
    likes: { type: 'switch', def: false, onValues: ['on'] },
    /** The smallest gift that is shown, in diamonds. */
    min: { type: 'number', def: 0, min: 0 },
    /** The font size in px. */
    size: { type: 'number', def: 16, min: 8, max: 80 },
    color: { type: 'color', def: '#7abbff', accent: true },
    avatars: { type: 'switch', def: true, hidden: true },
  },
});
