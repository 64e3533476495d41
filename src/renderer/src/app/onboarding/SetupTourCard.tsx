import { useEffect } from 'react';
import { useGame } from '../../data/games/gameList.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { useLearnDone } from '../../data/launcher/lessonsDone.ts';
import { useStreak } from '../../data/progress/streak.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { CornerCard } from '../../ui/CornerCard.tsx';
import { IconButton } from '../../ui/IconButton.tsx';
import { ProgressBar } from '../../ui/ProgressBar.tsx';
import { fillsWindow, goToPage, usePlace } from '../navigation.ts';
import { runLearnAction } from '../runLearnAction.ts';
import { openStoreGame } from './openStoreGame.ts';
import { StepText } from './StepText.tsx';
import { changeSetupTour, markTourStep, type SetupTourState, useSetupTour } from './setupTour.ts';
import { doneTourSteps, SETUP_TOUR_STEPS, type TourStep } from './tourProgress.ts';

/** So long the last check mark can be seen. */
const FAREWELL_MS = 5000;

/** Leads from a game in the store to one on the stream, wherever the streamer is meanwhile. */
export function SetupTourCard() {
  const tour = useSetupTour();
  const game = useGame(tour?.gameId ?? '');
  return tour && game && game.status !== 'hidden' && <Card tour={tour} game={game} />;
}

const LEAD: Record<TourStep, (gameId: string) => void> = {
  download: openStoreGame,
  play: openStoreGame,
  gifts: () => runLearnAction({ kind: 'studio', page: 'actions' }),
  show: () => runLearnAction({ kind: 'studio', page: 'overlay', open: 'gifts' }),
  capture: () => goToPage('learn', { lesson: 'capture-game' }),
  tiktok: () => runLearnAction({ kind: 'studio', page: 'live' }),
};

function Card({ tour, game }: { tour: SetupTourState; game: StoreGame }) {
  const t = useTranslator();
  const { data: streak } = useStreak();
  const lessonsDone = useLearnDone();
  const isInstalled = useLocalGames(({ installed }) => installed.has(game.id));
  const isRunning = useLocalGames(({ running }) => running.game && running.gameId === game.id);
  useEffect(() => {
    if (isRunning) markTourStep('play');
  }, [isRunning]);

  const done = doneTourSteps(tour, {
    isInstalled,
    isRunning,
    hasStreamed: (streak?.totalDays ?? 0) > 0,
    lessonsDone,
  });
  const isOver = done.length === SETUP_TOUR_STEPS.length;
  useEffect(() => {
    if (!isOver) return;
    const timer = setTimeout(() => changeSetupTour({ hidden: true }), FAREWELL_MS);
    return () => clearTimeout(timer);
  }, [isOver]);

  const isAlone = fillsWindow(usePlace());
  const { collapsed = false } = tour;
  const title = t('onboarding.tour.title', { game: game.title });
  const current = SETUP_TOUR_STEPS.find((step) => !done.includes(step));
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
            {isOver ? t('onboarding.tour.done') : title}
          </h2>
          <p className="text-[11px] text-gray-400">
            {t('onboarding.tour.progress', { done: done.length, total: SETUP_TOUR_STEPS.length })}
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
        <ProgressBar share={done.length / SETUP_TOUR_STEPS.length} />
      </div>
      {!collapsed && !isOver && (
        <ol className="mt-2 flex flex-col">
          {SETUP_TOUR_STEPS.map((step) => (
            <Step
              key={step}
              text={t(`onboarding.tour.steps.${step}`, { game: game.title })}
              isDone={done.includes(step)}
              isCurrent={step === current}
              isAlone={isAlone}
              onShow={() => {
                // These can't be seen from here.
                if (step !== 'download' && step !== 'play') markTourStep(step);
                LEAD[step](game.id);
              }}
            />
          ))}
        </ol>
      )}
    </CornerCard>
  );
}

interface StepProps {
  text: string;
  isDone: boolean;
  /** The first that is still to be done. */
  isCurrent: boolean;
  /** The page gives way to the card: only the current one shows. */
  isAlone: boolean;
  onShow: () => void;
}

function Step({ text, isDone, isCurrent, isAlone, onShow }: StepProps) {
  const t = useTranslator();
  return (
    <li
      aria-current={isCurrent ? 'step' : undefined}
      className={classes(
        'flex min-h-9 items-center gap-2.5 rounded-lg px-2 py-1',
        // In a low window the others would lie over what the step leads to.
        isCurrent ? 'bg-white/6' : isAlone ? 'hidden' : '[@media(max-height:799px)]:hidden',
      )}
    >
      <StepText isDone={isDone}>{text}</StepText>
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
