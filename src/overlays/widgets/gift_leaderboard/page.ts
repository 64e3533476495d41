import { giftLeaderboard } from '../../../shared/widgets/giftLeaderboard.ts';
import { coinsOf, combo, on, readSettings } from '../../kit/kit.ts';
import { leaderboard } from '../leaderboard/leaderboard.ts';

const board = leaderboard(readSettings(giftLeaderboard), 'wk-gem');
const gifts = combo();

on('gift', (gift) => {
  if (!gift.sender) return;
  const count = gifts.delta(gift);
  // A gift without a price still ranks its viewer.
  if (count > 0) board.score(gift.sender, coinsOf(gift, count) || count, gift.profilePicture);
});
