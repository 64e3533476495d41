/*
 * Facts about a game in which a paper frog bounces up a drawing pad, held in one constant object
 * of prose and colours. Nothing runs here and no state changes. The type-only import is erased, so
 * what remains is a module that exports data.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * No rescueActions are given, so the sheet names nothing that takes back eraser, the one event
 * filed under resetActions.
 */
export const sheet: GameFactSheet = {
  hero: 'Scribb, a green paper frog colored in outside the lines',
  gameplay: 'bounces from crayon to crayon, always higher up the page',
  place: 'a white drawing pad with pale blue squares',
  goal: 'the corner of the page where the sun is drawn',
  controls: 'the left and right arrows steer, the frog bounces without being asked',
  countedThing: 'metres',
  settings: {
    'Pencil case': 'how far apart the crayons lie',
    Paper: 'squares, lines or a school desk',
  },
  helpfulActions: {
    jetpack: 'a jetpack in felt-tip red carries him up the page',
  },
  harmfulActions: {
    monster_drop: 'a shrieking lady with yellow hair drops on his platform and complains',
    soggy_ink: 'a garden hose soaks the paper until the crayons run',
    down_draft: 'a shark jumps out of the drawn sea and takes him down with it',
  },
  resetActions: {
    eraser: 'the drawn sun loses its temper and burns the page blank',
  },
  skyColours: ['#fffdf4', '#eaf5ff', '#cfe6ff'],
  groundColour: '#ffffff',
  mainColours: ['#3fc25a', '#ff4f4f', '#ffc21f', '#3d8bff', '#ff8ad1'],
  landscapeCoverIdea: 'Scribb in mid bounce over a row of lying crayons, an angry orange sun in the corner',
  portraitCoverIdea:
    'crayons as a ladder up the squared page, Scribb stretched long as a spring, a shark snaps below',
};
