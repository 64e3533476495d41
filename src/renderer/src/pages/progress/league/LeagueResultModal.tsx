import { useLayoutEffect } from 'react';
import { goToPage, useNavigationState } from '../../../app/navigation.ts';
import { useIsDialogsTurn } from '../../../app/useIsDialogsTurn.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import { useIsLive } from '../../../data/launcher/livePresence.ts';
import { leagueResultLine, type LeagueResult, useLeague } from '../../../data/progress/league.ts';
import { readStoredText, writeStoredText } from '../../../data/storedText.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { PuddleMascot } from '../../../people/PuddleMascot.tsx';
import { Button } from '../../../ui/Button.tsx';
import { CelebrationDialog } from '../../../ui/CelebrationDialog.tsx';
import { EarnedTokens } from './EarnedTokens.tsx';
import { LeagueTierBadge } from './LeagueTierBadge.tsx';

const STORAGE_KEY = 'zl-league-result-seen';
const MOODS = { promoted: 'trophy', demoted: 'worried', stayed: 'cheer' } as const;

/** The last week whose result the streamer has seen and closed. */
const seenWeekStore = createStore(readStoredText(STORAGE_KEY));

/**
 * Shows once how the league's last week has ended. Waits while the streamer is live or looks at a game's
 * page.
 */
export function LeagueResultModal() {
  const { data } = useLeague();
  const { openGameId } = useNavigationState();
  const isLive = useIsLive();
  const seenWeek = useStore(seenWeekStore);
  const lastResult = data?.last ?? null;
  const mayOpen = useIsDialogsTurn(
    lastResult !== null && lastResult.week !== seenWeek,
    isLive || openGameId !== null,
  );
  return mayOpen && data && lastResult && <WeekResult tiers={data.tiers} lastResult={lastResult} />;
}

function WeekResult({ tiers, lastResult }: { tiers: readonly string[]; lastResult: LeagueResult }) {
  const t = useTranslator();
  const { week, result, newTier, xp, tokens } = lastResult;
  const close = () => seenWeekStore.set(week);
  useLayoutEffect(() => {
    writeStoredText(STORAGE_KEY, week);
    // If the browser can't store that the streamer has seen this week's result, don't show the result at all:
    // otherwise, it would appear at every start.
    if (readStoredText(STORAGE_KEY) !== week) seenWeekStore.set(week);
  }, [week]);
  return (
    <CelebrationDialog
      title={t(`league.result.${result}`)}
      onClose={close}
      footer={
        <>
          <Button
            onClick={() => {
              close();
              goToPage('progress', { tab: 'league' });
            }}
          >
            {t('league.result.open')}
          </Button>
          <Button variant="primary" autoFocus onClick={close}>
            {t('league.result.close')}
          </Button>
        </>
      }
    >
      <div className="relative">
        <PuddleMascot mood={MOODS[result]} size={124} pop />
        <span className="absolute -right-3 bottom-0 rounded-2xl bg-popup">
          <LeagueTierBadge tier={newTier} size="lg" />
        </span>
      </div>
      <div className="flex flex-col gap-1.5">
        <h2 className="font-display text-2xl leading-tight font-bold text-white">
          {t(`league.result.${result}`)}
        </h2>
        <p className="text-[13px] leading-relaxed text-balance text-gray-300">
          {leagueResultLine(t, tiers, lastResult)}
        </p>
      </div>
      <p className="flex flex-wrap items-center justify-center gap-2 text-sm font-bold text-white tabular-nums *:rounded-full *:bg-white/6 *:px-3.5 *:py-1.5">
        <span>{xp.toLocaleString()} XP</span>
        {tokens > 0 && <EarnedTokens amount={tokens} />}
      </p>
    </CelebrationDialog>
  );
}
