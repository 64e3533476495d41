/*
 * Holds the facts of the solo stacking game as static text: what is stacked, what builds the tower
 * up and what knocks it down. The import is type-only and vanishes at run time, so loading the
 * module yields just the constant.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The Heal cap setting limits the heal action, since hearts may regrow the tower only up to that
 * height, so the two texts have to agree. The four dmg entries run from the mildest to the
 * heaviest, from one top block to most of the tower, and galaxy goes further and leaves none. No
 * rescue is listed against it.
 */
export const sheet: GameFactSheet = {
  hero: 'Ollie, a round little bear in a straw hat and a red swim ring',
  gameplay: 'stacks one more beach block on a tower that already sways',
  place: 'a sunny beach with a shallow turquoise bay',
  goal: 'a tower so tall that its top block touches the clouds',
  controls: 'Space drops the swinging block',
  countedThing: 'blocks',
  settings: {
    Autoplay: 'Ollie stacks by himself',
    Target: '500 blocks',
    'Heal cap': 'the height that hearts may grow back to',
    'Sea breeze': 'how much the tower sways',
  },
  helpfulActions: {
    heal: 'a green heart drops on the tower and grows new blocks',
  },
  harmfulActions: {
    dmg1: 'a rubber hammer knocks the top block into the sea',
    dmg25: 'three sticks of dynamite burst a wide gap',
    dmg75: 'three rockets fly in from the sea and eat through the middle',
    dmg150: 'a glowing meteorite flattens most of the tower',
  },
  resetActions: {
    galaxy: 'a round black bomb blows every block off the beach',
  },
  skyColours: ['#16b9cf', '#8fe9dc', '#ffe9b0'],
  groundColour: '#ffd27a',
  mainColours: ['#8a5a3c', '#ff4d5a', '#ffc928', '#2f7df6', '#36c98f'],
  landscapeCoverIdea:
    'Ollie hugs a leaning tower top at the right, a hammer swings in from the left, the bay far below',
  portraitCoverIdea:
    'seen from the sand, the tower bends up and away, Ollie balances on top and reaches for a gift',
};
