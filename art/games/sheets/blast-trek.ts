/*
 * Describes a bomb-carrying game as plain data, with mirrored pairs of gains and losses and a
 * single reset that a rescue can undo.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Most gains have an opposite of the same step: up1 and down1, up5 and down5, winplus and
 * winminus. Keep key and text in step, since the amount appears in both. The save action is listed
 * as helpful and again under rescueActions, where it undoes reset within 15 seconds. Its otherwise
 * text covers a save that has no reset to undo: the box is kept for the next loss of levels.
 */
export const sheet: GameFactSheet = {
  hero: 'Aunt Fern, a hiker with a giant backpack and a ticking bomb held out in both arms',
  gameplay: 'carries the bomb over hill and dale to a place where it may go off',
  place: 'violet dunes under a mint sky',
  goal: 'the crater on the far side, with seconds to spare',
  controls: 'the arrow keys walk, Space jumps; whoever stumbles hears the bomb tick faster',
  countedThing: 'levels',
  settings: {
    'Bomb timer': '90 seconds a level',
    Trail: 'three courses, from stroll to madness',
    'Rescue window': 'time for the steel box',
  },
  helpfulActions: {
    addtime: 'the clock on the bomb gets seconds back',
    up1: 'one level further',
    freeze: 'the timer freezes with a click',
    save: 'a steel box shields the levels',
    up5: 'five levels in one go with a donkey',
    winplus: 'one win more',
    cheer: 'somebody whistles a marching song',
  },
  harmfulActions: {
    slap: 'a hand slaps her hat over her eyes',
    fumble: 'she fumbles and the bomb hops from hand to hand',
    burn: 'seconds are cut off the timer',
    down1: 'one level back',
    down5: 'five levels back down the dune',
    winminus: 'one win less',
    heckle: 'a follower says tick, tick',
  },
  resetActions: {
    reset: 'the bomb goes off, a sooty Fern at the start',
  },
  neutralActions: {
    wheel: "the wheel spins, and Fern can't look",
  },
  rescueActions: {
    save: {
      undoes: 'reset',
      seconds: 15,
      otherwise: 'the steel box waits in the backpack and stops the next loss of levels',
    },
  },
  skyColours: ['#4fd6b8', '#b5f2d0', '#ffeec2'],
  groundColour: '#a47be0',
  mainColours: ['#2b2d42', '#ffb52e', '#ff4d5a', '#a47be0', '#3a9d5d'],
  landscapeCoverIdea:
    'Fern wobbles along a dune ridge, the huge round bomb in her arms, the fuse sparks at her nose',
  portraitCoverIdea:
    'a zigzag path up the dunes to a crater at the top, Fern in front holds the bomb over her head',
};
