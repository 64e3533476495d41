/*
 * Descriptive data for a game of dropping jelly cubes that melt into bigger ones. It is one object
 * literal, checked by the compiler against GameFactSheet and left without logic of its own.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Cubes and dynamite are paired by amount: rose, rosa, hearts and jellyrain bring one, five,
 * twenty and a hundred cubes, while tiktok, boxing, confetti and barrage bring one, five, twenty
 * and a hundred sticks. Changing an amount on one side breaks the pairing, and since the amounts
 * are prose, the compiler will not notice.
 */
export const sheet: GameFactSheet = {
  hero: 'Wobb, a big lime jelly cube with a grin and two smaller cubes half melted into him',
  gameplay: 'drops jelly cubes on their like, so that they melt into bigger ones',
  place: 'a glass tank on a lemon yellow table',
  goal: 'the one huge cube that fills the tank',
  controls: 'the mouse aims, a click lets the next cube fall',
  countedThing: 'jelly blocks',
  settings: {
    Tank: 'fish bowl, aquarium or bathtub',
    Jelly: 'how much the cubes wobble',
    'Big cube': 'the size that wins the round',
  },
  helpfulActions: {
    rose: 'one small green cube plops in',
    rosa: 'five blue cubes rain in',
    hearts: 'twenty purple cubes fill a corner',
    jellyrain: 'a hundred cubes pour down until the glass bulges',
    cheer: 'a tiny cube hops in from the likes',
  },
  harmfulActions: {
    tiktok: 'one stick of dynamite rips a hole in the jelly',
    boxing: 'five sticks rattle the tank',
    confetti: 'twenty sticks turn big cubes back into crumbs',
    barrage: 'a hundred sticks, and jelly on every wall',
    heckle: 'a new follower brings one stick along',
  },
  skyColours: ['#ffb300', '#ffd84a', '#fff09a'],
  groundColour: '#ff8a3c',
  mainColours: ['#7ddb2b', '#9b4dff', '#2f9bff', '#ff4d6d', '#ffffff'],
  landscapeCoverIdea:
    'Wobb swells against the glass, small cubes fall on his head, a stick of dynamite drops behind him',
  portraitCoverIdea:
    'a high narrow tank, cubes by size from crumbs to one giant, a cube in free fall shrieks with joy',
};
