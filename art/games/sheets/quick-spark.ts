/*
 * Describes a race against a burning fuse as constant text. Two quantities are at stake: the time
 * left, which addtime, freeze and burn act on, and the level reached, which the up and down
 * actions move. A reset takes all levels, and save is the action bound to it.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The rescue rule lets save undo reset within 10 seconds; with nothing to undo, the blanket is
 * kept for the next loss of levels instead. That 10 is separate from the Fuse setting's 60 seconds
 * a level. The digit in a key is the number of levels its text promises, so up5 from level 7 leads
 * to level 12 and down1 then to 11.
 */
export const sheet: GameFactSheet = {
  hero: 'Zip, a boy with a firework rocket tied to his back and its fuse alight',
  gameplay: 'sprints through level after level to the water barrel before the fuse is gone',
  place: 'a lantern festival in a deep red night',
  goal: 'a splash, and the fuse goes out',
  controls: 'the arrow keys run, Space jumps, and there is no key for waiting',
  countedThing: 'levels',
  settings: {
    Fuse: '60 seconds a level',
    Festival: 'how crowded the street is',
    'Rescue window': 'time for the wet blanket',
  },
  helpfulActions: {
    addtime: 'a longer fuse, seconds won',
    up1: 'one level up',
    freeze: 'ice grips the fuse and the spark stands still',
    save: 'a wet blanket keeps the levels',
    up5: 'five levels up on a lantern',
    winplus: 'one win more',
    cheer: 'a drop of water from the likes',
  },
  harmfulActions: {
    slap: 'a hand slaps Zip sideways',
    burn: 'the fuse burns faster',
    down1: 'one level down',
    down5: 'five levels down a well',
    winminus: 'one win up in smoke',
    heckle: 'a follower blows on the spark',
  },
  resetActions: {
    reset: 'the rocket goes off and the festival starts over',
  },
  neutralActions: {
    wheel: 'the wheel spins, good or bad',
  },
  rescueActions: {
    save: {
      undoes: 'reset',
      seconds: 10,
      otherwise: 'the blanket stays round his shoulders and stops the next loss of levels',
    },
  },
  skyColours: ['#5c0a24', '#b3202f', '#ff7a2a'],
  groundColour: '#7a1a35',
  mainColours: ['#ffd23f', '#ff5a1f', '#2fb6ff', '#ffffff', '#7a3ff2'],
  landscapeCoverIdea:
    'Zip runs at full stretch from left to right, sparks trail from the fuse, the barrel shines at the edge',
  portraitCoverIdea: 'Zip leaps down festival steps, lanterns above, the barrel of water waits at the bottom',
};
