import { likeLeaderboard } from '../../../shared/widgets/likeLeaderboard.ts';
import { on, settings } from '../../kit/kit.ts';
import { leaderboard } from '../leaderboard/leaderboard.ts';

const board = leaderboard(settings(likeLeaderboard), 'wk-heart');

on('like', ({ sender, count }) => {
  // Likes that nobody can be credited with would make one viewer out of the whole room.
  if (sender) board.score(sender, count);
});
