/*
 * Describes a tower-building game as plain data, where floors add up to a win and one timed action
 * can stop the demolition.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Floors and wins are two separate counts: the Permit setting makes 200 floors one win, and
 * teardown takes a whole win rather than floors. The brace action must keep its key in both
 * helpfulActions and rescueActions, where it undoes demolition within 15 seconds. Used at another
 * time, it steadies the top for the next ten floors. White is the ground colour as well as one of
 * the mainColours, as the ground here is cloud.
 */
export const sheet: GameFactSheet = {
  hero: 'Rita, a steel builder in yellow goggles and an orange vest on a girder',
  gameplay: 'sets floor upon floor until the clouds are below',
  place: 'a red steel tower above a white sea of clouds, steel blue morning',
  goal: 'a floor more than anyone has dared',
  controls: 'Space drops the swinging floor; a crooked one makes the next sway more',
  countedThing: 'floors',
  settings: {
    Autoplay: 'Rita drops the floors herself',
    Permit: '200 floors make a win',
    Wind: 'how far the crane swings',
    'Rescue window': 'time to brace the beams',
  },
  helpfulActions: {
    crane: 'a crane sets down ready floors',
    brace: 'the crew braces the beams before the blast',
    skyhook: 'an orange blimp brings a whole container',
    rivet: 'a rivet from the likes holds one more beam',
    bricklayer: 'a new follower lays a row of bricks',
  },
  harmfulActions: {
    seagull: 'a gull flies off with a slab',
    wrecking: 'a wrecking ball looks in through the window',
    tnt: 'three sticks of dynamite on the lift',
    lightning: 'lightning likes tall things',
    tornado: 'a tornado unscrews the top',
    teardown: 'the office tears down a win',
  },
  resetActions: {
    demolition: 'somebody pushes the plunger, unless the beams are braced',
  },
  rescueActions: {
    brace: { undoes: 'demolition', seconds: 15, otherwise: 'the top stands still for the next ten floors' },
  },
  skyColours: ['#3a6ea8', '#8fb8d9', '#f5d9c9'],
  groundColour: '#ffffff',
  mainColours: ['#e8433a', '#ff9a1f', '#3a4a6b', '#ffd23f', '#ffffff'],
  landscapeCoverIdea:
    "Rita sits on a swinging girder and waves, the tower's top beside her, a wrecking ball comes in",
  portraitCoverIdea: 'the tower pierces the clouds, Rita on the last beam hauls up a gift by rope',
};
