import { find, int, persistState, mixHex, on, onLayout, replay } from '../../kit/kit.ts';

/** A round timer that owns the goal's win speaks up within this time, ms. */
const GRACE_MS = 400;
/** The share of the box that the tally may take */
const ROOM = 0.88;
const DEFAULT_TARGET = 10;

export interface WinCounterOptions {
  wins: number;
  autowin: boolean;
  color: string;
}

/** Counts the towers that have reached the streamer's goal, in whatever box the page gives its colour. */
export const winCounter = ({ wins, autowin, color }: WinCounterOptions, plainLip: string): void => {
  const box = find('.box');
  const tally = find('.tally');
  const target = Math.max(1, int('target', DEFAULT_TARGET) || DEFAULT_TARGET);
  let won = wins;
  let award = 0;

  const fit = (): void => {
    const share = (box.clientWidth * ROOM) / Math.max(1, tally.offsetWidth);
    tally.style.setProperty('--fit', Math.min(1, share).toFixed(3));
  };

  const show = (): void => {
    tally.textContent = `${won}/${target}`;
    fit();
  };

  const cancelAward = (): void => {
    clearTimeout(award);
    award = 0;
  };

  const addWin = (): void => {
    cancelAward();
    won++;
    show();
    replay(box, 'won');
  };

  box.style.setProperty('--box', color);
  box.style.setProperty('--lip', mixHex(color, '#000000', 0.22, plainLip));
  show();
  onLayout(fit);

  const awardSoon = (): void => {
    cancelAward();
    award = window.setTimeout(addWin, GRACE_MS);
  };

  persistState({
    dependsOn: [wins],
    save: () => ({ won, isDue: award !== 0 }),
    restore(told) {
      won = told.won;
      show();
      if (told.isDue) awardSoon();
    },
  });
  if (autowin) on('towerGoal', awardSoon);
  on('towerTimer', (timer) => {
    if (timer?.armed) cancelAward();
  });
  on('towerGoalLost', cancelAward);
  on('towerWin', addWin);
};
