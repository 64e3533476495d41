import { bestGift } from '../../../shared/widgets/bestGift.ts';
import { coinsOf, readSettings } from '../../kit/kit.ts';
import { showRecordHolderCard } from '../viewer_card/recordHolderCard.ts';

const { mode, ...look } = readSettings(bestGift);
const single = mode === 'single';

showRecordHolderCard({
  ...look,
  single,
  unit: 'diamonds',
  countUpMs: 560,
  // `count` is the total of the streak so far, so the value rises with each of its gifts.
  getValue: (gift) => coinsOf(gift, single ? 1 : gift.count),
});
