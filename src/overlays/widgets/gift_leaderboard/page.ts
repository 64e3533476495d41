import { giftLeaderboard } from '../../../shared/widgets/giftLeaderboard.ts';
import { coinsOf, combo, on, readSettings } from '../../kit/kit.ts';
import { createLeaderboard } from '../leaderboard/leaderboard.ts';

const leaderboard = createLeaderboard(readSettings(giftLeaderboard), 'wk-gem');
const giftCounter = combo();

on('gift', (gift) => {
  if (!gift.sender) return;
  const count = giftCounter.delta(gift);
  // Count a gift without a price as one diamond, so that its viewer appears on the leaderboard.
  if (count > 0) leaderboard.addPoints(gift.sender, coinsOf(gift, count) || count, gift.profilePicture);
});
