/*
 * Gives the facts of a bank robbery game in which the counted money is what still lies in the
 * vault, so the count should fall. Helpful actions carry money off, and several harmful ones bring
 * more in.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The count is in thousands, so 24 stands for 24,000 dollars, and money already in the bag is not
 * part of it. That is why a deposit is harmful. The restock has no rescue, in its phrase as in the
 * absent rescueActions. Wins move by one through biglift and seized.
 */
export const sheet: GameFactSheet = {
  hero: 'Silky, a burglar with a black eye mask and a striped sweater',
  gameplay: 'stuffs a bank vault into bags, bundle by bundle',
  place: 'a round steel vault in gold light',
  goal: 'an empty vault before the siren is there',
  controls: 'the mouse grabs, a click stuffs the bundle into the bag',
  countedThing: 'thousands of dollars that still lie in the vault',
  settings: {
    Autoplay: 'Silky grabs with both hands',
    Bank: 'village branch, city bank or mint',
    Bag: 'how much he carries before he must run',
  },
  helpfulActions: {
    bagman: 'a man with a teal bag carries off a load',
    crew: 'a digging crew comes up through the floor',
    insideman: 'the Inside Man leaves a door open',
    biglift: 'a helicopter lifts the whole safe, one win more',
    raccoon: 'a raccoon takes a bundle',
  },
  harmfulActions: {
    cashdrop: 'a sack of money bursts over the floor',
    deposit: 'a customer pays in',
    cop: 'a cop looks round the corner',
    truck: 'an armored monster truck delivers more',
    swat: 'SWAT Raid, all hands up',
    seized: 'the loot is seized, one win less',
    welcome: 'a new follower opens an account',
  },
  resetActions: {
    restock: 'the vault is restocked, WITHOUT rescue time',
  },
  skyColours: ['#3f4a5c', '#7f8fa0', '#d9e0e5'],
  groundColour: '#c99a2f',
  mainColours: ['#3fb86a', '#ffc83d', '#1f2433', '#ffffff', '#ff4b4b'],
  landscapeCoverIdea:
    'Silky runs out of the round vault door with a bursting sack, notes fly, a blue light flashes',
  portraitCoverIdea:
    'a mountain of green bundles in the vault, Silky on top hugs as much as his arms can hold',
};
