/*
 * Describes an ice-polishing game as plain data, with a reset that nothing can undo.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The bigfreeze text promises no rescue time, and the rest agrees with it: there is no
 * rescueActions entry and no 'Rescue window' setting. Adding a rescue would mean changing all
 * three. Two actions also move the win count, jetresurfacer up by one and snowcat down by one, and
 * only their texts say so. The ground colour is repeated as the first of the mainColours, so the
 * two should change together.
 */
export const sheet: GameFactSheet = {
  hero: 'Yuki, a girl with a headset on a small ice machine',
  gameplay: 'polishes frost off a rink until it mirrors the lamps',
  place: 'an ice hall with crimson seats and white lamps',
  goal: 'ice as clear as a window',
  controls: 'the arrow keys drive the ice machine, Space drops the hot blade for a wider lane',
  countedThing: 'frost',
  settings: {
    Autoplay: 'the machine finds the dullest corner by itself',
    Rink: 'village pond, school rink or arena',
    Thaw: 'how fast cleaned ice stays clean',
  },
  helpfulActions: {
    seal: 'a seal slides by on its belly and leaves a shining lane',
    polishcrew: 'a row of polishers swings through the hall',
    robots: 'the Robot Polishers swarm out',
    jetresurfacer: 'a jet machine does the hall in one lap, one win more',
    penguin: 'a penguin with a rag does a corner',
  },
  harmfulActions: {
    snowball: 'a snowball bursts and freezes on',
    snowcannon: 'a snow cannon frosts half the rink',
    fox: 'a fox skates through with wet paws',
    slushtruck: 'a truck tips a load of slush',
    blizzard: 'a blizzard blows in through the door',
    snowcat: 'a snowcat drives over the ice, one win less',
    welcome: 'a new follower throws a first snowball',
  },
  resetActions: {
    bigfreeze: 'the big freeze turns everything white again, WITHOUT rescue time',
  },
  skyColours: ['#8f1d3f', '#c8324f', '#ff7f77'],
  groundColour: '#d8f4ff',
  mainColours: ['#d8f4ff', '#ff9a2f', '#2f6dff', '#ffffff', '#3b4a6b'],
  landscapeCoverIdea:
    "Yuki's machine cuts a mirror lane through white frost, a seal slides along and salutes",
  portraitCoverIdea:
    'the rink from above, a curved shining track through the frost leads down to Yuki in front',
};
