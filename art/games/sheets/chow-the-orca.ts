/*
 * Describes a feeding game as plain data, in which weight is the score and a timed escape can undo
 * the one reset.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The key bitefree appears twice, as a helpful action and as the rescue that undoes kraken within
 * 10 seconds. With no kraken to escape, the otherwise text turns it into an extra meal. The orca
 * is both the goal and a harmful action, so its weight setting and the goal should be changed with
 * each other in mind. That weight, 1,000 kilograms, is a text with a comma and not a number.
 */
export const sheet: GameFactSheet = {
  hero: 'Nibbs, a small yellow shark with a big appetite',
  gameplay: 'eats what is smaller and flees from what is bigger',
  place: 'a deep blue bay with lilac corals',
  goal: 'heavy enough to take a bite out of the orca',
  controls: 'Nibbs swims after the mouse, a click is a burst of speed',
  countedThing: 'kilograms',
  settings: {
    Autoplay: 'Nibbs hunts by himself',
    'Orca weight': '1,000 kilograms to beat',
    'Rescue window': 'time to bite free',
  },
  helpfulActions: {
    feast: 'a golden fish leads five small ones straight into his mouth',
    bitefree: "he bites himself free from the kraken's arm",
    frenzy: 'Nibbs spins in a whirl and eats everything in it',
    krill: 'a cloud of krill from the likes',
    snack: 'a new follower throws a fish biscuit',
  },
  harmfulActions: {
    jelly: 'a jellyfish stings, and he spits out his lunch',
    eel: 'an electric eel lights him up from the inside',
    anchor: 'an anchor drops on his head',
    torpedo: 'a yellow submarine fires a torpedo',
    orca: 'the orca takes a bite first',
  },
  resetActions: {
    kraken: 'the kraken squeezes out every kilo, unless he bites free',
  },
  rescueActions: {
    bitefree: {
      undoes: 'kraken',
      seconds: 10,
      otherwise: 'he snaps at whatever swims nearest and eats it whole',
    },
  },
  skyColours: ['#0b3fb0', '#1f7de0', '#5fd0f0'],
  groundColour: '#b08ae8',
  mainColours: ['#ffd21f', '#ff7a4a', '#1b2140', '#ffffff', '#ff8ac4'],
  landscapeCoverIdea:
    'Nibbs with a wide open mouth after a shoal, behind him the orca opens a far bigger one',
  portraitCoverIdea: 'fish below fish, each about to eat the next, the huge orca at the bottom with a smile',
};
