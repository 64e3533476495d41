/*
 * Describes a game in which rubber bands pile up on a gourd until he bursts. The helpful events
 * add bands and the single harmful one removes some, so both work on the same count. It is all
 * constant text and colours, with no burst logic.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The Skin text puts the limit between 1,000 and 3,000 and calls it a secret, so wording elsewhere
 * should not give the number away. At a limit of 1,000, a thousand welcome events of one band each
 * would reach it. Neither neutral event adds or removes bands.
 */
export const sheet: GameFactSheet = {
  hero: 'Gordo, a fat orange gourd with his cheeks blown up',
  gameplay: 'holds his breath while band after band tightens round his belly',
  place: 'a test bench in a workshop with petrol blue walls',
  goal: 'the bang, and not to stand too near',
  controls:
    'every gift stretches bands over Gordo; the streamer stands next to him on camera and bets on the number',
  countedThing: 'rubber bands',
  settings: {
    Skin: 'how many bands Gordo can take, a secret between 1,000 and 3,000',
    Bets: 'chat guesses the number before the start',
    'Drum roll': 'how long the last seconds are',
  },
  helpfulActions: {
    welcome: 'a new follower stretches one band over',
    handful: 'a handful of bands',
    fistful: 'a whole fistful',
    giant: 'a giant band, as wide as a belt',
    crate: 'a crate of bands tips over him',
    turbo: 'a machine winds them on like yarn',
    blaster: 'a band blaster shoots them on from afar',
    golden: 'a golden band that counts for many',
  },
  harmfulActions: {
    snip: 'scissors snip bands off',
  },
  neutralActions: {
    mallet: 'a mallet knocks on his belly, and nobody knows whether he holds',
    hardhat: 'a hard hat for whoever stands closest',
  },
  skyColours: ['#0f4a5c', '#2a7f8f', '#a8d8d0'],
  groundColour: '#d9b48a',
  mainColours: ['#ff8a1f', '#ff4b7a', '#ffe23f', '#3fc96a', '#8a5cf0'],
  landscapeCoverIdea:
    'Gordo squeezed to an hourglass by rainbow bands, eyes bulging, two helpers duck in hard hats',
  portraitCoverIdea:
    'Gordo as high as the picture, belted like a mummy, a tiny helper on a ladder stretches the last band',
};
