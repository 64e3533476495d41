import { useStill } from '../../app/useStill.ts';
import { useStreamer } from '../../data/account/accountSession.ts';
import { useIsLive } from '../../data/launcher/livePresence.ts';
import { useStreak } from '../../data/progress/streak.ts';
import { streakMood, streakStatusLine } from '../../data/progress/streakWords.ts';
import { useTranslator } from '../../i18n/index.ts';
import { PuddleMascot } from '../../people/PuddleMascot.tsx';
import { StreakWeekStrip } from '../../streak/StreakWeekStrip.tsx';

/** Greets the streamer and says what today is about. */
export function TodayWords() {
  const t = useTranslator();
  const { shownName } = useStreamer();
  const { data: streak, isLoading } = useStreak();
  // Its words take more room.
  const isLive = useStill(useIsLive());
  const hello = isLive ? t('room.today.live') : t('home.today.hello', { name: shownName });
  const line = streak ? streakStatusLine(t, streak) : t('home.today.line');
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-col gap-1.5">
        <h2
          title={hello}
          className="line-clamp-3 font-display text-[26px] leading-tight font-bold wrap-anywhere text-white"
        >
          {hello}
        </h2>
        <p className="text-sm leading-relaxed text-balance text-gray-200">{line}</p>
      </div>
      {isLoading && <div className="h-16" />}
      {streak && (
        <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
          <PuddleMascot mood={isLive ? 'fire' : streakMood(streak)} size={64} />
          <div className="flex flex-col gap-2">
            <StreakWeekStrip data={streak} size="sm" />
            <p className="text-xs font-bold text-gray-200 tabular-nums">
              {t('streak.weekCount', { days: streak.week.days, goal: streak.week.goal })}
            </p>
          </div>
        </div>
      )}
    </div>
  );
}
