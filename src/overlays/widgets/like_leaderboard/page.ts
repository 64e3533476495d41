import { likeLeaderboard } from '../../../shared/widgets/likeLeaderboard.ts';
import { on, readSettings } from '../../kit/kit.ts';
import { leaderboard } from '../leaderboard/leaderboard.ts';

const board = leaderboard(readSettings(likeLeaderboard), 'wk-heart');

on('like', ({ sender, count }) => {
  // Likes that nobody can be credited with would make one viewer out of the whole room.
  if (sender) board.score(sender, count);
});
