import { towerTimer as widget } from '../../../shared/widgets/towerTimer.ts';
import {
  createCountdown,
  find,
  int,
  persistState,
  on,
  replay,
  readSettings,
  createShowTimers,
  towerReset,
  towerTimer,
  towerWin,
  beforePageIsReplaced,
} from '../../kit/kit.ts';
import { createCallouts } from './callouts.ts';

/** How long the last animation of the number takes, in ms. */
const FIRE_ANIMATION_MS = 500;

const { auto, color, secs } = readSettings(widget);
// With 0 seconds, use the default time.
const roundSeconds = int('secs', secs) === 0 ? widget.settings.secs.def : secs;
const stage = find('.stage');
const count = find('.count');
const callouts = createCallouts();
const timers = createShowTimers();
let isRunning = false;

const hide = (): void => stage.classList.remove('on');

const clock = createCountdown({
  onSecond(left) {
    count.textContent = String(left);
    count.style.setProperty('--digits', String(Math.max(2, count.textContent.length)));
    replay(count, 'tick');
  },
  onEnd() {
    stop();
    count.classList.remove('tick');
    replay(count, 'fire');
    timers.schedule(FIRE_ANIMATION_MS, hide);
    // Report the win before the tower is reset, so that it still counts for this tower.
    towerWin();
    towerReset();
  },
});

const start = (): void => {
  // Send this even if the timer is already running: otherwise, the win counters would count the reached goal
  // themselves.
  towerTimer(true);
  if (!isRunning) runUntil(Date.now() + roundSeconds * 1000);
};

const runUntil = (endsAt: number): void => {
  isRunning = true;
  timers.clear();
  count.classList.remove('fire');
  stage.classList.add('on');
  clock.runUntil(endsAt);
  callouts.start((endsAt - Date.now()) / 1000);
};

const stop = (): void => {
  isRunning = false;
  clock.stop();
  callouts.stop();
  towerTimer(false);
};

persistState({
  isTransient: () => true,
  outlivesEvening: true,
  save: clock.endsAt,
  restore(endsAt) {
    if (endsAt === 0) return;
    towerTimer(true);
    runUntil(endsAt);
  },
});
beforePageIsReplaced(callouts.stop);

count.style.color = color;
if (auto) on('towerGoal', start);
on('towerGoalLost', () => {
  if (!isRunning) return;
  stop();
  hide();
});
