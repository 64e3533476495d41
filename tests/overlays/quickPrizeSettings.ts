/**
 * Settings for any widget that draws prizes. The animations are short, and each prize has an action, so that
 * every result sends a request to the launcher.
 */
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
