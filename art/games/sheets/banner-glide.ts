/*
 * Describes a flag-naming game as plain data: who plays, how it is won, which actions help or
 * hurt, and which colours and cover ideas go with it.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * There is one harmful action and no reset, so no rescue entry is needed either. The times are
 * words inside the texts, such as 30 seconds a flag and ten seconds more, and no number here backs
 * them up. The ground blue also stands in mainColours, so a change to one has to be made in both.
 */
export const sheet: GameFactSheet = {
  hero: 'Captain Lark, a goose in a leather cap in an open red plane',
  gameplay: 'names the flags and flies on, country by country',
  place: 'a round toy globe with paper clouds in a soft yellow sky',
  goal: 'once round the world on a string of flags',
  controls:
    'chat types the name of the country and the first right answer flies the plane on; the streamer hosts, Space shows the next flag',
  countedThing: 'flags',
  settings: {
    'Flag clock': '30 seconds to name a flag',
    Route: 'the whole world or one continent',
    Spelling: 'strict, or kind to typing errors',
  },
  helpfulActions: {
    letter: 'a card shows one letter of the name',
    time: 'ten seconds more',
    region: 'a map shows where to look',
    tailwind: 'a smiling cloud blows from behind',
    rescue: 'a shield with a heart forgives one mistake',
    jet: 'a jet engine for a few flags',
    supersonic: 'a bang, and many flags in one breath',
    worldtour: 'the whole tour in one golden orbit',
  },
  harmfulActions: {
    storm: 'a storm blows the plane back',
  },
  neutralActions: {
    skip: 'the next flag, please',
  },
  skyColours: ['#ffd95a', '#ffeda0', '#fffbe8'],
  groundColour: '#3aa6d9',
  mainColours: ['#e8333f', '#ffffff', '#2f8a5a', '#3aa6d9', '#ff9a1f'],
  landscapeCoverIdea: 'the plane loops round the globe and pulls a long string of colourful pennants',
  portraitCoverIdea: 'the globe below, the pennants spiral up round it, Lark waves from the plane on top',
};
