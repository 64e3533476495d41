/*
 * Describes a ball-collecting game as plain data, in which the counted thing is what should go
 * down and not up.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Because balls on the floor are counted, helpful actions lower the number and harmful ones raise
 * it. The lid, save, has two uses: within 12 seconds it undoes flood, and otherwise it keeps the
 * Pit Monster quiet for 30 seconds. Those 30 seconds live only in the text, while the 12 is a
 * number. The flood text also mentions the lid, so a change to the rescue touches both places.
 */
export const sheet: GameFactSheet = {
  hero: 'Momo, a party boy with a party hat, up to his belly in balls',
  gameplay: 'throws every ball back into the giant tub',
  place: 'a candy pink playroom with a bathtub as big as a ship',
  goal: 'a clean floor before the next party comes in',
  controls: 'the mouse steers Momo, holding the button picks balls up, letting go over the tub drops them in',
  countedThing: 'balls on the floor',
  settings: {
    Autoplay: 'Momo runs and collects alone',
    Armful: 'how many balls he carries at once',
    'Rescue window': 'time to put the lid on',
  },
  helpfulActions: {
    helper: 'the party host carries off a plateful',
    sweeper: 'a sweeper swallows a whole lane',
    save: 'a lid on the tub keeps the work',
    roomup: 'one room further',
    net: 'a round net catches a few strays',
  },
  harmfulActions: {
    toss: 'a bucket of balls flies through the door',
    cannon: 'a ball cannon opens fire',
    drop: "a wire basket opens above Momo's head",
    monster: 'the Pit Monster burps balls out of the tub',
    roomdown: 'one room back',
    heckle: 'a new follower rolls one ball in',
  },
  resetActions: {
    flood: 'the dispenser bursts and rains balls, unless the lid comes in time',
  },
  rescueActions: {
    save: { undoes: 'flood', seconds: 12, otherwise: 'the lid keeps the Pit Monster quiet for 30 seconds' },
  },
  skyColours: ['#ff86c2', '#ffb3d9', '#fff0f7'],
  groundColour: '#fff0c9',
  mainColours: ['#ff4b5c', '#ffd21f', '#2f9bff', '#3fc96a', '#a35cff'],
  landscapeCoverIdea: 'Momo chases a rolling ball, the white tub overflows with colors behind him',
  portraitCoverIdea:
    'the tub stands high on its feet, Momo climbs it with an armful of balls, more pour from a pipe',
};
