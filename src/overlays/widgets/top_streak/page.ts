import { topStreak } from '../../../shared/widgets/topStreak.ts';
import { readSettings } from '../../kit/kit.ts';
import { showRecordCard } from '../viewer_card/recordCard.ts';

showRecordCard({ ...readSettings(topStreak), unit: 'count', countUpMs: 520, getValue: ({ count }) => count });
