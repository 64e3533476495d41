/*
 * Describes a mowing game as constant data: the play, the settings, the events and the look for
 * cover pictures. The events pull on one quantity, the grass, which helpers shorten and most
 * troubles make grow. No code here applies them.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The goal is a short lawn, so fewer grass blades means progress. Wins are a separate tally, where
 * bigmow adds one and inspector takes one, cancelling each other. The overgrowth text says there
 * is no rescue time, which agrees with the absence of rescueActions; adding a rescue means
 * changing that sentence too.
 */
export const sheet: GameFactSheet = {
  hero: 'Gus, a gardener in red suspenders on a tiny ride-on mower',
  gameplay: 'mows a lawn that grows faster than he drives',
  place: 'a jungle of a garden behind a blue house',
  goal: 'a lawn as short as a carpet',
  controls: 'W and S drive, A and D steer, the mower cuts whatever it crosses',
  countedThing: 'grass blades',
  settings: {
    Autoplay: 'the mower follows the longest grass',
    Garden: 'front lawn, park or golf course',
    Growth: 'how fast the cut lane grows back',
  },
  helpfulActions: {
    goat: 'a goat eats a bigger one, flowers included',
    crew: 'a crew with scythes comes over the fence',
    robots: 'the Robot Mowers swarm out',
    bigmow: 'the giant mower, one win more',
    rabbit: 'a rabbit nibbles a patch',
  },
  harmfulActions: {
    seed: 'a sack of seed bursts, grass shoots up',
    sprinkler: 'the sprinkler does its worst',
    goose: 'a goose chases Gus off his seat',
    fertilizer: 'a spray truck with a green plume',
    storm: 'a thunderstorm, and everything grows',
    inspector: 'the inspector measures with a ruler, one win less',
    welcome: 'a new follower sows a handful',
  },
  resetActions: {
    overgrowth: 'the garden grows over the roof, WITHOUT rescue time',
  },
  skyColours: ['#3fd0ff', '#b8f0e0', '#f5ffd0'],
  groundColour: '#4fc02f',
  mainColours: ['#ff3f3f', '#ffe23f', '#2f8a2f', '#2f6dff', '#ffffff'],
  landscapeCoverIdea: 'the mower breaks out of grass as high as a house, a mown lane behind, Gus whoops',
  portraitCoverIdea: "grass blades to the top of the picture, Gus's hat and hands above, a goat chews along",
};
