import { towerTimer as widget } from '../../../shared/widgets/towerTimer.ts';
import {
  countdown,
  find,
  int,
  keepTotals,
  on,
  replay,
  settings,
  showTimers,
  towerReset,
  towerTimer,
  towerWin,
  whenLeaving,
} from '../../kit/kit.ts';
import { callouts } from './callouts.ts';

/** How long the number fires away, ms */
const FIRE_MS = 500;

const { auto, color, secs } = settings(widget);
// No time at all is the usual time.
const length = int('secs', secs) === 0 ? widget.settings.secs.def : secs;
const stage = find('.stage');
const count = find('.count');
const calls = callouts();
const steps = showTimers();
let isRunning = false;

const hide = (): void => stage.classList.remove('on');

const clock = countdown({
  second(left) {
    count.textContent = String(left);
    count.style.setProperty('--digits', String(Math.max(2, count.textContent.length)));
    replay(count, 'tick');
  },
  end() {
    stop();
    count.classList.remove('tick');
    replay(count, 'fire');
    steps.later(FIRE_MS, hide);
    // The win first: it counts while the tower still stands.
    towerWin();
    towerReset();
  },
});

const start = (): void => {
  // Also for a goal that is told again: the win counters wait for whoever owns each of them.
  towerTimer(true);
  if (!isRunning) runUntil(Date.now() + length * 1000);
};

const runUntil = (endsAt: number): void => {
  isRunning = true;
  steps.clear();
  count.classList.remove('fire');
  stage.classList.add('on');
  clock.until(endsAt);
  calls.start((endsAt - Date.now()) / 1000);
};

const stop = (): void => {
  isRunning = false;
  clock.stop();
  calls.stop();
  towerTimer(false);
};

keepTotals({
  hasEnd: () => true,
  outlivesEvening: true,
  tell: clock.endsAt,
  goOn(endsAt) {
    if (endsAt === 0) return;
    towerTimer(true);
    runUntil(endsAt);
  },
});
whenLeaving(calls.stop);

count.style.color = color;
if (auto) on('towerGoal', start);
on('towerGoalLost', () => {
  if (!isRunning) return;
  stop();
  hide();
});
