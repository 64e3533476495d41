import type { StreakRecord } from '../../../data/progress/weeklyStreak.ts';
import { streakMood, streakStatusLine, streakWeeksLabel } from '../../../data/progress/weeklyStreakTexts.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { pluralText, useTranslator } from '../../../i18n/index.ts';
import { PuddleMascot } from '../../../people/PuddleMascot.tsx';
import { StreakFlame } from '../../../streak/StreakFlame.tsx';
import { StreakWeekStrip } from '../../../streak/StreakWeekStrip.tsx';
import { Card } from '../../../ui/Card.tsx';
import { classes } from '../../../ui/classes.ts';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { StreakGoalPicker } from './StreakGoalPicker.tsx';

/** The streak, the live days of this week and the weekly goal. */
export function StreakThisWeek({ data }: { data: StreakRecord }) {
  const t = useTranslator();
  const { streak, best, savers, week } = data;
  return (
    <Card className="overflow-hidden">
      <div
        className={classes(
          'flex flex-wrap items-center gap-x-5 gap-y-4 px-6 pt-6 pb-5',
          streak > 0 && 'bg-[radial-gradient(36rem_16rem_at_8%_0%,rgb(255_138_61/0.2),transparent)]',
        )}
      >
        <PuddleMascot mood={streakMood(data)} size={84} />
        <div>
          <p className="flex items-center gap-2 font-display text-6xl leading-none font-bold text-white tabular-nums">
            <StreakFlame isLit={streak > 0} className="size-13" />
            {streak}
          </p>
          <p className="mt-1.5 text-sm font-semibold text-gray-300">
            {pluralText(t, 'streak.streak', streak)}
          </p>
        </div>
        <div className="ml-auto text-xs text-gray-400">
          <p>{t('streak.best')}</p>
          <p className="font-display text-xl leading-tight font-bold text-white">
            {streakWeeksLabel(t, best)}
          </p>
          <p title={t('streak.saversHint')} className="mt-2.5 flex items-center gap-1.5 text-gray-300">
            <Icon name="shield" strokeWidth={2} className="size-4 shrink-0 text-[#7dd3fc]" />
            {pluralText(t, 'streak.saver', savers)}
          </p>
        </div>
      </div>
      <div className="grid gap-x-8 gap-y-6 border-t border-white/6 px-6 py-5 @2xl:grid-cols-2">
        <section aria-label={t('streak.thisWeek')} className="flex flex-col gap-3">
          <header className="flex flex-wrap items-baseline justify-between gap-x-3">
            <SectionLabel>{t('streak.thisWeek')}</SectionLabel>
            <p className="text-xs font-bold text-white tabular-nums">
              {t('streak.weekCount', { days: week.days, goal: week.goal })}
            </p>
          </header>
          <StreakWeekStrip data={data} className="justify-between" />
          <p className="text-[13px] leading-relaxed text-gray-200">{streakStatusLine(t, data)}</p>
        </section>
        <StreakGoalPicker goal={data.goal} />
      </div>
    </Card>
  );
}
