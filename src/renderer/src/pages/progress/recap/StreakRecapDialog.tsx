import { streakStatusLine, streakWeeksLabel } from '../../../data/progress/weeklyStreakTexts.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { pluralText, type Translator, useTranslator } from '../../../i18n/index.ts';
import { PuddleMascot } from '../../../people/PuddleMascot.tsx';
import { StreakFlame } from '../../../streak/StreakFlame.tsx';
import { StreakWeekStrip } from '../../../streak/StreakWeekStrip.tsx';
import { Button } from '../../../ui/Button.tsx';
import { CelebrationDialog } from '../../../ui/CelebrationDialog.tsx';
import { AnimatedStatPill } from './AnimatedStatPill.tsx';
import { ConfettiBurst } from './ConfettiBurst.tsx';
import { recapSignals } from './recapSignals.ts';
import type { StreakRecap } from './streamRecap.ts';

interface StreakRecapDialogProps {
  recap: StreakRecap;
  onClose: () => void;
  onOpenStreak: () => void;
  /** Opens the coach's report. Undefined if the coach isn't available. */
  onOpenCoach?: (() => void) | undefined;
}

function getBodyText(
  t: Translator,
  { after: streakAfter }: StreakRecap,
  { goalMet, short: missingMinutes }: ReturnType<typeof recapSignals>,
) {
  if (!streakAfter) return t('streak.recap.noData');
  if (goalMet) return t('streak.recap.goalBody', { weeks: streakWeeksLabel(t, streakAfter.streak) });
  return missingMinutes > 0
    ? t('streak.recap.shortBody', { minutes: missingMinutes })
    : streakStatusLine(t, streakAfter);
}

/** The recap after a stream: how long it was, what it changed for the streak, and the earned tokens. */
export function StreakRecapDialog({ recap, onClose, onOpenStreak, onOpenCoach }: StreakRecapDialogProps) {
  const t = useTranslator();
  const { minutes: streamMinutes, after: streakAfter, tokens: earnedTokens } = recap;
  const streakChanges = recapSignals(recap);
  const { newDay, goalMet, isNewWeek, streakUp, mood } = streakChanges;
  const title = t(
    goalMet ? 'streak.recap.goalTitle' : newDay ? 'streak.recap.dayTitle' : 'streak.recap.title',
  );
  const streak = streakAfter?.streak ?? 0;
  return (
    <CelebrationDialog
      title={title}
      onClose={onClose}
      footer={
        <>
          {onOpenCoach && <Button onClick={onOpenCoach}>{t('coach.recapButton')}</Button>}
          <Button onClick={onOpenStreak}>{t('streak.recap.seeStreak')}</Button>
          <Button variant="primary" autoFocus onClick={onClose}>
            {t('streak.recap.close')}
          </Button>
        </>
      }
    >
      {(newDay || goalMet) && <ConfettiBurst />}
      <PuddleMascot mood={mood} size={136} pop />
      <div className="flex flex-col gap-1.5">
        <h2 className="font-display text-2xl leading-tight font-bold text-white">{title}</h2>
        <p className="text-[13px] leading-relaxed text-balance text-gray-300">
          {getBodyText(t, recap, streakChanges)}
        </p>
      </div>
      <dl className="flex w-full flex-wrap gap-2">
        <AnimatedStatPill
          label={t('streak.recap.minutes')}
          value={streamMinutes}
          icon={<Icon name="clock" strokeWidth={2} className="size-4.5 text-[#7dd3fc]" />}
          delay={200}
        />
        <AnimatedStatPill
          label={pluralText(t, 'streak.streak', streak)}
          value={streak}
          icon={<StreakFlame isLit={streak > 0} isStatic={!streakUp && !goalMet} className="size-5" />}
          delay={320}
        />
        {earnedTokens !== null && (
          <AnimatedStatPill
            label={t('streak.recap.tokens')}
            value={earnedTokens}
            prefix="+"
            icon={<img src="shop/coin.webp" alt="" draggable={false} className="size-5" />}
            delay={440}
          />
        )}
      </dl>
      {/* If a new week has begun since the start of the stream, its days are still empty. Below the praise
          for the last week, that would look wrong. */}
      {streakAfter && !isNewWeek && (
        <div className="flex flex-col items-center gap-2">
          <StreakWeekStrip data={streakAfter} popToday={newDay} className="justify-center" />
          <p className="text-xs font-bold text-gray-300 tabular-nums">
            {t('streak.weekCount', { days: streakAfter.week.days, goal: streakAfter.week.goal })}
          </p>
        </div>
      )}
    </CelebrationDialog>
  );
}
