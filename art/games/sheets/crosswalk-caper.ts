/*
 * Static description of a rabbit crossing rows of road, rail and river. Events are grouped by
 * effect: those that help Hopper, those that harm him and the one that starts the walk over. There
 * is nothing to call; importers read the exported constant.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Small events use the unit of countedThing: cheer is one row on and heckle one row back, so the
 * pair cancels out. The 8 in Patience is part of a sentence, not a numeric field.
 */
export const sheet: GameFactSheet = {
  hero: 'Hopper, a small white rabbit with a red scarf and too much courage',
  gameplay: 'hops across roads, rails and rivers, one row at a time',
  place: 'lime meadows cut by gray roads, all seen from above',
  goal: 'one more row, for ever',
  controls: 'the arrow keys hop one square, and standing still is a decision too',
  countedThing: 'rows',
  settings: {
    'Rush hour': 'how thick the traffic is',
    Patience: 'seconds that Hopper may stand still, 8 at first',
  },
  helpfulActions: {
    bird: 'an eagle carries Hopper rows ahead in its claws',
    cheer: 'a sparrow tugs him one row on',
  },
  harmfulActions: {
    boulder: 'a boulder rolls through and takes him along',
    ufo: 'a flying saucer sucks him up and sets him down further back',
    train: 'a train comes from nowhere and flattens the plan',
    heckle: 'a pebble trips him back a row',
  },
  resetActions: {
    meteor: 'a meteor hits the meadow and the walk starts over',
  },
  skyColours: ['#9be04a', '#7ccf3a', '#5fb52f'],
  groundColour: '#59627a',
  mainColours: ['#ffffff', '#e8333f', '#ffcf33', '#59627a', '#3aa6ff'],
  landscapeCoverIdea:
    'Hopper frozen in mid hop on a zebra crossing, a fat yellow bus at one side, a truck at the other',
  portraitCoverIdea:
    'rows stacked to the top of the picture, road, river, rails, Hopper at the bottom looks up at all of it',
};
