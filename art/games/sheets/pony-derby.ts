/*
 * States the facts of a race between nations as constant text. Every viewer action is helpful, so
 * a pony falls behind only because others are pushed harder.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Setting values are text even when they look like numbers, so Laps is the string '3' and needs
 * converting before any arithmetic. The trot entry carries its rate in words: twenty likes for ten
 * lengths, or two likes a length.
 */
export const sheet: GameFactSheet = {
  hero: 'Clover, a cream pony with a pink mane and a proud chest',
  gameplay: 'races for her nation, pushed on by its viewers',
  place: 'an oval track of raspberry earth under bunting',
  goal: 'the wreath at the end of the last lap',
  controls: 'every nation is pushed by its own viewers; the streamer calls the race',
  countedThing: 'lengths',
  settings: {
    Laps: '3',
    Nations: 'which flags are at the start',
    'Photo finish': 'slow motion on the last lengths',
  },
  helpfulActions: {
    trot: 'twenty likes, ten lengths of trotting',
    gallop: 'the ears go back, the legs blur',
    sprint: 'a first follow, a sudden sprint',
    charge: 'the whole nation charges past',
    stampede: 'a stampede in one color',
    pegasus: 'the pony grows wings',
    victory_lap: 'a lap of honor in the middle of the race',
  },
  skyColours: ['#6fb8ff', '#c4e0ff', '#ffe5ee'],
  groundColour: '#d9487a',
  mainColours: ['#fff0d0', '#ff6fb0', '#2f8a5a', '#ffd23f', '#6a4bd8'],
  landscapeCoverIdea:
    'three ponies neck and neck, Clover in front with flying mane, jockeys like peas on their backs',
  portraitCoverIdea:
    'the track curves down from the top, Clover leaps out of the last bend toward the wreath',
};
