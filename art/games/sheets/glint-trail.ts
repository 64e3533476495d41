/*
 * Facts for a car-washing game, kept as a single object with no behaviour. The count of cars falls
 * as play goes well, since helpers clear the lot and several troubles bring more cars in. One
 * rescue entry connects a helper to the reset it can undo.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * In rescueActions, fan is also a helpfulActions key and its undoes value must match the
 * resetActions key storm. The window is 12 seconds, so a fan at second 9 counts and one at second
 * 14 does not; otherwise words its other effect, five cars dried. Separately from the cars, trophy
 * adds a win and inspector takes one away.
 */
export const sheet: GameFactSheet = {
  hero: 'Suds, a car wash raccoon in pink rubber boots',
  gameplay: 'washes one muddy car after the other until the lot sparkles',
  place: 'a car wash in royal blue and bubble pink',
  goal: 'an empty lot and a trophy that shines like the cars',
  controls: 'the mouse scrubs, and a clean car drives off by itself',
  countedThing: 'cars in the lot',
  settings: {
    Autoplay: 'Suds washes without a hand on the mouse',
    'Closing time': 'the lot must be empty before it',
    Foam: 'how wide the sponge wipes',
    'Rescue window': 'time for the giant fan',
  },
  helpfulActions: {
    turbo: 'the brushes whirl at double speed',
    carrier: 'a car carrier hauls a whole row away',
    blimp: 'a blimp lifts cars out of the queue',
    jam: 'the traffic jam melts and everybody drives home clean',
    fan: 'a giant fan blows the lot dry',
    trophy: 'the golden sponge, one win more',
    cheer: 'a soap bubble takes a little car along',
  },
  harmfulActions: {
    bubble: 'a bubble floats in with another dirty car inside',
    honk: 'loud honking lures more cars into the lot',
    mud: 'mud splashes over what was just clean',
    drones: 'drones set down muddy cars wherever there is room',
    inspector: 'the inspector wipes with a white glove, one win less',
    heckle: 'one honk, one more car',
  },
  resetActions: {
    storm: 'a mud storm fills the lot again, unless the fan comes in time',
  },
  rescueActions: {
    fan: { undoes: 'storm', seconds: 12, otherwise: 'it blows five cars dry on the spot' },
  },
  skyColours: ['#2450e0', '#4f86ff', '#ff9ed2'],
  groundColour: '#4a5fc4',
  mainColours: ['#ff7ac6', '#ffffff', '#ffd23f', '#8a5a34', '#37d0ff'],
  landscapeCoverIdea:
    'half a car brown with mud, half gleaming yellow, Suds slides over the roof on a huge sponge',
  portraitCoverIdea:
    'a queue of muddy cars winds up the hill, Suds in front throws a sponge, bubbles rise to the top',
};
