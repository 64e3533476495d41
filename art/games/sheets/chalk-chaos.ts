/*
 * Describes a counting game as plain data, played by adding strokes to a number that other actions
 * knock down or restore.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The settings bound the recovery actions. Checkpoint says where rewind lands, in steps of 100,
 * and 'Heal cap' limits what heal may bring back, so those texts belong together. The keys minus1
 * and minus100 carry an amount, but the text of minus100 speaks only of a hole in the board. The
 * reset has no rescue entry.
 */
export const sheet: GameFactSheet = {
  hero: 'Chip, a stubby white chalk stick with thin brows, red sneakers and dusty hands',
  gameplay: 'counts strokes on the board faster than the audience can smash it',
  place: 'a school room that is nearly all blackboard',
  goal: 'the target number, written whole before anything else hits the board',
  controls: 'each press of Space, or each click, writes one more stroke',
  countedThing: 'strokes',
  settings: {
    Autoplay: 'Chip writes by himself',
    'Target number': '500 at first',
    'Heal cap': 'the highest number that a heart may bring back',
    Checkpoint: 'every 100, where Time Rewind lands',
  },
  helpfulActions: {
    rewind: 'the clock runs backwards and gives back what was smashed',
    heal: 'a little cupid mends the number with a heart',
  },
  harmfulActions: {
    minus1: 'a hammer taps one off the number',
    minus100: 'three dynamite sticks blow a hole in the board',
    rocket: 'a rocket crashes nose first into the sum',
    chopper: 'a helicopter hooks the number and flies off with a big piece',
  },
  resetActions: {
    reset: 'a fat black bomb wipes the board clean',
  },
  skyColours: ['#1d6a50', '#2c8a63', '#3fa877'],
  groundColour: '#d98b45',
  mainColours: ['#fdfdf6', '#ff4b3e', '#ffd23f', '#5cc8ff', '#d98b45'],
  landscapeCoverIdea:
    'Chip leans into a long chalk stroke as lit dynamite drops out of the cracked board beside him',
  portraitCoverIdea:
    'Chip climbs a pile of books to reach the top of the board, a rocket dives at him from above',
};
