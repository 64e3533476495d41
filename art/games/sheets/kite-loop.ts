/*
 * Describes the single-player game of flapping through gaps between pipes. One constant object
 * holds the play, the events and the look, and no code here acts on them. Its event keys also
 * appear in kite-loop-versus.ts, where the texts differ.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The goal is one pipe more than the target, so with Target at 100 it is met at pipe 101. A knock1
 * costs one pipe, while wipe takes them all, and no rescueActions entry offers a way back from it.
 */
export const sheet: GameFactSheet = {
  hero: 'Kite, a plum colored swallow with a cream face and a long ribbon with bows for a tail',
  gameplay: 'flaps through the gaps between striped pipes',
  place: 'a peach morning sky over mint hills, pipes growing out of the ground and hanging from above',
  goal: "one pipe more than the target before the streamer's breath runs out",
  controls: 'Space flaps, and so does a click',
  countedThing: 'pipes',
  settings: {
    Autoplay: 'Kite flaps by himself',
    Target: '100 pipes',
    Gap: 'how narrow the pipes are',
  },
  helpfulActions: {
    bubble: 'a soap bubble wraps Kite and floats him on through the pipes',
  },
  harmfulActions: {
    knock1: 'a white fist on a rocket punches Kite one pipe back',
    knock10: 'a desk fan blows him backwards, feathers everywhere',
    knock50: 'a toy jet tows him the wrong way',
    train: 'a steam train thunders out of a pipe and carries him back on its nose',
  },
  resetActions: {
    wipe: 'a black hole swallows Kite and all his pipes',
  },
  skyColours: ['#ff8f7d', '#ffc49a', '#fff0c9'],
  groundColour: '#8fe0b4',
  mainColours: ['#9a3fd0', '#ffffff', '#ffb02e', '#14a3a8', '#fff3dc'],
  landscapeCoverIdea: 'Kite bursts big out of the gap between two pipes, a rocket fist chases his tail',
  portraitCoverIdea:
    'a narrow gap between an upper and a lower pipe, Kite shoots up through it with his eyes wide open',
};
