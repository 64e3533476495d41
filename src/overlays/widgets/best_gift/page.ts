import { bestGift } from '../../../shared/widgets/bestGift.ts';
import { coinsOf, readSettings } from '../../kit/kit.ts';
import { showGiftRecordHolderCard } from '../viewer_card/recordHolderCard.ts';

const { mode, ...look } = readSettings(bestGift);
const countsEachEvent = mode === 'single';

showGiftRecordHolderCard({
  ...look,
  countsEachEvent,
  unit: 'diamonds',
  countUpMs: 560,
  // `count` is the total of the streak so far, so the value rises with each of its gifts.
  getValue: (gift) => coinsOf(gift, countsEachEvent ? 1 : gift.count),
});
