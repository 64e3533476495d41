/*
 * Sets out a falling race between two balls as constant text. Down is progress, so anything that
 * lifts a ball is harmful to it. Harmful and reset actions are aimed at the OTHER ball, while
 * nudge and kick go to whichever ball is behind.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * A rebuild costs the whole descent: a ball 120 floors down a 300 floor tower had 180 left and
 * faces 300 again. The save action has 20 seconds to undo it, and otherwise breaks five more
 * floors. The capitals in OTHER mark the target, since both balls share the same action list.
 */
export const sheet: GameFactSheet = {
  hero: 'Plop, the teal ball, and Ploc, the coral one',
  gameplay: 'fall down two towers side by side',
  place: 'two spiral towers in a cool mint sky',
  goal: 'the bottom, before the other ball',
  controls: 'both balls drop by themselves, the teams decide how fast; the streamer names the teams',
  countedThing: 'floors',
  settings: {
    'Team names': 'what stands over each tower',
    Tower: '300 floors',
    'Rescue window': 'time to smash back',
  },
  helpfulActions: {
    fireball: 'the own ball burns through its floors',
    save: 'the own ball smashes back through rebuilt floors',
    meteor: 'a meteor takes the own ball down',
    nudge: 'a small pink heart nudges whoever is behind',
    kick: "a new follower's sneaker kicks the ball that is behind",
  },
  harmfulActions: {
    spring: 'a spring throws the OTHER ball up',
    jelly: 'a jelly dome keeps the OTHER ball bouncing',
    updraft: 'wind from below lifts the OTHER ball',
    balloons: 'three balloons carry the OTHER ball off',
    rocket: 'a rocket takes the OTHER ball up on its nose',
  },
  resetActions: {
    rebuild: 'a claw carries the OTHER ball back to the top',
  },
  rescueActions: {
    save: { undoes: 'rebuild', seconds: 20, otherwise: 'the own ball breaks the next five floors' },
  },
  skyColours: ['#2fb58a', '#8fe6bd', '#f2fff0'],
  groundColour: '#6fd0a0',
  mainColours: ['#14a8b8', '#ff5f4a', '#ffffff', '#3b3f8a', '#ffd23f'],
  landscapeCoverIdea:
    'two towers left and right, both balls fall in the gap between them and glare at each other',
  portraitCoverIdea:
    'the towers as two candy sticks from above, teal ahead by a floor, coral on fire right behind',
};
