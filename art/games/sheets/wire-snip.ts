/*
 * Gives the facts of a bomb game in which the count is time and not things: the seconds left on a
 * fuse of 120. Helpful actions slow the fuse or give seconds back, and harmful ones hurry it or
 * hinder the cutters.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Outside LAST CHANCE a save adds twenty seconds, so after a detonator, which leaves three, it
 * would make 23. During LAST CHANCE it has 10 seconds to bring the fuse back. The key scissors is
 * neutral because it may cut a right or a wrong wire, and a cut has no undo.
 */
export const sheet: GameFactSheet = {
  hero: 'Sergeant Moss, a bomb technician in a puffy amber suit as round as a snowman',
  gameplay: 'picks the right wire and cuts it before the fuse burns down',
  place: 'a dim cellar with teal walls and one orange lamp',
  goal: 'the last wire cut and the plush rabbit on the chair set free',
  controls: 'the mouse holds the cutters, a click cuts, and there is no undo',
  countedThing: 'seconds of fuse',
  settings: {
    Autoplay: 'Moss cuts by himself',
    Fuse: '120 seconds',
    Wires: '3 to 9 colors',
    'Last chance': 'time to save the hostage',
  },
  helpfulActions: {
    ice: 'an ice block clamps the fuse and slows it',
    bucket: 'a bucket of water drowns the sparks',
    save: 'the rabbit is pulled off the chair and the fuse comes back to life during LAST CHANCE',
    cheer: 'a drop of cold water gives back a second',
  },
  harmfulActions: {
    slime: 'green slime sticks the cutters together',
    slap: "an open hand slaps the technician's visor",
    torch: 'a blowtorch hurries the flame along',
    detonator: 'someone leans on the plunger and three seconds are left',
    chain: 'one bang sets off the next along the whole fuse',
    heckle: 'a blob of slime from a new follower',
  },
  neutralActions: {
    scissors: 'a pair of scissors cuts a wire on its own, right or wrong',
  },
  rescueActions: {
    save: { undoes: 'fuse', seconds: 10, otherwise: 'it adds twenty seconds to the fuse' },
  },
  skyColours: ['#052f3b', '#0b5a61', '#15827c'],
  groundColour: '#e2702b',
  mainColours: ['#ffb52e', '#3a3f5a', '#ff3d4f', '#2f8bff', '#f4f0e6'],
  landscapeCoverIdea:
    'Moss kneels with huge red cutters at a round bomb, three colored wires between the blades, the rabbit trembles behind',
  portraitCoverIdea:
    'the bomb hangs from the ceiling, Moss stretches up on tiptoe to the last wire, sparks run down the fuse',
};
