import { find, int, registerRestorableState, mixHex, on, runNowAndOnResize, replay } from '../../kit/kit.ts';

/**
 * When the tower has reached the goal, the counter waits this long before it adds a win, in ms. If there is a
 * round timer in the scene, it reports within this time that it will decide about the win.
 */
const WIN_DELAY_MS = 400;
/** How wide the text may be, as a share of the box. */
const MAX_TALLY_SHARE = 0.88;
const DEFAULT_TARGET = 10;

export interface WinCounterOptions {
  wins: number;
  autowin: boolean;
  color: string;
}

/**
 * Counts how often the tower has reached the streamer's goal. `defaultEdgeColor`: the color of the box's
 * lower edge if `color` isn't a valid color.
 */
export const startWinCounter = (
  { wins, autowin, color }: WinCounterOptions,
  defaultEdgeColor: string,
): void => {
  const box = find('.box');
  const tallyElement = find('.tally');
  const target = Math.max(1, int('target', DEFAULT_TARGET) || DEFAULT_TARGET);
  let winCount = wins;
  let pendingWinTimer = 0;

  const fitTally = (): void => {
    const scale = (box.clientWidth * MAX_TALLY_SHARE) / Math.max(1, tallyElement.offsetWidth);
    tallyElement.style.setProperty('--fit', Math.min(1, scale).toFixed(3));
  };

  const showWins = (): void => {
    tallyElement.textContent = `${winCount}/${target}`;
    fitTally();
  };

  const cancelPendingWin = (): void => {
    clearTimeout(pendingWinTimer);
    pendingWinTimer = 0;
  };

  const addWin = (): void => {
    cancelPendingWin();
    winCount++;
    showWins();
    replay(box, 'won');
  };

  box.style.setProperty('--box', color);
  box.style.setProperty('--lip', mixHex(color, '#000000', 0.22, defaultEdgeColor));
  showWins();
  runNowAndOnResize(fitTally);

  const scheduleWin = (): void => {
    cancelPendingWin();
    pendingWinTimer = window.setTimeout(addWin, WIN_DELAY_MS);
  };

  registerRestorableState({
    resetOnChangeOf: [wins],
    save: () => ({ won: winCount, isDue: pendingWinTimer !== 0 }),
    restore(saved) {
      winCount = saved.won;
      showWins();
      if (saved.isDue) scheduleWin();
    },
  });
  if (autowin) on('towerGoal', scheduleWin);
  on('towerTimer', (timer) => {
    if (timer?.armed) cancelPendingWin();
  });
  on('towerGoalLost', cancelPendingWin);
  on('towerWin', addWin);
};
