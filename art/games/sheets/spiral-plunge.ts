/*
 * Gives the facts of the solo falling game as constant text. Depth is the score, so fire and
 * meteors help while springs, wind and balloons hurt. A rebuild throws the ball back to the top,
 * and smashback is the answer to it.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The rescue key is smashback here, not save as in the versus sheet, so code handling both has to
 * read the key from rescueActions. It can undo rebuild for 12 seconds; with nothing to undo, it
 * breaks ten floors. At 200 floors down the 500 floor tower, that bonus cuts the remaining 300 to
 * 290.
 */
export const sheet: GameFactSheet = {
  hero: 'Plop, a teal rubber ball with a daring look',
  gameplay: 'drops down a spiral tower through the gaps in its floors',
  place: 'a pink and white tower in a bottomless apricot sky',
  goal: 'the bottom, floor by floor',
  controls: 'the left and right arrows turn the tower, Plop falls through whatever gap comes',
  countedThing: 'floors',
  settings: {
    Autoplay: 'the tower turns by itself',
    Tower: '500 floors',
    Gap: 'how wide the holes are',
    'Rescue window': 'time to smash back',
  },
  helpfulActions: {
    fireball: 'Plop catches fire and burns through the floors',
    smashback: 'he smashes back through the floors that had been rebuilt',
    meteor: 'a meteor takes him along to the depths',
    nudge: 'a small pink heart nudges him over the edge',
    kick: "a new follower's red sneaker kicks him down",
  },
  harmfulActions: {
    spring: 'a spring throws him up again',
    jelly: 'a jelly dome makes him bounce on the spot and higher',
    updraft: 'a wind from below carries him up',
    balloons: 'three balloons lift him, and he hates it',
    rocket: 'a rocket takes him up on its nose',
  },
  resetActions: {
    rebuild: 'a robot claw carries him to the top and rebuilds every floor',
  },
  rescueActions: {
    smashback: { undoes: 'rebuild', seconds: 12, otherwise: 'Plop breaks the next ten floors' },
  },
  skyColours: ['#ff9f4a', '#ffc98a', '#fff0dc'],
  groundColour: '#ffb871',
  mainColours: ['#14b8b0', '#ff6fa8', '#ffffff', '#7a4bd8', '#ffd23f'],
  landscapeCoverIdea:
    'Plop breaks through a pink floor straight at the viewer, pieces fly, the tower winds out of sight',
  portraitCoverIdea:
    'the whole tower from above, floors like slices of cake, Plop falls through the middle with a trail',
};
