import type { StreakRecord } from '../../../data/progress/weeklyStreak.ts';
import { streakRankName } from '../../../data/progress/weeklyStreakTexts.ts';
import { pluralText, useTranslator } from '../../../i18n/index.ts';
import { TitledCard } from '../TitledCard.tsx';

/** How many live days each rank needs. */
const RANK_THRESHOLDS = [0, 5, 15, 30, 60, 100];

export function StreakRankCard({ rank: { id, index, days, next } }: Pick<StreakRecord, 'rank'>) {
  const t = useTranslator();
  const minDays = RANK_THRESHOLDS[index] ?? 0;
  const share = next ? (days - minDays) / Math.max(1, next.at - minDays) : 1;
  return (
    <TitledCard icon="trophy" accent="#ffd166" title={t('streak.rank.label')}>
      <div className="flex flex-wrap items-baseline justify-between gap-x-4 gap-y-1">
        <p className="font-display text-2xl leading-tight font-bold text-white">{streakRankName(t, id)}</p>
        <p className="text-xs text-gray-400">
          <b className="text-sm text-white tabular-nums">{days}</b> {pluralText(t, 'streak.rank.days', days)}
        </p>
      </div>
      <div className="h-2 overflow-hidden rounded-full bg-white/10">
        <div
          data-fill
          className="h-full origin-left animate-grow-from rounded-full bg-[#ffd166]"
          style={{ transform: `scaleX(${Math.min(1, Math.max(0, share))})` }}
        />
      </div>
      <p className="text-xs text-gray-400">
        {next
          ? t('streak.rank.next', { count: Math.max(0, next.at - days), rank: streakRankName(t, next.id) })
          : t('streak.rank.top')}
      </p>
    </TitledCard>
  );
}
