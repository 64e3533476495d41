import { defineWidget } from './widget.ts';

export const likeHearts = defineWidget({
  kind: 'like_hearts',
  width: 360,
  height: 720,
  accent: '#ff5a8a',
  library: {
    order: 18,
    group: 'alerts',
    name: 'Like Fountain',
    desc: 'Every like sends hearts floating up the screen, like TikTok’s own tap hearts.',
  },
  settings: {
    /** About how many hearts rise for a single like. */
    density: { type: 'number', def: 3, min: 1, max: 5 },
    /** From where the hearts rise. */
    origin: {
      type: 'choice',
      def: 'bottom-right',
      options: ['bottom-right', 'bottom', 'bottom-left', 'center'],
      labels: { 'bottom-right': 'likeHearts.optBottomRight', 'bottom-left': 'likeHearts.optBottomLeft' },
    },
    /** The width of a heart, in px. */
    size: { type: 'number', def: 56, min: 16, max: 200 },
    /** How many likes an event needs to start a big burst. */
    burst: { type: 'number', def: 50, min: 2, max: 1000000 },
    /** Shows the number of likes. */
    count: { type: 'switch', def: false },
    label: { type: 'text', def: '', okey: 'like_hearts.label' },
    /** Whether gifts rise like hearts, too. */
    gifts: { type: 'switch', def: false },
    color: { type: 'color', def: '#ff5a8a', accent: true },
  },
});
