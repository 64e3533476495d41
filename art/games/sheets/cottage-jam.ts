/*
 * Describes a building game set in a stomach as plain data, with a short timed escape from its one
 * reset.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The hide action undoes doctor within 8 seconds, and its key must match in helpfulActions and
 * rescueActions. The doctor text mentions hiding as well, so it has to change along with the
 * rescue. Without a doctor to hide from, the same action gives ten bricks instead. Bricks are the
 * running count, while movingday and surgery change the wins by one each, up and down.
 */
export const sheet: GameFactSheet = {
  hero: 'Tom Tack, a builder the size of a pea in a yellow hard hat',
  gameplay: "builds a cottage in a giant's stomach",
  place: 'a round pink belly with a pond of soup',
  goal: 'a roof before the next meal',
  controls: 'a click sets a brick, a drag moves one that the belly has shaken loose',
  countedThing: 'bricks',
  settings: {
    Autoplay: 'Tom builds by himself',
    Blueprint: 'hut, cottage or castle',
    Appetite: 'how often the giant swallows',
    'Rescue window': 'time to HIDE!',
  },
  helpfulActions: {
    delivery: 'a drone brings a parcel of bricks down the throat',
    hide: 'HIDE! Tom turns off the light, and the doctor sees nothing',
    movingday: 'moving day, the whole house is lifted out, one win more',
    nail: 'a nail from the likes',
    helper: 'a new follower waves and lends a hand',
  },
  harmfulActions: {
    hiccup: 'a hiccup, and a pickle knocks off the chimney',
    fork: 'a fork comes down and takes a wall',
    water: 'a glass of water floods the cellar',
    hotsauce: 'hot sauce sets the porch on fire',
    vacuum: 'a vacuum cleaner hose sucks up bricks',
    surgery: 'tongs lift out a wall, one win less',
  },
  resetActions: {
    doctor: 'the doctor finds the house on the X-ray, unless Tom hides',
  },
  rescueActions: {
    hide: { undoes: 'doctor', seconds: 8, otherwise: 'Tom rests in the dark and wakes with ten bricks more' },
  },
  skyColours: ['#f0607a', '#ff9aa8', '#ffd0c9'],
  groundColour: '#e85a78',
  mainColours: ['#ffd23f', '#5aa0e0', '#c9704a', '#8fd04a', '#ffffff'],
  landscapeCoverIdea:
    'a crooked cottage on a meatball in the soup, Tom on the roof holds on, a huge fork comes in',
  portraitCoverIdea: "down the throat falls a pickle as big as a bus, Tom's half built cottage below",
};
