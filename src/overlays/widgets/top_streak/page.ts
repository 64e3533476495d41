import { topStreak } from '../../../shared/widgets/topStreak.ts';
import { readSettings } from '../../kit/kit.ts';
import { showRecordCard } from '../holder_card/recordCard.ts';

showRecordCard({ ...readSettings(topStreak), kind: 'count', duration: 520, getValue: ({ count }) => count });
