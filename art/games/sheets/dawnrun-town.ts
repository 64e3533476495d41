/*
 * Holds the facts of a three-lane running game set in a town at sunrise. All of it sits in one
 * exported object that is built once when the module loads. The annotation on that object makes a
 * misspelled or missing required field a compile error.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Distance is open-ended, so no event is worded as a win. The heckle event is the smallest form of
 * barrier, one piece instead of several. Barriers are described as always leaving a gap, a promise
 * that any rewording should keep, and warp sends the run back to the bakery door.
 */
export const sheet: GameFactSheet = {
  hero: "Nella, the baker's girl in a yellow tracksuit with a basket of rolls on her back",
  gameplay: 'runs three lanes of the waking town and weaves round whatever stands there',
  place: 'a steep little town at sunrise, lilac street, pink houses',
  goal: 'as many metres as the rolls stay warm',
  controls: 'the left and right arrows change lanes, up jumps, down slides',
  countedThing: 'metres',
  settings: {
    Autoplay: 'Nella dodges by herself',
    Fitness: 'how fast the run gets',
    Weather: 'dry stones, dew or a market day',
  },
  helpfulActions: {
    jetpack: 'a jetpack lifts her over the roofs',
    cheer: 'a warm pink heart gives her three quick steps',
  },
  harmfulActions: {
    barrier: 'striped barriers drop on the lanes ahead, always with a gap',
    slick: 'green goo spills and she skates with her arms whirling',
    shockwave: 'a grumpy rocket man lands and the street ripples',
    truck: 'a purple monster truck comes up the wrong lane',
    heckle: 'one barrier from a new follower',
  },
  resetActions: {
    warp: 'rainbow rings swallow her and spit her out at the bakery door',
  },
  skyColours: ['#ff6f61', '#ffa765', '#ffe08a'],
  groundColour: '#8f7fc4',
  mainColours: ['#ffcf1f', '#ff5d8f', '#3ec6c9', '#8f7fc4', '#a65e2e'],
  landscapeCoverIdea:
    'Nella runs straight at the viewer, rolls bouncing out of the basket, a monster truck fills the lane behind',
  portraitCoverIdea: 'the street climbs to the sun, Nella leaps over a striped barrier in the lower half',
};
