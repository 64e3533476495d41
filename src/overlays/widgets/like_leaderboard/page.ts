import { likeLeaderboard } from '../../../shared/widgets/likeLeaderboard.ts';
import { on, readSettings } from '../../kit/kit.ts';
import { createLeaderboard } from '../leaderboard/leaderboard.ts';

const leaderboard = createLeaderboard(readSettings(likeLeaderboard), 'wk-heart');

on('like', ({ sender, count }) => {
  // Some likes come without a sender. They would otherwise appear as a single viewer on the leaderboard.
  if (sender) leaderboard.addPoints(sender, count);
});
