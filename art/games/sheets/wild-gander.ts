/*
 * Gives the facts of an egg stealing game in which the henhouse has to be emptied. Helpful actions
 * get eggs away, while harmful ones add eggs or hinder the gander. The wins rise by one through
 * harvest and fall by one through farmer.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * When all hens lay at once there is no way back: biglay stands in resetActions without a partner
 * in rescueActions, and its phrase says the same. The key mystery is neutral since the box may
 * hold an egg or a boxing glove. A welcome is harmful because it adds an egg to those that must
 * go.
 */
export const sheet: GameFactSheet = {
  hero: 'Baron, a white gander with flying goggles and a blue scarf',
  gameplay: 'steals every egg of the farm and runs',
  place: 'a green farmyard under a pale lilac sky',
  goal: 'an empty henhouse and a full nest',
  controls: 'the arrow keys waddle, Space honks and makes the hens jump off their eggs',
  countedThing: 'eggs',
  settings: {
    Autoplay: 'Baron steals by himself',
    Farm: 'backyard, farm or egg factory',
    Nerves: 'how soon the hens notice',
  },
  helpfulActions: {
    hen: 'a hen looks away and rolls eggs over',
    gaggle: 'three geese on a red cart join the raid',
    dogs: 'the sheepdogs change sides',
    harvest: 'the great egg hunt, one win more',
    chick: 'a chick pushes eggs off in a wheelbarrow',
  },
  harmfulActions: {
    toss: 'a basket of eggs lands in the yard',
    turret: 'a henhouse on a post fires eggs',
    fox: 'a fox sneaks after Baron',
    truck: 'a pickup tips a load',
    smash: 'a hammer smashes down and Baron sees stars',
    hawk: 'THE HAWK circles, and everyone ducks',
    farmer: 'the farmer takes back a nest, one win less',
    welcome: 'a new follower lays an egg',
  },
  resetActions: {
    biglay: 'all hens lay at once, WITHOUT rescue time',
  },
  neutralActions: {
    mystery: 'the Mystery Box, an egg or a boxing glove',
  },
  skyColours: ['#c3b5ff', '#e3dcff', '#fff3e0'],
  groundColour: '#6fc04a',
  mainColours: ['#ffffff', '#ff9a1f', '#2f6dff', '#f2d3a0', '#d9443f'],
  landscapeCoverIdea:
    'Baron races off with eggs piled on his wings, a furious hen and a flying boot behind him',
  portraitCoverIdea: 'Baron on a ladder of crates reaches into the highest nest, eggs balance on his head',
};
