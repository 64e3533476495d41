/*
 * Gives the facts of a snow clearing game whose count of snowflakes should fall while new snow
 * keeps coming. Helpful actions open paths, harmful ones bring or push back snow, and the wins
 * change by one through jetblower and townplow.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The avalanche has no rescue: its phrase says WITHOUT rescue time, and rescueActions and a rescue
 * setting are both absent, so these belong together in any change. There are no neutral actions
 * either. A welcome is harmful because the new follower throws a snowball, though the same key is
 * helpful in tile-tabby.ts.
 */
export const sheet: GameFactSheet = {
  hero: 'Sven, a postman turned snow plow driver with a yellow bobble hat',
  gameplay: 'clears a parking lot flake by flake while it snows',
  place: 'a mountain village at a lilac dusk',
  goal: 'asphalt, all of it',
  controls: 'the arrow keys steer the plow, Space tilts the blade',
  countedThing: 'snowflakes',
  settings: {
    Autoplay: 'the plow looks for the deepest drift',
    Site: 'driveway, parking lot or airfield',
    Snowfall: 'from a flurry to a white wall',
  },
  helpfulActions: {
    reindeer: 'a reindeer pulls a plow',
    plowcrew: 'the teal plow pushes a street free',
    robots: 'the Robot Snowblowers roar off',
    jetblower: 'a jet engine on wheels, one win more',
    penguin: 'a penguin shovels a path',
  },
  harmfulActions: {
    snowball: 'a snowball bursts into a drift',
    cannon: 'a snow cannon covers the cars',
    pup: 'a pup digs and throws the snow back',
    dumptruck: 'a truck tips a mountain of snow',
    blizzard: 'a blizzard, and nobody sees a thing',
    townplow: "the town's plow pushes it all back, one win less",
    welcome: 'a new follower throws a snowball',
  },
  resetActions: {
    avalanche: 'the avalanche buries the lot, WITHOUT rescue time',
  },
  skyColours: ['#6a6af0', '#b79cff', '#ffd6ea'],
  groundColour: '#f3f7ff',
  mainColours: ['#ff4b4b', '#14b3a8', '#ff8a1f', '#ffffff', '#3a3f7a'],
  landscapeCoverIdea:
    'an orange plow blade throws a high white wave, Sven leans out of the cab, a penguin flies along',
  portraitCoverIdea:
    "a snow wall as high as the picture with a car's eyes looking out, Sven digs at the foot",
};
