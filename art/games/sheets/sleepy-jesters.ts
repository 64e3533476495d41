/*
 * Describes a stealth climb over sleeping jesters as constant text. Levels are the progress, a
 * loud or clumsy step is the risk, and reset sends Nico back to the start unless save steps in.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Three entries depend on one another: the Pushing hands setting says whether pushing is allowed,
 * pushtoggle flips that during play, and push is the action it concerns. The save rule has 12
 * seconds to undo reset; otherwise the pillow softens the next wrong step. Its key also appears in
 * helpfulActions and must be spelled alike in both.
 */
export const sheet: GameFactSheet = {
  hero: 'Nico, a boy in a night cap with a lantern on a stick',
  gameplay: 'climbs over snoring jesters without waking one',
  place: 'a striped circus tent at midnight',
  goal: 'the big drum on the last level',
  controls: 'the arrow keys step, and holding one makes the step soft',
  countedThing: 'levels',
  settings: {
    Snoring: 'how light the jesters sleep',
    'Pushing hands': 'allowed or banned',
    'Rescue window': 'time for the pillow',
  },
  helpfulActions: {
    skip: 'Nico skips over one snorer',
    balloon: 'a balloon lifts him over the next row',
    up1: 'one level up',
    save: 'a pillow under the foot saves the night',
    up5: 'five levels up through a hoop',
    cheer: 'soft applause with gloves on',
  },
  harmfulActions: {
    push: 'a white glove pushes him in the back',
    down1: 'one level down',
    jack: 'a jack jumps out of its box',
    down5: 'five levels down the trap door',
    heckle: 'somebody blows a party horn',
  },
  resetActions: {
    reset: "the drum roll wakes them all, back to the tent's door",
  },
  neutralActions: {
    stop: 'everybody stops, even the snoring',
    pushtoggle: 'the pushing hands are allowed or banned',
  },
  rescueActions: {
    save: { undoes: 'reset', seconds: 12, otherwise: 'the pillow muffles the next wrong step' },
  },
  skyColours: ['#2a1650', '#5a1f5c', '#a52f55'],
  groundColour: '#d8b45a',
  mainColours: ['#ffd23f', '#2fb6a8', '#ff4b6a', '#f6ead2', '#7a4bd8'],
  landscapeCoverIdea:
    "Nico stretches one leg over a huge sleeping jester's belly, a box behind him begins to open",
  portraitCoverIdea: 'jesters asleep in a heap like a hill, Nico balances on top with his lantern',
};
