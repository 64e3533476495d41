import { useId, useLayoutEffect } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import type { StreakRecord } from '../data/progress/weeklyStreak.ts';
import { readStoredText, writeStoredText } from '../data/storedText.ts';
import { useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { StreakFlame } from './StreakFlame.tsx';

const STORAGE_KEY = 'zl-streak-celebrated';

/**
 * The id of the component that shows the banner. Several pages contain this component, but the banner is only
 * shown on the first page that the streamer opens in a successful week.
 */
const openBannerId = createStore<string | null>(null);

function openBannerOncePerWeek(week: string, bannerId: string) {
  if (readStoredText(STORAGE_KEY) === week) return;
  writeStoredText(STORAGE_KEY, week);
  // If the week couldn't be stored, don't show the banner: it would return on every visit.
  if (readStoredText(STORAGE_KEY) === week) openBannerId.set(bannerId);
}

/** Congratulates the streamer on reaching this week's goal. Shown once a week. */
export function StreakCelebrationBanner({ data }: { data: StreakRecord }) {
  const t = useTranslator();
  const id = useId();
  const { met: isGoalMet, start: weekStart } = data.week;
  // In a layout effect, the banner is part of the first frame. If it came later, it would push the page down
  // under the pointer.
  useLayoutEffect(() => {
    if (isGoalMet) openBannerOncePerWeek(weekStart, id);
  }, [isGoalMet, weekStart, id]);
  const isOpen = useStore(openBannerId, (bannerId) => bannerId === id);
  if (!isOpen) return null;
  return (
    <div
      role="status"
      className="flex animate-fade-in flex-wrap items-center gap-x-3 gap-y-2 rounded-xl border border-[#ff8a3d]/35 bg-[#ff8a3d]/12 py-2 pr-2 pl-3"
    >
      <StreakFlame isLit className="size-7" />
      <p className="min-w-0 flex-[1_1_12rem] text-xs leading-relaxed text-gray-200">
        <b className="text-white">{t('streak.celebrate.title')}</b>{' '}
        {t('streak.celebrate.body', { count: data.streak })}
      </p>
      <Button size="sm" variant="ghost" onClick={() => openBannerId.set(null)}>
        {t('streak.celebrate.close')}
      </Button>
    </div>
  );
}
