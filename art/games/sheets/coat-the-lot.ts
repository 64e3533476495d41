/*
 * Describes a house-painting game as plain data, with many ways to cover or spoil the wall and a
 * reset that cannot be undone.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The washout text says there is no rescue time, and accordingly there is neither a rescueActions
 * entry nor a 'Rescue window' setting. Keep the three in line. The mystery action is neutral
 * because its can may hold paint or thinner, so it could go either way. Wins move by one through
 * duster and inspector, which the texts state and the keys do not show. The welcome action counts
 * as harmful here, while the party game lists the same key as neutral.
 */
export const sheet: GameFactSheet = {
  hero: 'Pia, a painter in white overalls with her hair in a bun',
  gameplay: 'rolls fresh paint over every bare patch of a house',
  place: 'a dull gray house against a banana yellow sky',
  goal: 'not one gray spot left',
  controls: 'the mouse moves the roller over the wall, the wheel changes its width',
  countedThing: 'paint',
  settings: {
    Autoplay: 'Pia rolls on alone',
    'Color card': 'what color the street gets',
    House: 'shed, villa or tower block',
  },
  helpfulActions: {
    balloon: 'a paint balloon bursts and covers a patch',
    bigbrush: 'BIG BRUSH: the roller grows as wide as the wall',
    crew: 'three painters let themselves down on ropes',
    painters: 'the Speed Painters run once round the house',
    duster: 'a crop duster paints the whole street, one win more',
    touchup: 'a small brush dabs a missed corner',
  },
  harmfulActions: {
    mud: 'mud splats on the wet wall',
    sprinkler: 'the lawn sprinkler washes stripes into it',
    squirrel: 'a squirrel runs across and leaves its feet behind',
    graffiti: 'somebody sprays a silly face over it',
    bonk: 'a bucket bonks Pia on the head',
    gum: 'BUBBLE GUM glues the roller to the wall',
    inspector: 'the inspector finds a hair in the paint, one win less',
    welcome: 'a new follower leaves a hand print',
  },
  resetActions: {
    washout: 'a downpour washes the house bare, WITHOUT rescue time',
  },
  neutralActions: {
    mystery: 'the Mystery Can holds paint or thinner',
  },
  skyColours: ['#ffe23f', '#fff08a', '#fff9d6'],
  groundColour: '#7ccf6a',
  mainColours: ['#ff5f5f', '#a9b0bd', '#ffffff', '#2f8bff', '#6a4bd8'],
  landscapeCoverIdea:
    'Pia swings a giant roller, a coral stripe as broad as a road across the gray wall, windows look surprised',
  portraitCoverIdea:
    'Pia high on a swinging platform, the lower half of the tall house coral, the upper half still gray',
};
