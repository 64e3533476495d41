import { defineWidget } from './widget.ts';

export const lastEvent = defineWidget({
  kind: 'last_event',
  width: 460,
  height: 150,
  accent: '#7abbff',
  library: {
    order: 4,
    group: 'viewers',
    name: 'Latest',
    desc: 'Newest follower, newest gifter, or the session’s top gifter.',
  },
  settings: {
    /** Which viewer is shown: the latest follower, the latest gifter, or who has given most. */
    source: { type: 'choice', def: 'follower', options: ['follower', 'gifter', 'topgifter'] },
    label: { type: 'text', def: '' },
    /** The font size of the name, in px. */
    size: { type: 'number', def: 30, min: 10, max: 200 },
    color: { type: 'color', def: '#7abbff', accent: true },
    avatars: { type: 'switch', def: true, hidden: true },
  },
});
