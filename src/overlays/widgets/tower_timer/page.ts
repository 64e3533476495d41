import { towerTimer as widget } from '../../../shared/widgets/towerTimer.ts';
import {
  createCountdown,
  find,
  int,
  registerRestorableState,
  on,
  replay,
  readSettings,
  createTimerGroup,
  towerReset,
  towerTimer,
  towerWin,
  runBeforePageIsReplaced,
} from '../../kit/kit.ts';
import { createSpokenCountdown } from './spokenCountdown.ts';

/**
 * When the time is up, the number grows and fades. This is how long that animation takes before the timer
 * disappears, in ms.
 */
const FIRE_ANIMATION_MS = 500;

const { auto, color, secs } = readSettings(widget);
// With 0 seconds, use the default time.
const roundSeconds = int('secs', secs) === 0 ? widget.settings.secs.def : secs;
const timerElement = find('.stage');
const numberElement = find('.count');
const spokenCountdown = createSpokenCountdown();
const timers = createTimerGroup();
let isRunning = false;

const hide = (): void => timerElement.classList.remove('on');

const clock = createCountdown({
  onSecond(remainingSeconds) {
    numberElement.textContent = String(remainingSeconds);
    numberElement.style.setProperty('--digits', String(Math.max(2, numberElement.textContent.length)));
    replay(numberElement, 'tick');
  },
  onEnd() {
    stop();
    numberElement.classList.remove('tick');
    replay(numberElement, 'fire');
    timers.schedule(FIRE_ANIMATION_MS, hide);
    // Report the win before the tower is reset, so that it still counts for this tower.
    towerWin();
    towerReset();
  },
});

const start = (): void => {
  // Tell the win counters that a timer runs, even if it was already running. Otherwise, they would count the
  // reached goal as a win before the time is over.
  towerTimer(true);
  if (!isRunning) runUntil(Date.now() + roundSeconds * 1000);
};

const runUntil = (endsAt: number): void => {
  isRunning = true;
  timers.clear();
  numberElement.classList.remove('fire');
  timerElement.classList.add('on');
  clock.runUntil(endsAt);
  spokenCountdown.start((endsAt - Date.now()) / 1000);
};

const stop = (): void => {
  isRunning = false;
  clock.stop();
  spokenCountdown.stop();
  towerTimer(false);
};

registerRestorableState({
  endsSoon: () => true,
  isKeptNextEvening: true,
  save: clock.endsAt,
  restore(endsAt) {
    if (endsAt === 0) return;
    towerTimer(true);
    runUntil(endsAt);
  },
});
runBeforePageIsReplaced(spokenCountdown.stop);

numberElement.style.color = color;
if (auto) on('towerGoal', start);
on('towerGoalLost', () => {
  if (!isRunning) return;
  stop();
  hide();
});
