/*
 * Describes a money-counting show as plain data, with no target to reach and no named actions at
 * all.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * All the action groups are left out, so code that reads a sheet must cope with their absence. The
 * payout is a rate per 1,000 diamonds, and the setting gives no default figure.
 */
export const sheet: GameFactSheet = {
  hero: 'Mr Tuft, an owl bookkeeper with a green eyeshade',
  gameplay: 'books every gift of the evening as money, coin by coin',
  place: 'a desk of dark green leather with a brass till',
  goal: 'no target, only a sum that grows while everyone watches',
  controls: 'nothing to press: every gift pays itself onto the table; the streamer reads the names aloud',
  countedThing: 'dollars',
  settings: {
    'Payout rate': 'how many dollars 1,000 diamonds pay',
    Stacks: 'coins, notes or both',
  },
  skyColours: ['#06402b', '#0b5a3c', '#12784f'],
  groundColour: '#7a4a28',
  mainColours: ['#9a86e8', '#c9853f', '#2fae6b', '#f6ead2', '#8a5a34'],
  landscapeCoverIdea: 'Mr Tuft behind the open till, coins jump out in an arc, stacks of gold left and right',
  portraitCoverIdea: 'a tower of coins up to the lamp, the owl on a ladder sets the last one on top',
};
