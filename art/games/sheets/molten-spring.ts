/*
 * Constant data about a dragon jumping up a crater ahead of rising lava. Blocks measure the climb
 * and each arrival at the rim is a win, so the events touch height, lava or wins. A rescue entry
 * ties the phoenix to the reset through its key.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Ascend and sink are opposites, one win more and one win less. For the rescue, undoes must match
 * the resetActions key eruption, and phoenix is named under helpfulActions as well. A phoenix 6
 * seconds after the eruption is inside the 10-second limit; apart from that, otherwise has it cool
 * ten blocks, as much as ten cheer events.
 */
export const sheet: GameFactSheet = {
  hero: 'Cinder, a small teal dragon without wings, yet',
  gameplay: 'jumps from block to block while the lava rises',
  place: 'a black crater, glowing orange from below',
  goal: 'the rim of the volcano, every arrival a win',
  controls: 'Cinder jumps by himself, each gift moves him or the lava; the streamer picks the next volcano',
  countedThing: 'blocks',
  settings: {
    Lava: 'how fast it rises',
    Volcano: 'hill, mountain or the big one',
    'Rescue window': 'time for the phoenix',
  },
  helpfulActions: {
    puff: 'a puff of steam lifts him one block',
    firebird: 'a firebird takes Cinder on its back',
    ascend: 'the firebird flies him over the rim, one win more',
    phoenix: 'the phoenix catches him out of the lava',
    cheer: 'a pink heart cools one block',
  },
  harmfulActions: {
    pebble: 'a pebble hits his nose',
    ember: 'an ember lands under his tail',
    boulder: 'a boulder takes two blocks along',
    geyser: 'a jet of lava shoots up in his way',
    sink: 'a conquered volcano sinks, one win less',
    titan: 'the lava titan opens its eyes and blows',
    heckle: 'a pebble from a new follower',
  },
  resetActions: {
    eruption: 'the volcano coughs him back to the bottom',
  },
  rescueActions: {
    phoenix: {
      undoes: 'eruption',
      seconds: 10,
      otherwise: 'it circles over the crater and cools ten blocks',
    },
  },
  skyColours: ['#2a0f14', '#8a1f14', '#ff6a1a'],
  groundColour: '#ff7a1a',
  mainColours: ['#3fd0c8', '#ff6a1a', '#ffd23f', '#3a2a30', '#ffd9a0'],
  landscapeCoverIdea: "Cinder in mid jump over glowing lava, the titan's face rises behind",
  portraitCoverIdea: 'blocks as a zigzag up the shaft, a ring of sky on top, Cinder hops with a singed tail',
};
