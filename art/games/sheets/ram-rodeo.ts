/*
 * Records a last-car-standing game as constant text. All actions are neutral, since each car
 * belongs to a viewer and whatever aids one threatens the rest.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The count runs downward, because the goal is a single car left. With 12 cars, eleven must go
 * out, and one join raises that to twelve. Action keys have meaning only within their own sheet:
 * giant enlarges a car here, while in the pixie-climb sheet the same key is the reset.
 */
export const sheet: GameFactSheet = {
  hero: "Bumper Bill, a bumper car with curled ram's horns",
  gameplay: 'charges at the cars of the viewers until one is left in the rink',
  place: 'a fairground rink at night, violet floor, green lamps',
  goal: 'the last car rolling',
  controls: 'every car belongs to a viewer and drives itself; the streamer starts the round with Space',
  countedThing: 'cars in the rink',
  settings: {
    'Round length': '5 minutes',
    Rink: 'round, square or with an island',
    Boards: 'soft rubber or none at all',
  },
  neutralActions: {
    nitro: 'a flame from the back, full speed for a moment',
    bumper: 'the rubber swells to twice its size',
    shockwave: 'a grumpy rocket man lands and everything slides to the boards',
    giant: 'a hand from above turns one car into a giant',
    wrecking: 'a wrecking ball swings once through the rink',
    meteor: 'small meteors bounce among the cars',
    king: 'a crown lands on a car, and all hunt the king',
    join: 'a new face gets a car and a chance',
  },
  skyColours: ['#0d2b3f', '#0f6b6b', '#3fe0a0'],
  groundColour: '#5b35b8',
  mainColours: ['#ff9a1f', '#ff3f7a', '#3fe0a0', '#fff0d0', '#2f9bff'],
  landscapeCoverIdea: 'two horned cars collide head on, stars fly, drivers thrown up from their seats',
  portraitCoverIdea:
    'the rink from a corner, one car in front rears like a bull, a wrecking ball hangs above',
};
