import { topStreak } from '../../../shared/widgets/topStreak.ts';
import { readSettings } from '../../kit/kit.ts';
import { showGiftRecordHolderCard } from '../viewer_card/recordHolderCard.ts';

showGiftRecordHolderCard({
  ...readSettings(topStreak),
  unit: 'count',
  countUpMs: 520,
  getValue: ({ count }) => count,
});
