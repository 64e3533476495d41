/*
 * Records a two-sided chat vote as constant text. Its actions all sit in the neutral group,
 * because what favors one half of the chat works against the other.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Red is left and side A, blue is right and side B, and the hero, the place, power_a, power_b and
 * the cover ideas all follow that, so swapping a side means changing them together. The Winner
 * setting can turn a gain into a loss: with 10 red votes to 8 blue, red wins as the bigger side
 * but blue wins as the smaller one.
 */
export const sheet: GameFactSheet = {
  hero: 'Quinn, a show host in a suit that is red on the left and blue on the right',
  gameplay: 'asks the question that splits the chat in two',
  place: 'a stage, one half cherry red, one half royal blue',
  goal: 'more friends on your side than on the other',
  controls: 'chat votes by typing A or B; the streamer asks, argues and lifts the curtain with Space',
  countedThing: 'votes',
  settings: {
    'Vote time': '45 seconds',
    Questions: 'food, love, money or a list of your own',
    Winner: 'the bigger side or the smaller one',
  },
  neutralActions: {
    power: 'a lightning bolt gives one vote more weight',
    power_a: 'a red tile drops votes on the red side',
    power_b: 'a blue tile drops votes on the blue side',
    flip: 'two arrows send part of the crowd to the other side',
    skip: 'the question goes into the bin',
    bigface: "one voter's face grows over the whole crowd",
  },
  skyColours: ['#e0263c', '#f2f2f7', '#1f56e0'],
  groundColour: '#ffffff',
  mainColours: ['#ff3b4d', '#2f6dff', '#ffd23f', '#ffffff', '#2b2d42'],
  landscapeCoverIdea: 'Quinn is pulled by both arms, red crowd left, blue crowd right',
  portraitCoverIdea:
    'a seesaw seen from the front, red heads on one end and blue on the other, Quinn balances on the middle',
};
