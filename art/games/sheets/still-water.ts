/*
 * Describes one game as plain data: a frog crossing a crocodile pond, told in short phrases, with
 * named actions, colours and two cover ideas. There is no logic here. When the game also has a
 * shots file, shots.pictures.ts finds this sheet by its file name and hands its sky colours to the
 * screenshot scenes.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The key save stands in helpfulActions and again in rescueActions, where undoes names the key
 * reset from resetActions, so these keys must be renamed together. The rescue has 10 seconds; the
 * otherwise phrase covers a save that has no reset to undo.
 */
export const sheet: GameFactSheet = {
  hero: 'Reed, a frog in a yellow raincoat on tiptoe',
  gameplay: 'crosses a pond of sleeping crocodiles without a ripple',
  place: 'a jade green pond in morning mist',
  goal: 'the lily on the last level',
  controls: 'hold Space to stretch a leg, let go to put it down; a hasty step makes a ring',
  countedThing: 'levels',
  settings: {
    Crocodiles: 'how light they sleep',
    Mist: 'how far ahead Reed can see',
    'Rescue window': 'time for the lily leaf',
  },
  helpfulActions: {
    decoy: 'a rubber duck draws the eyes away',
    up1: 'one level up',
    save: 'a lily leaf closes round Reed and hides him',
    up4: 'four levels up on a sunbeam',
    cheer: 'a dragonfly fans him forward',
  },
  harmfulActions: {
    pebble: 'a pebble plops into the water',
    push: 'a push, and one foot gets wet',
    down1: 'one level down',
    hunt: 'the crocodiles wake and hunt',
    down4: 'four levels down the drain',
    heckle: 'a tiny pebble, a big ring',
  },
  resetActions: {
    reset: 'a whirl takes him back to the first leaf',
  },
  rescueActions: {
    save: {
      undoes: 'reset',
      seconds: 10,
      otherwise: 'the leaf floats along and hides him from the next hunt',
    },
  },
  skyColours: ['#7fc9a8', '#c4e8cf', '#f7f3dc'],
  groundColour: '#2f8a78',
  mainColours: ['#ffd21f', '#3f8a4a', '#ff8ab0', '#e8f5d8', '#8a6a4a'],
  landscapeCoverIdea: "Reed on tiptoe on a crocodile's nose, one eye of it opening",
  portraitCoverIdea:
    'the pond from above, leaves and crocodile backs as stepping stones, Reed small, a great shadow below',
};
