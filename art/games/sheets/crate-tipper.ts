/*
 * Describes a climbing game as plain data, with matching steps up and down and a hook that can
 * undo the fall of the whole pile.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The keys up1, up10, down1 and down10 repeat the number of floors given in their texts, so both
 * must change together. The save action undoes reset within 10 seconds, and otherwise it is held
 * back for the next fall. The count is called levels while the texts speak of floors, and both
 * mean the same step.
 */
export const sheet: GameFactSheet = {
  hero: 'Bram, a small gray elephant in a blue work cap',
  gameplay: 'tips crate after crate to climb the next floor of the warehouse',
  place: 'a high warehouse in petrol and sulphur yellow',
  goal: 'the skylight',
  controls: 'the left and right arrows push, Space jumps on the crate that has just tipped',
  countedThing: 'levels',
  settings: {
    Autoplay: 'Bram climbs by himself',
    Crates: 'cardboard, wood or steel',
    Glove: 'how hard a punch is',
    'Rescue window': 'time for the hook',
  },
  helpfulActions: {
    slowfall: 'a parachute slows the fall',
    up1: 'one floor up',
    save: 'a hook catches his suspenders',
    up10: 'a green gate shoots him ten floors up',
    winplus: 'one win more',
    followchute: 'a new follower packs the parachute',
  },
  harmfulActions: {
    punch: 'a boxing glove on a spring',
    down1: 'one floor down',
    down10: 'a purple whirl, ten floors down',
    bigpunch: 'a glove as big as a crate',
    winminus: 'one win less',
    likepunch: 'a hundred likes load the glove',
  },
  resetActions: {
    reset: 'the whole pile tips over',
  },
  rescueActions: {
    save: { undoes: 'reset', seconds: 10, otherwise: 'the hook holds him through the next fall' },
  },
  skyColours: ['#f2d21f', '#f7e67a', '#fff8d0'],
  groundColour: '#2f5a6a',
  mainColours: ['#8f9bb3', '#d9a05a', '#2f7fa0', '#ff4b4b', '#ffffff'],
  landscapeCoverIdea: 'Bram leans with his back against a huge tipping crate, more crates totter behind',
  portraitCoverIdea: 'crates piled crooked to the roof, Bram near the top with one leg in the air',
};
