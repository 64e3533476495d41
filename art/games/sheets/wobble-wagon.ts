/*
 * Gives the facts of a driving game in which metres are counted and the load must stay on. Harmful
 * actions shake the truck or set it back, and two tornadoes of different size act as resets, each
 * with a tow truck action of its own.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The pairs must stay matched: rescue undoes tornado, and rescue_small undoes tornado_small, both
 * within 10 seconds. The tornado phrase also says ten seconds, so a new time has to be changed
 * there too. Only rescue has an otherwise phrase, for a truck that lies on its roof without a
 * tornado.
 */
export const sheet: GameFactSheet = {
  hero: 'Otto, a round red pickup truck with a load three times its height',
  gameplay: 'wobbles over hill after hill without tipping over',
  place: 'rolling mustard hills under a clear teal sky',
  goal: 'one more metre with the load still on',
  controls: 'the right arrow is gas, the left one brake, and both tip the truck in the air',
  countedThing: 'metres',
  settings: {
    Autoplay: 'Otto keeps his own balance',
    Load: 'melons, furniture or a piano',
    Hills: 'from a bump to a wall',
    'Rescue window': 'time for the tow truck',
  },
  helpfulActions: {
    tailwind: 'a friendly cloud blows from behind',
    rescue: 'the tow truck sets him upright and sends the tornado home',
    rescue_small: 'a rope from the tow truck stops the little tornado',
  },
  harmfulActions: {
    pothole: 'a pothole opens and the load jumps',
    boulder: 'a boulder rolls under the wheels',
    gust: 'a bad-tempered cloud blows from the front',
    ufo: 'a flying saucer borrows him and sets him down further back',
    monster: 'a purple monster truck shoves him back',
  },
  resetActions: {
    tornado: 'a tornado grabs the truck, ten seconds for a rescue',
    tornado_small: 'a small tornado does the same on a bad day',
  },
  rescueActions: {
    rescue: { undoes: 'tornado', seconds: 10, otherwise: 'a truck on its roof is set upright in place' },
    rescue_small: { undoes: 'tornado_small', seconds: 10 },
  },
  skyColours: ['#1f9fa6', '#7fd6c6', '#ffeeb8'],
  groundColour: '#e0a82e',
  mainColours: ['#e8433a', '#ffffff', '#8a5a34', '#4f8a3a', '#3b3f55'],
  landscapeCoverIdea:
    'the truck on two wheels on a hilltop, a leaning tower of chairs, melons and a bathtub on its back',
  portraitCoverIdea:
    'the load reaches the top of the picture, the truck below sweats, a tornado waits behind the hill',
};
