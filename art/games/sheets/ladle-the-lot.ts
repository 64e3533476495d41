/*
 * Static facts for a game of scooping ducks out of a lake. Fewer ducks means progress, so helpers
 * empty the water and many of the harmful events fill it again. A second tally, wins, is moved by
 * a few events of its own. The object only records this and applies none of it.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The mystery event is neutral because its crate may hold a net or more ducks, so it can go either
 * way. Sweeper and inspector are opposites, one win more and one win less. The flood text rules
 * out rescue time and no rescueActions exist, so the two have to change together.
 */
export const sheet: GameFactSheet = {
  hero: 'Captain Dot, a lifeguard in an orange life vest in a tiny rowing boat',
  gameplay: 'ladles rubber ducks out of a lake that has more ducks than water',
  place: 'a round sky blue lake with reeds and a red buoy',
  goal: 'the last duck in the net',
  controls: 'the mouse rows, holding the button lowers the ladle',
  countedThing: 'ducks',
  settings: {
    Autoplay: 'Dot rows and ladles by herself',
    Lake: 'village pond, lake or harbor',
    Ladle: 'soup spoon, bucket or bathtub',
  },
  helpfulActions: {
    buffer: 'a fishing net with an orange frame takes a raft of them',
    turbo: 'TURBO SCOOP: the ladle turns into a water wheel',
    crew: 'three rescue boats close in from all sides',
    bots: 'the Boat Squad sweeps the bay',
    sweeper: 'the great lake sweeper, one win more',
    bucket: 'a small net scoops up a handful of ducks',
  },
  harmfulActions: {
    spill: 'a crate bursts, ducks in three colors',
    pipe: 'a blue truck tips its load into the lake',
    raccoon: 'a seagull steals ducks out of the net and lets them fall',
    forklift: 'a seaplane drops ducks by the hundred',
    melon: 'a beach ball drops and everything rocks',
    jail: 'a WHIRLPOOL holds the boat fast',
    inspector: 'the harbor master counts again, one win less',
    welcome: 'a big duck with a heart, from a new follower',
  },
  resetActions: {
    flood: 'a wave brings every duck back, WITHOUT rescue time',
  },
  neutralActions: {
    mystery: 'the Mystery Crate holds a net or more ducks',
  },
  skyColours: ['#9be8ff', '#d3f6ff', '#fffbe0'],
  groundColour: '#1d9fdc',
  mainColours: ['#ffd91f', '#ff7a1f', '#1d9fdc', '#ff8ac4', '#ffffff'],
  landscapeCoverIdea: 'Dot stands in the boat and lifts a giant ladle full of ducks, ducks up to the horizon',
  portraitCoverIdea: "a ladle as big as the picture, ducks tumble out of it down to Dot's waving arms",
};
