import { useEffect } from 'react';
import { useGame } from '../../data/games/gameList.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { useLearnDone } from '../../data/launcher/doneLessons.ts';
import { useStreak } from '../../data/progress/weeklyStreak.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { CornerCard } from '../../ui/CornerCard.tsx';
import { IconButton } from '../../ui/IconButton.tsx';
import { ProgressBar } from '../../ui/ProgressBar.tsx';
import { isFullHeightPageOpen, goToPage, useNavigationState } from '../navigation.ts';
import { runLearnAction } from '../runLearnAction.ts';
import { openGameInStore } from './openGameInStore.ts';
import { ChecklistStepLabel } from './ChecklistStepLabel.tsx';
import { changeSetupTour, markTourStepDone, type SetupTourState, useSetupTour } from './setupTour.ts';
import { getDoneTourSteps, SETUP_TOUR_STEPS, type TourStep } from './tourProgress.ts';

/** How long the card stays open after the last step is done, in ms. */
const CLOSE_DELAY_MS = 5000;

/**
 * A card in the corner with the steps from downloading a game to showing it on the stream. It stays visible
 * on all pages.
 */
export function SetupTourCard() {
  const tour = useSetupTour();
  const game = useGame(tour?.gameId ?? '');
  return tour && game && game.status !== 'hidden' && <TourCard tour={tour} game={game} />;
}

/** What the "Show" button of each step opens. */
const STEP_ACTIONS: Record<TourStep, (gameId: string) => void> = {
  download: openGameInStore,
  play: openGameInStore,
  gifts: () => runLearnAction({ kind: 'studio', page: 'actions' }),
  show: () => runLearnAction({ kind: 'studio', page: 'overlay', open: 'gifts' }),
  capture: () => goToPage('learn', { lesson: 'capture-game' }),
  tiktok: () => runLearnAction({ kind: 'studio', page: 'live' }),
};

function TourCard({ tour, game }: { tour: SetupTourState; game: StoreGame }) {
  const t = useTranslator();
  const { data: streak } = useStreak();
  const lessonsDone = useLearnDone();
  const isInstalled = useLocalGames(({ installed }) => installed.has(game.id));
  const isRunning = useLocalGames(({ running }) => running.game && running.gameId === game.id);
  useEffect(() => {
    if (isRunning) markTourStepDone('play');
  }, [isRunning]);

  const doneSteps = getDoneTourSteps(tour, {
    isInstalled,
    isRunning,
    hasStreamed: (streak?.totalDays ?? 0) > 0,
    lessonsDone,
  });
  const isComplete = doneSteps.length === SETUP_TOUR_STEPS.length;
  useEffect(() => {
    if (!isComplete) return;
    const timer = setTimeout(() => changeSetupTour({ hidden: true }), CLOSE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isComplete]);

  const showsOnlyCurrent = isFullHeightPageOpen(useNavigationState());
  const { collapsed = false } = tour;
  const title = t('onboarding.tour.title', { game: game.title });
  const currentStep = SETUP_TOUR_STEPS.find((step) => !doneSteps.includes(step));
  return (
    <CornerCard label={title} className="p-3!">
      <div className="flex items-center gap-3">
        <img
          src={game.verticalImage ?? game.image ?? ''}
          alt=""
          draggable={false}
          className="h-12 w-9 shrink-0 rounded-md object-cover"
        />
        <div className="min-w-0 flex-1">
          <h2 className="text-sm leading-tight font-bold text-white">
            {isComplete ? t('onboarding.tour.done') : title}
          </h2>
          <p className="text-[11px] text-gray-400">
            {t('onboarding.tour.progress', { done: doneSteps.length, total: SETUP_TOUR_STEPS.length })}
          </p>
        </div>
        <IconButton
          icon={collapsed ? 'chevronUp' : 'chevronDown'}
          label={t(collapsed ? 'onboarding.tour.expand' : 'onboarding.tour.collapse')}
          aria-expanded={!collapsed}
          onClick={() => changeSetupTour({ collapsed: !collapsed })}
        />
        <IconButton
          icon="x"
          label={t('onboarding.tour.hide')}
          className="-ml-2"
          onClick={() => changeSetupTour({ hidden: true })}
        />
      </div>
      <div className="mt-2.5">
        <ProgressBar share={doneSteps.length / SETUP_TOUR_STEPS.length} />
      </div>
      {!collapsed && !isComplete && (
        <ol className="mt-2 flex flex-col">
          {SETUP_TOUR_STEPS.map((step) => (
            <TourStepRow
              key={step}
              text={t(`onboarding.tour.steps.${step}`, { game: game.title })}
              isDone={doneSteps.includes(step)}
              isCurrent={step === currentStep}
              showsOnlyCurrent={showsOnlyCurrent}
              onShow={() => {
                // The launcher detects by itself when "download" and "play" are done. It can't detect the
                // other steps, so they count as done when the streamer opens them.
                if (step !== 'download' && step !== 'play') markTourStepDone(step);
                STEP_ACTIONS[step](game.id);
              }}
            />
          ))}
        </ol>
      )}
    </CornerCard>
  );
}

interface TourStepRowProps {
  text: string;
  isDone: boolean;
  /** This is the first step that isn't done yet. */
  isCurrent: boolean;
  /**
   * Hide the other steps. Used on pages that are as high as the window: the card takes its space from them.
   */
  showsOnlyCurrent: boolean;
  onShow: () => void;
}

function TourStepRow({ text, isDone, isCurrent, showsOnlyCurrent, onShow }: TourStepRowProps) {
  const t = useTranslator();
  return (
    <li
      aria-current={isCurrent ? 'step' : undefined}
      className={classes(
        'flex min-h-9 items-center gap-2.5 rounded-lg px-2 py-1',
        // In a low window, hide all steps but the current one: they would cover the page that this step
        // opens.
        isCurrent ? 'bg-white/6' : showsOnlyCurrent ? 'hidden' : '[@media(max-height:799px)]:hidden',
      )}
    >
      <ChecklistStepLabel isDone={isDone}>{text}</ChecklistStepLabel>
      {!isDone && (
        <Button
          size="sm"
          variant={isCurrent ? 'primary' : 'ghost'}
          aria-label={`${t('onboarding.tour.show')} — ${text}`}
          onClick={onShow}
        >
          {t('onboarding.tour.show')}
        </Button>
      )}
    </li>
  );
}
