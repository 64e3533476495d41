/*
 * Describes a tug between a dog gang and a cat gang over one big ball. Metres measure the ball's
 * way across the lawn and rounds decide the feud, so events act on one or the other. All of it is
 * constant data without game logic.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The first side to 3 rounds wins. At 2 rounds a trophy, which counts as a round, therefore ends
 * the feud, while a thief takes the side back to 1. Both neutral events leave the rounds alone:
 * one holds the ball and the other swaps the sides.
 */
export const sheet: GameFactSheet = {
  hero: 'Duke, a stout brown dog, and Duchess, a white cat, each with a gang',
  gameplay: "push one huge ball over the lawn into the other's half",
  place: 'a suburban lawn with a white fence, late summer',
  goal: "the ball in the neighbor's flower bed",
  controls: 'the ball moves only by gifts; the streamer is the referee and blows the whistle with Space',
  countedThing: 'metres',
  settings: {
    Lawn: '40 metres from bed to bed',
    Rounds: 'the first to 3 wins the feud',
    'Shaky fence': 'whether the ball may bounce back',
  },
  helpfulActions: {
    recruit: 'a new follower joins the weaker gang',
    pounce: 'a pounce, and the ball jumps a metre',
    pack: 'the whole pack pushes',
    charge: 'a charge with lowered heads',
    bigpaw: 'a giant paw from above gives a shove',
    stampede: 'everybody at once, with barking',
    frenzy: 'the zoomies break out',
    megashot: 'one mega shot across the lawn',
    trophy: 'the golden bone counts as a round',
  },
  harmfulActions: {
    thief: 'a thief in a mask takes a round away',
  },
  neutralActions: {
    fence: 'a fence pops up and holds the ball',
    flip: 'the sides are swapped in the middle of the push',
  },
  skyColours: ['#ffa9c9', '#ffd6de', '#fff6e8'],
  groundColour: '#5fbf3f',
  mainColours: ['#c98a4f', '#f0f0f5', '#ff5a3f', '#3f7de0', '#ffd23f'],
  landscapeCoverIdea:
    'a giant striped ball in the middle, dog left and cat right, both push with all their might',
  portraitCoverIdea: 'the ball towers over the fence, cats pile up on one side, dogs on the other',
};
