import { bestGift } from '../../../shared/widgets/bestGift.ts';
import { coinsOf, readSettings } from '../../kit/kit.ts';
import { recordCard } from '../holder_card/recordCard.ts';

const { mode, ...look } = readSettings(bestGift);
const single = mode === 'single';

recordCard({
  ...look,
  single,
  kind: 'diamonds',
  duration: 560,
  // A streak's count is its whole so far, and its worth rises with it.
  figureOf: (gift) => coinsOf(gift, single ? 1 : gift.count),
});
