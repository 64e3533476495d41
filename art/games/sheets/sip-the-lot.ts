/*
 * Lays out a drinking game as constant text. The gallons counted are those still to be drunk, so
 * helpful actions drain the pool or speed Gulp up, and harmful ones refill it or keep him from
 * drinking.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * There is no rescueActions field, which agrees with brimswell saying WITHOUT rescue time, so the
 * two must change together. Not every harmful action adds water: crab and jail stop the drinking
 * and leave the level as it is. The plug and tsunami entries also shift the win count, by one up
 * and one down.
 */
export const sheet: GameFactSheet = {
  hero: 'Gulp, a blue hippo with a straw as long as a mast',
  gameplay: 'drinks whatever the level holds, from puddle to ocean',
  place: 'a holiday beach with coral sand round a turquoise pool',
  goal: 'a dry bottom and a loud burp',
  controls: 'hold Space to drink, let go before Gulp has to burp',
  countedThing: 'gallons',
  settings: {
    Autoplay: 'Gulp drinks and breathes by himself',
    'First level': 'puddle, bathtub, pool, lake or ocean',
    Belly: 'how long he can drink in one go',
  },
  helpfulActions: {
    coffee: 'an iced coffee, and Gulp sucks twice as fast',
    camel: 'a camel drinks along',
    pump: 'a pump sucks a fat stripe out of the pool',
    sponge: 'THE SPONGE drops in and swells',
    plug: 'somebody finds the plug, one win more',
    pelican: 'a pelican fills its beak',
  },
  harmfulActions: {
    cloud: 'a cloud rains into the pool',
    firetruck: 'a fire truck fills it up',
    punch: 'a PUNCH in the belly, and some comes back',
    crab: 'a crab pinches the straw shut',
    tanker: 'a tanker pours from both ends',
    jail: 'JAIL: bars drop between Gulp and the pool',
    tsunami: 'a great wave, one win less',
    welcome: 'a new follower brings a bucket',
  },
  resetActions: {
    brimswell: 'the pool swells to the brim, WITHOUT rescue time',
  },
  neutralActions: {
    bottle: 'the bottle spins and decides who drinks',
  },
  skyColours: ['#ff9a8a', '#ffc7a6', '#fff0d0'],
  groundColour: '#ffb09a',
  mainColours: ['#5a8df0', '#13c4c4', '#ff4f6d', '#ffffff', '#ffcf33'],
  landscapeCoverIdea:
    "Gulp lies round as a ball at the pool's edge and sucks, a swim ring and a fish circle toward the straw",
  portraitCoverIdea:
    'a striped straw from the sea below to Gulp on a diving tower above, the water climbs inside',
};
