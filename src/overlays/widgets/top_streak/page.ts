import { topStreak } from '../../../shared/widgets/topStreak.ts';
import { readSettings } from '../../kit/kit.ts';
import { showRecordHolderCard } from '../viewer_card/recordHolderCard.ts';

showRecordHolderCard({
  ...readSettings(topStreak),
  unit: 'count',
  countUpMs: 520,
  getValue: ({ count }) => count,
});
