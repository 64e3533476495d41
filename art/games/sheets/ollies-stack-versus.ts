/*
 * Describes the two-tower duel as one constant object of plain text, with no logic or state of its
 * own. The action groups are split by who gains: heal and save serve the own tower, while hammer,
 * tnt, rocket and meteor hit the other one. The rescue entry ties save to nuke.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The key save stands under helpfulActions for its wording and under rescueActions for its rule,
 * and undoes has to spell nuke as resetActions does, so rename them together. The 60 seconds live
 * only in the rescue rule; the Rescue window setting describes them without a number. The steal
 * action is neutral because one tower loses what the other gains.
 */
export const sheet: GameFactSheet = {
  hero: 'Ollie the bear in red and his cousin Olga in blue, each on a tower',
  gameplay: 'build against each other while their teams throw things at the neighbor',
  place: 'a pier at night with strings of lamps',
  goal: 'the taller tower when the clock stops',
  controls: 'both towers grow by themselves, the teams build and bomb; the streamer names the teams',
  countedThing: 'blocks',
  settings: {
    'Team names': 'RED and BLUE at first',
    'Round length': '15 minutes',
    'Rescue window': 'time to save a bombed tower',
  },
  helpfulActions: {
    heal: 'a green heart grows blocks on the own tower',
    save: 'the team props its tower up before the bomb goes off',
  },
  harmfulActions: {
    hammer: "a hammer hits the other tower's top",
    tnt: 'dynamite bursts a gap in the other tower',
    rocket: 'three rockets pepper the other tower',
    meteor: 'a shower of meteors over the other half of the pier',
  },
  resetActions: {
    nuke: 'a fat bomb clears the other tower to the planks',
  },
  neutralActions: {
    steal: 'a long pale arm snatches blocks from the other tower and sets them on the own',
  },
  rescueActions: {
    save: { undoes: 'nuke', seconds: 60 },
  },
  skyColours: ['#141d5c', '#3a2f9c', '#8a4fd0'],
  groundColour: '#6b4a3a',
  mainColours: ['#ff3b4d', '#2d7bff', '#ffd24a', '#9a6a48', '#ffffff'],
  landscapeCoverIdea:
    'red tower left, blue tower right, both bears lean out and shake fists, a pale arm stretches across with a block',
  portraitCoverIdea: 'the two towers twist round each other upwards, both bears grab at the same gift',
};
