/*
 * Gives the facts of a domino game where the run of tiles grows by gifts and a cat may knock it
 * down. A higher count is better, and the streamer's part is to keep the cat quiet, not to set
 * tiles.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * No action here wipes the floor, so there are no resetActions and no rescueActions. The great
 * collapse is a setting instead, tied to 10,000 dominoes. The keys treat and pillow are neutral
 * because they hold off or stop a fall without setting tiles. A welcome is helpful in this sheet,
 * since it sets a tile.
 */
export const sheet: GameFactSheet = {
  hero: 'Biscuit, a ginger tabby with a very innocent face',
  gameplay: 'watches a domino run grow, one paw lifted',
  place: 'a living room floor of honey colored wood, a sage green wall',
  goal: 'the longest run that ever survived a cat',
  controls: 'every gift sets tiles, the floor fills itself; the streamer keeps the cat in a good mood',
  countedThing: 'dominoes',
  settings: {
    Room: 'hall, living room or ballroom',
    'Cat mood': 'how long Biscuit can resist',
    'Grand fall': 'at 10,000 dominoes everything may tip',
  },
  helpfulActions: {
    welcome: 'a new follower sets the first tile',
    ring: 'dominoes in a ring',
    heart: 'dominoes in the shape of a heart',
    bigdomino: 'a domino as high as a door',
    spiral: 'a spiral round the carpet',
    mosaic: 'a field of tiles with a picture in it',
    turbo: 'the setting machine races along',
    bridge: 'a bridge over the books',
    tower: 'a tower of tiles',
    golden: 'a golden tile that cannot fall',
  },
  harmfulActions: {
    glove: 'a boxing glove knocks a row over',
    strike: 'Biscuit strikes, and off it goes',
  },
  neutralActions: {
    treat: 'a treat keeps the cat busy',
    pillow: 'a pillow stops the fall halfway',
  },
  skyColours: ['#8fb58a', '#c4d9b0', '#f6efd8'],
  groundColour: '#d99a55',
  mainColours: ['#ff9a3f', '#ffffff', '#ff4f6a', '#2f8fe0', '#ffd23f'],
  landscapeCoverIdea:
    "a curve of colored dominoes across the floor, Biscuit's paw a hair away from the first",
  portraitCoverIdea: 'dominoes spiral down a stack of books, Biscuit on top looks over the edge',
};
