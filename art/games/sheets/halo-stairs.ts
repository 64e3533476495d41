/*
 * Static facts about a cherub climbing a stairway to a gate. Two tallies appear in the texts,
 * steps climbed and wins, and separate events move each of them. A rescue entry links one helper
 * to the reset event, by key and with a time limit.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Gate puts a win at step 500 at first, so from the bottom ten wings events of fifty steps each
 * would cover the distance, while halo gives a single step. A winplus and a winminus cancel out.
 * The undoes value storm has to stay equal to the resetActions key, and angel is likewise used in
 * two groups; its window is 10 seconds.
 */
export const sheet: GameFactSheet = {
  hero: 'Pim, a chubby cherub in blue pajamas with a halo that never sits straight',
  gameplay: 'runs up the golden stairs and dodges everything that comes down them',
  place: 'golden stairs in a cream sky, clouds for a handrail',
  goal: 'the gate at the top; every passage is a win',
  controls: 'Space climbs, the left and right arrows dodge',
  countedThing: 'steps',
  settings: {
    Autoplay: 'Pim climbs and dodges by himself',
    Gate: 'the step on which a win waits, 500 at first',
    Slippers: 'how much grip the stairs have',
    'Rescue window': 'time for the guardian angel',
  },
  helpfulActions: {
    halo: 'the halo hops and takes Pim one step up',
    wings: 'white wings flap him fifty steps higher',
    winplus: 'the gate rings for one win more',
    angel: 'a guardian angel catches him by the pajamas',
    cheer: 'a pink heart pushes from below',
  },
  harmfulActions: {
    bomb: 'a small bomb bounces down step by step',
    bombcluster: 'five bombs at once',
    ice: 'the stairs freeze and he slides on his seat',
    ram: 'a woolly ram charges down with its head low',
    collapse: 'the steps break away under his feet',
    winminus: 'the gate takes a win back',
    heckle: 'a pebble rolls under his heel',
  },
  resetActions: {
    storm: 'a dark cloud sucks him in and drops him at the first step',
  },
  rescueActions: {
    angel: {
      undoes: 'storm',
      seconds: 10,
      otherwise: 'the angel walks one flight of stairs ahead and takes the next bomb',
    },
  },
  skyColours: ['#8fd3ff', '#ffe9b8', '#fff7de'],
  groundColour: '#ffc846',
  mainColours: ['#ffd23f', '#5aa9ff', '#ffffff', '#ff7a6b', '#ffcfa8'],
  landscapeCoverIdea:
    "the stairs rise from left to right, Pim runs at the viewer's side, a ram comes tumbling down at him",
  portraitCoverIdea: 'stairs in a spiral, Pim small feet in mid jump over a bomb, the gate glowing far above',
};
