/*
 * Gives the facts of a hammering game whose count of nails should fall. Helpful actions press
 * nails into the floor, and harmful ones mostly scatter new ones or pull old ones out. The wins
 * move separately, up by one with bigroll and down by one with inspector.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * A reset by bigpop is final, so there is no rescueActions block and no rescue setting to go with
 * it. The key randtool sits under neutralActions since its phrase promises a random tool and not a
 * good or bad result. A welcome counts as harmful because the new follower brings one more nail.
 */
export const sheet: GameFactSheet = {
  hero: 'Hank, a carpenter with a red beard, a folded paper hat and a hammer bigger than himself',
  gameplay: 'drives in the nails that keep popping up',
  place: 'a house of fresh beams on a building site under a clear sky',
  goal: 'a floor without one nail head to stub a toe on',
  controls: 'the mouse aims, a click swings; hold it for the big swing',
  countedThing: 'nails',
  settings: {
    Autoplay: 'Hank hammers alone',
    Site: 'dog house, cabin or barn',
    'Thumb luck': 'how often he hits it',
  },
  helpfulActions: {
    beaver: 'a beaver slaps nails flat with its tail',
    crew: 'a road roller presses a whole strip down',
    bots: 'the Hammer Bots drum across the floor',
    bigroll: 'the giant roller, one win more',
    woodpecker: 'a woodpecker hammers one in',
  },
  harmfulActions: {
    toss: 'a carton of nails tips over',
    nailgun: 'a nail gun shoots rows of them',
    gull: 'a seagull pulls nails out and sells them',
    truck: 'a truck brings a rack of long ones',
    storm: 'a downpour makes the wood spit them out',
    inspector: 'the inspector in thin shoes, one win less',
    welcome: 'a new follower brings a nail',
  },
  resetActions: {
    bigpop: 'every nail pops up at once, WITHOUT rescue time',
  },
  neutralActions: {
    randtool: 'RANDOM TOOL: a frying pan, a shoe or a wrecking ball',
  },
  skyColours: ['#48b4ff', '#9ad8ff', '#ffe6bf'],
  groundColour: '#e4ad66',
  mainColours: ['#ff5a2f', '#e4ad66', '#c9d3df', '#ffd23f', '#14a3a8'],
  landscapeCoverIdea:
    'Hank at the top of his swing, a forest of fat nails before him, one looks up in horror',
  portraitCoverIdea: 'beams rise like a cathedral, a giant hammer hangs over one last crooked nail',
};
