/*
 * Gives the facts of a cleaning game in which the counted dirt has to go down. Helpful actions
 * scrub or carry grease away, while harmful ones bring more of it or hold the cleaner up. Two
 * actions touch the wins as well: sweeper adds one and inspector takes one.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The flood cannot be undone: its phrase says so, and there is neither a rescueActions entry nor a
 * rescue setting. Giving it a rescue would mean changing all three. The key mystery is neutral
 * because the bag may hold soap or fries. Action keys have meaning within their own sheet: raccoon
 * is harmful here but helpful in vault-grab.ts.
 */
export const sheet: GameFactSheet = {
  hero: 'Greta, a cleaner with a violet bun, rolled sleeves and a green headscarf on a ride-on scrubber',
  gameplay: 'scrubs the grease of a snack bar off the tiles',
  place: 'a snack bar with cream and teal tiles',
  goal: 'a floor to eat from',
  controls: 'the arrow keys drive the scrubber, Space squirts soap ahead',
  countedThing: 'dirt',
  settings: {
    Autoplay: 'the scrubber smells the grease by itself',
    Shop: 'snack bar, canteen or food court',
    Soap: 'how far a squirt reaches',
  },
  helpfulActions: {
    buffer: 'a floor buffer hums through the middle',
    turbo: 'TURBO BRUSH: the brushes throw sparks',
    crew: 'three green scrubbers drive side by side',
    bots: 'the Bot Squad creeps under the tables',
    sweeper: 'the street sweeper comes in through the front door, one win more',
    bucket: 'a yellow cart with a mop takes one stain',
  },
  harmfulActions: {
    spill: 'a carton of frying fat bursts',
    pipe: 'a pipe gushes brown sludge',
    raccoon: 'a raccoon drags its supper across the tiles',
    forklift: 'a forklift brings crates of yesterday',
    melon: 'a watermelon drops from the top shelf',
    jail: 'CART JAIL: trolleys lock Greta in',
    inspector: 'the inspector licks a finger, one win less',
    welcome: 'a new follower brings a parcel that drips',
  },
  resetActions: {
    flood: 'a brown wave rolls through the shop, WITHOUT rescue time',
  },
  neutralActions: {
    mystery: 'the Mystery Bag holds soap or fries with sauce',
  },
  skyColours: ['#0f8f8a', '#3cb8ad', '#f5ecd2'],
  groundColour: '#f3ead0',
  mainColours: ['#2fb85a', '#6e4524', '#ffcf33', '#ffffff', '#ff6f61'],
  landscapeCoverIdea:
    'the scrubber plows a gleaming lane through brown grease straight at the viewer, Greta leans into the curve',
  portraitCoverIdea:
    'stacked counters and stools above, the shining lane as an S down the floor, a burger slides past',
};
