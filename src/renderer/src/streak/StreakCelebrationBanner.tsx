import { useId, useLayoutEffect } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import type { StreakRecord } from '../data/progress/streak.ts';
import { readStoredText, writeStoredText } from '../data/storedText.ts';
import { useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { StreakFlame } from './StreakFlame.tsx';

const STORAGE_KEY = 'zl-streak-celebrated';

/** Which banner celebrates now: each week is told once, wherever its streamer sees it first. */
const celebrating = createStore<string | null>(null);

function celebrate(week: string, banner: string) {
  if (readStoredText(STORAGE_KEY) === week) return;
  writeStoredText(STORAGE_KEY, week);
  // Where nothing can be stored, it would be told again and again.
  if (readStoredText(STORAGE_KEY) === week) celebrating.set(banner);
}

/** This week's goal is met. */
export function StreakCelebrationBanner({ data }: { data: StreakRecord }) {
  const t = useTranslator();
  const id = useId();
  const { met, start } = data.week;
  // Before anything is drawn: nothing may move away under the pointer.
  useLayoutEffect(() => {
    if (met) celebrate(start, id);
  }, [met, start, id]);
  const isOpen = useStore(celebrating, (banner) => banner === id);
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
      <Button size="sm" variant="ghost" onClick={() => celebrating.set(null)}>
        {t('streak.celebrate.close')}
      </Button>
    </div>
  );
}
