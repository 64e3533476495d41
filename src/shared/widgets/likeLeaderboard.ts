/*
 * Declares the counterpart of `giftLeaderboard` that ranks viewers by likes, with the same size
 * and the same setting keys and ranges.
 */
import { defineWidget } from './widget.ts';

/**
 * The two leaderboards share no settings object, so a change to `count` or `layout` here doesn't
 * reach the other one.
 */
export const likeLeaderboard = defineWidget({
  kind: 'like_leaderboard',
  width: 420,
  height: 420,
  accent: '#ff5a8a',
  library: {
    order: 7,
    group: 'viewers',
    name: 'Like Leaderboard',
    desc: 'Top likers of the session, ranked by taps.',
  },
  settings: {
    title: { type: 'text', def: '', okey: 'like_leaderboard.title' },
    /** How many viewers are shown. */
    count: { type: 'number', def: 5, min: 3, max: 10 },
    layout: {
      type: 'choice',
      def: 'list',
      options: ['list', 'podium'],
      labels: { list: 'common.optList', podium: 'common.optPodium' },
      label: 'common.layout',
    },
    color: { type: 'color', def: '#ff5a8a', accent: true },
    /** Shows profile pictures. */
    avatars: { type: 'switch', def: true, hidden: true },
  },
});
