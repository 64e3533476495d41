/*
 * Describes clearing a shop floor as constant text. The count is of items still lying about, so it
 * has to fall to zero, while aisleup and aisledown move the position along the way to the exit.
 * The big spill undoes the work unless save answers it.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Two different times belong to save: 10 seconds in which it can undo bigspill, and 30 seconds for
 * which the shutter covers the aisle when there is nothing to undo. The second exists only inside
 * the otherwise text, so changing it means editing prose. The string in undoes has to match the
 * bigspill key.
 */
export const sheet: GameFactSheet = {
  hero: 'Leo, a shop boy with round red glasses in a striped apron with a broom wider than the aisle',
  gameplay: 'pushes everything that fell off the shelves out of the way',
  place: 'a supermarket aisle in cool white and tomato red',
  goal: 'an empty floor before the doors open',
  controls: 'the mouse pushes the broom, a quick flick sends everything flying',
  countedThing: 'items on the floor',
  settings: {
    Autoplay: 'Leo sweeps alone',
    Aisles: '8 to the exit',
    Broom: 'how wide it is',
    'Rescue window': 'time to pull the shutter down',
  },
  helpfulActions: {
    bagboy: 'a boy in a red cap carries off an armful',
    nightcrew: 'the ride-on scrubber hums down the aisle',
    save: 'a shutter keeps the shelves closed',
    aisleup: 'one aisle further',
    mop: 'a mop from the likes',
  },
  harmfulActions: {
    spill: 'a bucket of bouncing balls tips over',
    crate: 'a crate bursts open',
    pallet: 'a whole pallet slides off the fork',
    aisledown: 'one aisle back',
    heckle: 'a new follower puts one thing back on the wrong shelf',
  },
  resetActions: {
    bigspill: 'a barrel rolls down the aisle and empties everything, unless the shutter is down',
  },
  neutralActions: {
    closing: 'closing early, the lights go half out',
  },
  rescueActions: {
    save: { undoes: 'bigspill', seconds: 10, otherwise: 'the shutter covers this aisle for 30 seconds' },
  },
  skyColours: ['#f2f6fa', '#ffffff', '#dfe8f0'],
  groundColour: '#e8eef2',
  mainColours: ['#ff4436', '#2fb86a', '#ffc21f', '#3f8fe0', '#8a5cf0'],
  landscapeCoverIdea: 'Leo pushes the broom with a wave of oranges, cans and balls before it',
  portraitCoverIdea:
    'shelves like a canyon, boxes rain down, Leo at the bottom leans on his broom with all his might',
};
