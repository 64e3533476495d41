/*
 * Decides whether, when and with which step the welcome dialog opens, then leads the streamer
 * through the steps. A stored flag keeps it from coming back once it is closed. Before it opens,
 * it waits for the streak or a timeout, for an open game page to close and for its turn among the
 * dialogs. The first step is then fixed, and it determines whether the streamer gets the
 * introduction or just the goal step.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { setStreakGoal, type StreakRecord, useStreak } from '../../data/progress/weeklyStreak.ts';
import { Icon, type IconName } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { StreakGoalPicker } from '../../pages/progress/streak/StreakGoalPicker.tsx';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { IconTile } from '../../ui/IconTile.tsx';
import { Modal } from '../../ui/Modal.tsx';
import { goToPage, useNavigationState } from '../navigation.ts';
import { runLearnAction } from '../runLearnAction.ts';
import { useIsDialogsTurn } from '../useIsDialogsTurn.ts';
import { readOnboardingFlag, setOnboardingFlag } from './onboardingFlag.ts';
import { openYouTubeVideo, SETUP_VIDEO } from './setupVideo.ts';

/**
 * Must be one of the names in the Flag type of onboardingFlag.ts. Under another name, the dialog
 * would appear again for streamers who have already closed it.
 */
const DONE_FLAG = 'zl-welcome-done';
/**
 * How long the dialog waits for the streak, in ms. If the streak hasn't been loaded by then, the dialog opens
 * without the step about it.
 */
const STREAK_TIMEOUT_MS = 3500;

/**
 * The order of the steps comes from the list in Steps, not from this type.
 */
type Step = 'hello' | 'needs' | 'goal' | 'ready';

/** Shown once, when the launcher is opened for the first time. */
export function WelcomeDialog() {
  // Passed as a function, so storage is read on mount and not on each render. Unreadable storage
  // counts as done, and the dialog stays away.
  const [isDone, setIsDone] = useState(() => readOnboardingFlag(DONE_FLAG));
  // The flag counts for later starts; the state removes the dialog now.
  const close = () => {
    setOnboardingFlag(DONE_FLAG);
    setIsDone(true);
  };
  return isDone ? null : <Welcome onClose={close} />;
}

function Welcome({ onClose }: { onClose: () => void }) {
  const { data: streak, isLoading } = useStreak();
  const { openGameId } = useNavigationState();
  const [isStreakWaitOver, setIsStreakWaitOver] = useState(false);
  /**
   * The first step, decided when the dialog opens. If the streak is loaded later, the visible step must not
   * change.
   */
  const [firstStep, setFirstStep] = useState<Step | null>(null);
  // An open game page holds the dialog back only until the first step is decided. Opening one
  // later doesn't hide a dialog that is already in use.
  const isWaitingForGamePage = openGameId !== null && firstStep === null;
  // A loaded streak is enough even before the timeout, and the timeout is enough without a streak.
  const canShow = useIsDialogsTurn(!isWaitingForGamePage && (streak !== null || isStreakWaitOver));

  // The cleanup stops the timer when the streak arrives or a game page opens, and closing that
  // page starts the full wait again. A change of isLoading restarts it too: if loading ends
  // without a streak after 1000 ms, the dialog waits until 4500 ms.
  useEffect(() => {
    if (streak || isWaitingForGamePage) return;
    const timer = setTimeout(() => setIsStreakWaitOver(true), STREAK_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [streak, isLoading, isWaitingForGamePage]);

  if (!canShow) return null;
  // Setting state during render makes React render again at once with the new value, and the null
  // check keeps this from looping. With 3 total days the first step is "goal"; with 0 days or no
  // streak it is "hello".
  if (firstStep === null) setFirstStep(streak && streak.totalDays > 0 ? 'goal' : 'hello');
  return firstStep && <Steps firstStep={firstStep} streak={streak} onClose={onClose} />;
}

interface StepsProps {
  firstStep: Step;
  /**
   * Can change from null to a record while the dialog is open, if the streak loads after the
   * timeout.
   */
  streak: StreakRecord | null;
  onClose: () => void;
}

const STEP_ICONS: Record<Step, IconName> = {
  hello: 'sparkles',
  needs: 'sparkles',
  goal: 'fire',
  ready: 'check',
};

/**
 * All steps are mounted at once, but the visible one has the key "shown". A step's content is
 * therefore mounted anew when it becomes visible, and an animation that runs on mount plays at
 * that moment.
 */
function Steps({ firstStep, streak, onClose }: StepsProps) {
  const t = useTranslator();
  const [step, setStep] = useState(firstStep);
  // "goal" is the first step only for streamers with at least one streak day, so it also tells the
  // two flows apart.
  const isReturning = firstStep === 'goal';
  // Computed on each render, so a streak that loads late adds the goal step. On "needs" the index
  // stays 1, but the next step changes from "ready" to "goal" and the dots go from 3 to 4.
  const steps: readonly Step[] = isReturning
    ? ['goal']
    : streak
      ? ['hello', 'needs', 'goal', 'ready']
      : ['hello', 'needs', 'ready'];
  const stepIndex = steps.indexOf(step);
  // Undefined on the first step, where the index is -1. The back button then becomes "skip" and
  // closes the dialog.
  const previousStep = steps[stepIndex - 1];
  // Undefined on the last step. In the flow with just "goal", this turns the main button into
  // "finish".
  const nextStep = steps[stepIndex + 1];
  const titles = {
    hello: t('onboarding.welcome.hello.title'),
    needs: t('onboarding.welcome.needs.title'),
    goal: t(isReturning ? 'onboarding.welcome.goal.titleNew' : 'onboarding.welcome.goal.title'),
    ready: t('onboarding.welcome.ready.title'),
  };

  const goToNextStep = () => {
    // The streamer continues without changing the proposed goal: save it as their choice.
    if (step === 'goal' && streak && !streak.goalSet) void setStreakGoal(streak.goal);
    // The goal is saved in the background, so moving on doesn't wait for it.
    if (nextStep) setStep(nextStep);
    else onClose();
  };
  // Returns a click handler. It closes first, so the done flag is set before the action leads
  // elsewhere.
  const closeAnd = (action: () => void) => () => {
    onClose();
    action();
  };

  return (
    <Modal
      open
      opensByItself
      closesOnBackdropClick={false}
      onClose={onClose}
      title={titles[step]}
      icon={STEP_ICONS[step]}
      maxWidth="max-w-lg"
      footer={
        <>
          {steps.length > 1 && <StepDots count={steps.length} current={stepIndex} />}
          {step === 'ready' ? (
            <>
              <Button variant="ghost" onClick={closeAnd(() => goToPage('learn'))}>
                {t('onboarding.welcome.ready.learn')}
              </Button>
              <Button variant="primary" onClick={closeAnd(() => runLearnAction({ kind: 'games' }))}>
                {t('onboarding.welcome.ready.play')}
                <Icon name="chevronRight" strokeWidth={2.5} className="size-3.5 shrink-0" />
              </Button>
            </>
          ) : (
            <>
              <Button variant="ghost" onClick={() => (previousStep ? setStep(previousStep) : onClose())}>
                {t(previousStep ? 'onboarding.welcome.back' : 'onboarding.welcome.skip')}
              </Button>
              <Button variant="primary" onClick={goToNextStep}>
                {t(nextStep ? 'onboarding.welcome.next' : 'onboarding.welcome.finish')}
              </Button>
            </>
          )}
        </>
      }
    >
      {/* All steps lie in the same grid cell. So the dialog is as high as the highest step, and the
          buttons stay where they are. */}
      <div className="grid">
        {steps.map((renderedStep) => (
          <div
            key={renderedStep === step ? 'shown' : renderedStep}
            className={classes(
              '[grid-area:1/1] flex flex-col justify-center gap-5 p-6',
              renderedStep !== step && 'invisible',
            )}
          >
            {renderedStep === 'hello' && <HelloStep />}
            {renderedStep === 'needs' && <NeedsStep />}
            {renderedStep === 'goal' && streak && <GoalStep streak={streak} isReturning={isReturning} />}
            {renderedStep === 'ready' && <ReadyStep />}
          </div>
        ))}
      </div>
    </Modal>
  );
}

const StepDots = ({ count, current }: { count: number; current: number }) => (
  <span aria-hidden className="mr-auto flex gap-1.5">
    {Array.from({ length: count }, (_, index) => (
      <span
        key={index}
        className={classes(
          'h-1.5 rounded-full transition-[width] duration-180 ease-settle',
          index === current ? 'w-5 bg-white' : 'w-1.5 bg-white/25',
        )}
      />
    ))}
  </span>
);

const BodyText = ({ children }: { children: ReactNode }) => (
  <p className="text-sm leading-relaxed text-gray-200">{children}</p>
);

/** The mascot Puddle. */
const PuddleImage = ({ mood }: { mood: 'wave' | 'cheer' }) => (
  <img
    src={`puddle/puddle-${mood}.webp`}
    alt=""
    draggable={false}
    className="size-24 shrink-0 animate-puddle-pop object-contain"
  />
);

/**
 * Each part needs two texts, such as "pick" for the heading and "pickBody" for the text below it.
 */
function HelloStep() {
  const t = useTranslator();
  return (
    <>
      <div className="flex items-center gap-5">
        <PuddleImage mood="wave" />
        <BodyText>{t('onboarding.welcome.hello.body')}</BodyText>
      </div>
      <ol className="grid gap-3 sm:grid-cols-3">
        {(['pick', 'live', 'gifts'] as const).map((part, index) => (
          <li key={part} className="flex flex-col gap-1 rounded-xl bg-white/5 p-4">
            <span className="mb-1 flex size-6 items-center justify-center rounded-full bg-[#c4f13a] text-xs font-bold text-black">
              {index + 1}
            </span>
            <span className="text-sm font-bold text-white">{t(`onboarding.welcome.hello.${part}`)}</span>
            <span className="text-xs leading-relaxed text-gray-400">
              {t(`onboarding.welcome.hello.${part}Body`)}
            </span>
          </li>
        ))}
      </ol>
    </>
  );
}

/**
 * The const assertion keeps the exact icon names; as plain strings they wouldn't fit the icon
 * type.
 */
const NEED_ICONS = { live: 'signal', studio: 'camera', games: 'play' } as const;

function NeedsStep() {
  const t = useTranslator();
  return (
    <>
      <ul className="flex flex-col gap-5">
        {(['live', 'studio', 'games'] as const).map((need) => (
          <li key={need} className="flex items-start gap-4">
            <IconTile icon={NEED_ICONS[need]} accent="#c4f13a" className="size-10!" />
            <div className="min-w-0">
              <h3 className="text-sm font-bold text-white">{t(`onboarding.welcome.needs.${need}`)}</h3>
              <p className="mt-0.5 text-xs leading-relaxed text-gray-400">
                {t(`onboarding.welcome.needs.${need}Body`)}
              </p>
            </div>
          </li>
        ))}
      </ul>
      {SETUP_VIDEO && (
        <Button size="sm" icon="play" className="self-start" onClick={() => openYouTubeVideo(SETUP_VIDEO)}>
          {t('onboarding.welcome.needs.video')}
        </Button>
      )}
    </>
  );
}

/**
 * Rendered only with a loaded streak, so it needs no empty state.
 */
function GoalStep({ streak, isReturning }: { streak: StreakRecord; isReturning: boolean }) {
  const t = useTranslator();
  // The icon name is also the React key, so no two entries may share one. The gift line is left
  // out when the streak has no rewards.
  const advantages = [
    ['fire', t('onboarding.welcome.goal.point1')],
    ['shield', t('onboarding.welcome.goal.point2')],
    ...(streak.rewards.length > 0 ? [['gift', t('onboarding.welcome.goal.point3')] as const] : []),
  ] as const;
  return (
    <>
      <BodyText>
        {t(isReturning ? 'onboarding.welcome.goal.bodyNew' : 'onboarding.welcome.goal.body')}
      </BodyText>
      <StreakGoalPicker goal={streak.goal} hasHint={false} />
      <ul className="flex flex-col gap-3 border-t border-white/8 pt-5">
        {advantages.map(([icon, text]) => (
          <li key={icon} className="flex items-start gap-3 text-xs leading-relaxed text-gray-300">
            <Icon name={icon} className="size-5 shrink-0 text-gray-400" />
            {text}
          </li>
        ))}
      </ul>
    </>
  );
}

/**
 * Has no buttons of its own: Steps puts the two final actions in the dialog's footer.
 */
function ReadyStep() {
  const t = useTranslator();
  return (
    <div className="flex flex-col items-center gap-5 text-center">
      <PuddleImage mood="cheer" />
      <BodyText>{t('onboarding.welcome.ready.body')}</BodyText>
    </div>
  );
}
