/*
 * Gives the facts of a digging game that starts with 300 hay bales and works down to a thimble.
 * Helpful actions take hay away and harmful ones bring it back, with one great bale as the reset
 * and a bulldozer as the answer to it.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The key bulldoze must match in helpfulActions and rescueActions, and its undoes must match
 * haypocalypse in resetActions. The window is 15 seconds. With no great bale to hold back, the
 * same action pushes ten bales out, so a hill of 300 would go down to 290.
 */
export const sheet: GameFactSheet = {
  hero: 'Midge, a field mouse in blue overalls with a pitchfork',
  gameplay: 'digs through a mountain of hay for one lost thimble',
  place: 'a barn of red boards, beams of sun through the gaps',
  goal: 'a small silver glint at the very bottom',
  controls: 'hold the left button to dig, drag to throw the hay behind you',
  countedThing: 'hay bales',
  settings: {
    Autoplay: 'Midge digs by herself',
    Hill: '300 bales at first',
    Draft: 'how much straw blows back in',
    'Rescue window': 'time for the bulldozer',
  },
  helpfulActions: {
    crew: 'a farmhand with a shovel digs along',
    bulldoze: 'the bulldozer holds back the great bale',
    megadig: 'a yellow excavator takes a bite out of the hill',
    scoop: 'a scoop tosses a little straw aside',
  },
  harmfulActions: {
    bale: 'one more bale drops on top',
    truck: 'a red pickup unloads hay',
    combine: 'a combine blows fresh straw through the door',
    silo: 'a silo runs over',
    airlift: 'a helicopter brings a bale nobody ordered',
    crow: "a new follower's crow carries straw back",
  },
  resetActions: {
    haypocalypse: 'a bale as big as the barn rolls in',
  },
  rescueActions: {
    bulldoze: { undoes: 'haypocalypse', seconds: 15, otherwise: 'it pushes ten bales out of the barn' },
  },
  skyColours: ['#8a2f24', '#c4553a', '#ffb36a'],
  groundColour: '#f0c445',
  mainColours: ['#f0c445', '#3f6fc4', '#c9d3df', '#9a7a62', '#ff5a4a'],
  landscapeCoverIdea:
    'Midge headfirst in the hay, only legs and tail out, the silver thimble shines just out of reach',
  portraitCoverIdea:
    'a cut through the hay mountain, Midge digs a shaft down from the top, the thimble glows at the bottom',
};
