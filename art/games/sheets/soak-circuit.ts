/*
 * Gives the facts of an obstacle run over water as constant text. Actions shift Bo by levels,
 * change how the course moves or fire gloves at him. The wall gloves can be switched during play,
 * and save is bound to the reset.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The Punches setting gives the starting state, on, and punchtoggle flips it, so one use turns the
 * wall gloves off and a second turns them on again. Here cheer comes from a new follower and
 * heckle from a hundred likes, the reverse of the quick-spark sheet, so a shared key does not
 * imply a shared trigger. The save rule allows 12 seconds to undo reset.
 */
export const sheet: GameFactSheet = {
  hero: 'Bo, a contestant with a violet fin on his yellow helmet and a red shirt',
  gameplay: 'runs a padded course over water, one level after the other',
  place: 'a floating obstacle course under a pink afternoon sky',
  goal: 'the last podium, dry if possible',
  controls: 'the arrow keys run, Space jumps, and a second Space grabs the bar',
  countedThing: 'levels',
  settings: {
    Punches: 'the gloves in the wall, on at first',
    Water: 'how long a swim back takes',
    'Rescue window': 'time for the lifebelt',
  },
  helpfulActions: {
    freeze: 'the moving pads stand still for a moment',
    up1: 'a beam lifts Bo one level up',
    save: 'a lifebelt keeps the levels that a reset would take',
    up10: 'a green gate shoots Bo ten levels up',
    winplus: 'one win more on the board',
    cheer: 'a new follower stops the pads with a snowflake',
  },
  harmfulActions: {
    punch: 'a red boxing glove shoots out of the wall',
    down1: 'one tile tips and Bo slides a level down',
    down10: 'a purple whirl swallows ten levels',
    bigpunch: 'a glove as big as a car clears the whole path',
    winminus: 'one win floats away',
    heckle: 'a hundred likes load a glove',
  },
  resetActions: {
    reset: 'a plug is pulled and Bo lands at the start, soaked',
  },
  neutralActions: {
    turbo: 'everything on the course runs faster, Bo too',
    punchtoggle: 'the boxing gloves in the wall go on or off',
  },
  rescueActions: {
    save: {
      undoes: 'reset',
      seconds: 12,
      otherwise: 'Bo wears the lifebelt and the next loss of levels misses him',
    },
  },
  skyColours: ['#ff6fae', '#ffa3c4', '#ffe0d6'],
  groundColour: '#12b3e6',
  mainColours: ['#ffd21f', '#12b3e6', '#ff4b3a', '#ffffff', '#7a3ff2'],
  landscapeCoverIdea: 'Bo in mid air over the pool, knocked sideways by a huge red glove, splash waiting',
  portraitCoverIdea: 'a tower of pads and rollers over the water, Bo hangs from a bar by one hand',
};
