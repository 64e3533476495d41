/** Settings of every widget that draws prizes: it decides soon, and whatever wins, the game hears of it. */
export const QUICK_PRIZE_SETTINGS = {
  wg: 'ollies-stack',
  n: 3,
  a1: 'one',
  a2: 'two',
  a3: 'three',
  spin: 1500,
  drop: 1200,
  hold: 1500,
};
