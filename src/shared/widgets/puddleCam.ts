import { defineWidget } from './widget.ts';

export const puddleCam = defineWidget({
  kind: 'puddle_cam',
  width: 420,
  height: 560,
  accent: '#2ee6d6',
  library: {
    order: 35,
    group: 'play',
    name: 'Puddle Cam (AI co-host)',
    desc: 'Puddle, the AI co-host, in a webcam bubble. Reads chat, thanks gifts and reacts to your game, out loud.',
  },
  settings: {
    /** Shows the text of what the co-host says. */
    caps: { type: 'switch', def: true, offValues: ['off', '0', 'false'] },
    /** The background: a room or none. `green` can be replaced by streaming software. */
    bg: {
      type: 'choice',
      def: 'room',
      options: ['room', 'clear'],
      hiddenOptions: ['green'],
      labels: { room: 'puddleCam.bgRoom', clear: 'puddleCam.bgClear' },
    },
    shape: {
      type: 'choice',
      def: 'round',
      options: ['round', 'circle'],
      labels: { round: 'puddleCam.shapeRound', circle: 'puddleCam.shapeCircle' },
    },
    vol: { type: 'number', def: 90, min: 0, max: 100, decimals: true, label: 'common.vol' },
    /** Where the page is open: as a widget, in a window of its own, in the game, or in Studio's preview. */
    surface: {
      type: 'choice',
      def: 'widget',
      options: ['widget', 'window', 'game', 'preview'],
      hidden: true,
    },
    /** The character that the page shows first. */
    host: { type: 'choice', def: 'puddle', options: ['puddle', 'maya', 'leo', 'hana'], hidden: true },
    /** Whether the co-host can be heard. */
    voice: { type: 'switch', def: true, offValues: ['off', '0', 'false'], hidden: true },
  },
});
