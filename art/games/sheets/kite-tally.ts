/*
 * Constant facts about throwing a ball through street hoops. The helpers make throws count or save
 * the day, while the harmful events are mostly obstacles in the way. One reset and one helper are
 * joined through a rescue entry that refers to them by key.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * No harmful event is worded as taking baskets away, so the Tally of 50 is slowed by them but not
 * lowered. The rescue depends on matching strings: movers is a helpfulActions key too, and undoes
 * must equal the resetActions key piano. Movers who come 8 seconds after the piano are within the
 * limit of 10; otherwise tells what they do apart from that.
 */
export const sheet: GameFactSheet = {
  hero: 'Kite, the plum colored swallow, with a sweat band and a basketball',
  gameplay: 'dunks the ball through hoops hung between the houses',
  place: 'a brick red back street with washing lines',
  goal: 'a tally of baskets that the neighbors talk about',
  controls: 'hold Space to wind up, let go to throw; the longer, the higher',
  countedThing: 'baskets',
  settings: {
    Autoplay: 'Kite throws by himself',
    Tally: '50 baskets to win',
    Street: 'how high the hoop hangs',
    'Rescue window': 'time for the movers',
  },
  helpfulActions: {
    alleyoop: 'the ball grows wings and finds the hoop alone',
    movers: 'two movers catch the piano in time',
    buzzer: 'the horn blows, and for a while every ball counts',
    cheer: 'a pink heart tips the ball in',
  },
  harmfulActions: {
    pigeons: 'a flock of pigeons sits on the hoop',
    flowerpot: 'a flowerpot falls from a window sill',
    mascot: 'a bear in a costume guards the basket',
    dumpster: 'a dumpster rolls into the run-up',
    scaffold: 'the window cleaner lowers his platform in front of the hoop',
    heckler: 'the new follower reads a newspaper right in the way',
  },
  resetActions: {
    piano: 'a piano drops from the fourth floor, unless the movers come',
  },
  rescueActions: {
    movers: { undoes: 'piano', seconds: 10, otherwise: 'they push the next obstacle off the street' },
  },
  skyColours: ['#7fc9f0', '#cdeaf5', '#ffe9d0'],
  groundColour: '#b5523a',
  mainColours: ['#ff8a2a', '#9a3fd0', '#ffffff', '#3f8a8a', '#ffd23f'],
  landscapeCoverIdea:
    'Kite hangs in the air over the hoop, ball high in one wing, a flowerpot already falling',
  portraitCoverIdea:
    'a deep street between red houses, hoop above, Kite leaps up from below, a piano swings on a rope',
};
