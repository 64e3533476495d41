import { topStreak } from '../../../shared/widgets/topStreak.ts';
import { settings } from '../../kit/kit.ts';
import { recordCard } from '../holder_card/recordCard.ts';

recordCard({ ...settings(topStreak), kind: 'count', duration: 520, figureOf: ({ count }) => count });
