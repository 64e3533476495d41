/*
 * Constant data about a small car dodging a giant's kicks, where the tally is wins. Events are
 * sorted into helpful, harmful, neutral and reset groups, and a rescue entry ties two of them
 * together by key. Nothing here executes that link; it is only recorded.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The save key stands in helpfulActions and again in rescueActions, where undoes repeats the
 * resetActions key reset, so a rename has to touch each place. With seconds at 20, a save 15
 * seconds after the reset is inside the window and one after 25 is not. The win events balance:
 * win3plus followed by win3minus leaves the tally where it was. The 500 likes in Free boost must
 * agree with the likeboost text.
 */
export const sheet: GameFactSheet = {
  hero: 'Pippa, at the wheel of a tiny red car that bounces like a ball',
  gameplay: "drives at a giant's feet and dodges the kick",
  place: 'a lemon green valley with toy houses',
  goal: 'through between the boots; every passage is a win',
  controls: 'the arrow keys drive, Space makes the car hop',
  countedThing: 'wins',
  settings: {
    Autoplay: 'Pippa looks for the gap herself',
    'Shoe size': 'how wide a kick is',
    'Free boost': 'every 500 likes',
    'Rescue window': 'time for the garage',
  },
  helpfulActions: {
    boost: 'flames from the exhaust',
    winplus: 'one more WIN on the board',
    save: 'a garage closes over the wins and keeps them',
    win3plus: 'three more WINS at once',
    convoy: 'a golden convoy drives through with her',
    likeboost: 'five hundred likes fill the tank for a free boost',
  },
  harmfulActions: {
    throw: 'a cow, a piano or a cheese lands on the road',
    punch: 'a fist from the hill knocks the car aside',
    fling: 'a catapult in the road flings her up',
    winminus: 'one WIN kicked away',
    explode: 'the car goes bang and she drives on with the seat',
    win3minus: 'three WINS kicked away',
    meteor: 'a meteor shower plows the valley',
    followthrow: 'a new follower throws something soft',
  },
  resetActions: {
    reset: 'the big boot hits, and the WINS fly over the hill',
  },
  neutralActions: {
    car: 'another car, a bath tub or a sofa on wheels',
  },
  rescueActions: {
    save: {
      undoes: 'reset',
      seconds: 20,
      otherwise: 'the garage takes in the wins and the next lost one comes back',
    },
  },
  skyColours: ['#d9f05a', '#a9e06a', '#6fd0a0'],
  groundColour: '#58b85a',
  mainColours: ['#ff3b3b', '#8a4f2a', '#2f6dff', '#ffd23f', '#ffffff'],
  landscapeCoverIdea: 'a boot as big as a house in mid kick, the little car swerves on two wheels in front',
  portraitCoverIdea:
    "the giant's legs rise out of the picture, the car shoots through between them in a cloud of dust",
};
