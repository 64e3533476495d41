import { topStreak } from '../../../shared/widgets/topStreak.ts';
import { readSettings } from '../../kit/kit.ts';
import { recordCard } from '../holder_card/recordCard.ts';

recordCard({ ...readSettings(topStreak), kind: 'count', duration: 520, figureOf: ({ count }) => count });
