/*
 * Gives the facts of a race between two teams, each with its own tower. Gifts send slabs, and the
 * first tower to reach 1,000 wins the topping out, while the streamer only inspects.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The key wreck is listed as harmful although it strikes the OTHER tower, so harm here means
 * damage to a tower and not to the sender's team. Ten likes make one slab, so 30 likes make three.
 * No action resets a tower, hence no rescue.
 */
export const sheet: GameFactSheet = {
  hero: 'two builders, Kit in green and Kat in pink, each at the foot of a crane',
  gameplay: 'stack slabs for their team',
  place: 'two building sites in a rose gold morning',
  goal: 'topping out before the neighbors do',
  controls: 'the cranes stack whatever the teams send; the streamer is the building inspector',
  countedThing: 'slabs',
  settings: {
    'Team names': 'what stands on each fence',
    'Topping out': 'at 1,000 slabs',
    'Night shift': 'whether building goes on between rounds',
  },
  helpfulActions: {
    slab: 'ten likes, one slab',
    crate: 'a crate with a few slabs',
    boost: 'a first follow speeds up the crane',
    crane: 'a crane load at once',
    golden: 'a golden slab',
    storey: 'a whole floor with windows',
    pillar: 'pillars for many floors',
    topout: 'the wreath on the roof, Top Out',
  },
  harmfulActions: {
    wreck: 'a wrecking ball visits the OTHER tower',
  },
  skyColours: ['#f08a8a', '#ffc0a0', '#fff0cc'],
  groundColour: '#b89a8a',
  mainColours: ['#2fb87a', '#ff5fa0', '#ffc83d', '#d8d0c8', '#3b4a6b'],
  landscapeCoverIdea:
    'a green and a pink tower side by side, two crane hooks swing slabs in, the builders race',
  portraitCoverIdea: 'both towers rise like a zip, Kit and Kat lean across and stick out their tongues',
};
