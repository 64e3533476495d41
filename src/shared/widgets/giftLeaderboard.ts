/*
 * Declares a widget that ranks viewers by diamonds, as plain data for `defineWidget`: its size,
 * its library entry and its settings with their defaults and limits.
 */
import { defineWidget } from './widget.ts';

/**
 * `accent` and the default of `color` repeat one value, so change both to keep them equal.
 */
export const giftLeaderboard = defineWidget({
  kind: 'gift_leaderboard',
  width: 420,
  height: 420,
  accent: '#ffc45e',
  library: {
    order: 3,
    group: 'viewers',
    name: 'Gift Leaderboard',
    desc: 'Top gifters of the session, ranked by diamonds.',
  },
  settings: {
    title: { type: 'text', def: '', okey: 'gift_leaderboard.title' },
    /** How many viewers are shown. */
    count: { type: 'number', def: 5, min: 3, max: 10 },
    layout: {
      type: 'choice',
      def: 'list',
      options: ['list', 'podium'],
      labels: { list: 'common.optList', podium: 'common.optPodium' },
      label: 'common.layout',
    },
    color: { type: 'color', def: '#ffc45e', accent: true },
    /** Shows profile pictures. */
    avatars: { type: 'switch', def: true, hidden: true },
  },
});
