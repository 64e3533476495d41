/*
 * Gives the facts of a harvesting game as constant text. Progress means fewer crops, so the
 * helpful actions mostly clear the field and the harmful ones mostly plant or block. The harvest
 * and farmer entries also move the win count by one.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The biglay text promises no rescue time, and the sheet accordingly has no rescueActions; adding
 * one would contradict that wording. Since a bare field is the goal, a growing count is bad news:
 * with 40 crops standing, the pumpkin from welcome makes 41. The mystery action is neutral because
 * its outcome may go either way.
 */
export const sheet: GameFactSheet = {
  hero: 'Farmer Olive, in a straw hat at the wheel of a red combine',
  gameplay: 'reaps wheat, pumpkins and corn row by row',
  place: 'golden fields under an orange evening',
  goal: 'a bare field and a full barn',
  controls: 'W and S drive, A and D steer, a full tank empties itself at the barn',
  countedThing: 'crops',
  settings: {
    Autoplay: 'the combine drives its rows alone',
    Farm: 'garden, field or prairie',
    Season: 'wheat, pumpkins, corn or all at once',
  },
  helpfulActions: {
    hen: 'a hen pecks a row clean',
    turbo: 'Speed Boost, the combine smokes',
    gaggle: 'three geese on a cart graze through',
    dogs: 'the Rescue Combines come over the hill',
    harvest: 'the harvest feast, one win more',
    chick: 'a chick wheels a load away',
  },
  harmfulActions: {
    toss: 'a bucket of seed, and it sprouts at once',
    turret: 'a small cannon plants rows from afar',
    fox: 'a goat chews through the belt',
    truck: 'a monster truck brings soil, seed and trouble',
    smash: 'Jail: a fence closes round the combine',
    hawk: 'THE GIANT CROW sits down in the field',
    farmer: 'the neighbor claims a field, one win less',
    welcome: 'a new follower plants a pumpkin',
  },
  resetActions: {
    biglay: 'everything grows back overnight, WITHOUT rescue time',
  },
  neutralActions: {
    mystery: 'Crop Roulette decides what grows next',
  },
  skyColours: ['#ff7f3f', '#ffb24f', '#ffe08a'],
  groundColour: '#e9a91f',
  mainColours: ['#e8333f', '#ffd23f', '#4f9d3a', '#ff8a1f', '#2f4a8a'],
  landscapeCoverIdea: "the red combine comes at the viewer through tall wheat, a giant crow's shadow behind",
  portraitCoverIdea:
    'the field as stripes to the horizon, half reaped, Olive waves from the cab, pumpkins roll in front',
};
