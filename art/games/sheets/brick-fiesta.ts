/*
 * Describes a party game as plain data, where gifts bring guests and nearly all actions are
 * neither help nor harm.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * With no helpful or harmful group, the rescuer sits among the neutral actions: generator is
 * listed there and undoes powercut within 30 seconds. So a rescue key cannot be looked up in
 * helpfulActions alone. Keys count only within one sheet: giant is a growing guest here, but a
 * reset in the barricade game. The 20 minutes of a party are part of a text, not a number to
 * compute with.
 */
export const sheet: GameFactSheet = {
  hero: 'DJ Dott, a girl with huge headphones at a desk of toy bricks',
  gameplay: 'throws a party where every viewer comes as a guest',
  place: 'a night club built of wooden bricks in magenta and gold light',
  goal: 'a dance floor so full that the bricks rattle',
  controls:
    'every gift is a guest and dances by itself; the streamer names the best dressed one with a click',
  countedThing: 'guests',
  settings: {
    'Dress code': 'what the doorman gives points for',
    'Closing time': 'a party lasts 20 minutes',
    'Rescue window': 'time for the generator',
  },
  resetActions: {
    powercut: 'the lights go out and everybody goes home',
  },
  neutralActions: {
    skipline: 'a guest skips the queue',
    welcome: 'the door opens for a new follower',
    scene: 'the lights change and so does the music',
    giant: 'a guest grows until the hat touches the lamps',
    supergiant: 'a guest grows until only the shoes fit in',
    float: 'a guest floats over the floor like a balloon',
    rerate: 'the doorman looks again and finds the outfit better',
    vip: 'a red rope and a sofa for one',
    encore: 'the same song again, louder',
    generator: 'a generator brings the light back in time',
    headliner: 'a guest takes over the desk',
  },
  rescueActions: {
    generator: { undoes: 'powercut', seconds: 30 },
  },
  skyColours: ['#3a0a4a', '#a01f8a', '#ff5fb0'],
  groundColour: '#ffc84a',
  mainColours: ['#ff4fa0', '#ffd23f', '#2fd0e0', '#7a3ff2', '#ffffff'],
  landscapeCoverIdea:
    'Dott behind the brick desk with one arm up, a mirror ball above, dancers in every color',
  portraitCoverIdea:
    'a tower of speakers and bricks, Dott on top, the dance floor full of small guests below',
};
