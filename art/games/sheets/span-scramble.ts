/*
 * Describes a bridge-building race between two teams as constant text. Helpful actions lengthen or
 * speed up the own bridge, harmful ones stall or shorten the other.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * No reset is listed, so there is no rescue rule either; the worst a team can suffer is lost
 * planks or lost time. The Coffee break setting is the duration of the freeze action. The gorge is
 * 100 planks wide, so a bridge of 60 has 40 to go, and sabotage raises that again.
 */
export const sheet: GameFactSheet = {
  hero: 'two beavers in red and blue propeller caps, each on a half bridge of his own',
  gameplay: 'lay plank after plank across the gorge, fed by their teams',
  place: 'an orange canyon under an aqua sky, a river far below',
  goal: "the other rim, reached before the other team's beaver",
  controls: 'the beavers lay planks by themselves, the teams bring the wood; the streamer starts the race',
  countedThing: 'planks',
  settings: {
    'Team names': 'what stands on each hard hat',
    Gorge: '100 planks wide',
    'Coffee break': 'how long a frozen beaver stands',
  },
  helpfulActions: {
    planks: 'a load of planks lands on the own bridge',
    boost: 'a jet boot makes the own beaver hammer like mad',
  },
  harmfulActions: {
    freeze: 'the OTHER beaver stands frozen in a block of ice',
    sabotage: 'a black bomb breaks planks out of the OTHER bridge',
  },
  skyColours: ['#4fd2dc', '#a9f0e4', '#ffe3b3'],
  groundColour: '#d9532c',
  mainColours: ['#ff3b47', '#2d6cff', '#c98a4b', '#ffd23f', '#8a5433'],
  landscapeCoverIdea:
    'two half bridges reach for each other across the gorge, red left and blue right, both beavers swing hammers',
  portraitCoverIdea:
    'seen from above, two parallel plank bridges race upwards over the chasm to a golden flag',
};
