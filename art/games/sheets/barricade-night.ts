/*
 * Describes a street defence game as plain data, in which one reset can be undone by one of the
 * helpful actions within a set time.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The rescue entry ties three places together by key: gunship must be a helpful action, and its
 * undoes value, giant, must be a reset action. Rename either and the link has to follow. The
 * number of seconds, 12, stands only there, while the 'Rescue window' setting just names the time
 * in words. This rescue has no otherwise text.
 */
export const sheet: GameFactSheet = {
  hero: 'Corporal Pan, a soldier with a cooking pot for a helmet',
  gameplay: 'holds a barricade of sofas and doors against the sleepwalking dead',
  place: 'a village street in a green moonlit night',
  goal: 'metre by metre back to the town gate',
  controls:
    'Pan shoots by himself, the viewers send friends and zombies; the streamer picks the next street with Enter',
  countedThing: 'metres',
  settings: {
    Street: 'Baker Street, Mill Lane or the churchyard',
    'Night shift': 'how fast the dead walk',
    'Rescue window': 'time for the Gunship',
  },
  helpfulActions: {
    airstrike: 'a jet clears the street in front of the barricade',
    gunship: 'the Gunship arrives while the giant still stretches',
    tankcolumn: 'tanks push the night back',
    soldier: 'the new follower floats in on a parachute',
  },
  harmfulActions: {
    shambler: 'one tall zombie in a purple collar leans on the door',
    sprinter: 'one that never heard of walking',
    brute: 'a fat one in a purple shirt pushes the sofa',
    horde: 'ten zombies come arm in arm',
    armored: 'one with a steel helmet, the pot rings',
    crawler: 'a flat one creeps in under the sofa',
  },
  resetActions: {
    giant: "a giant's hand lifts the barricade away",
  },
  rescueActions: {
    gunship: { undoes: 'giant', seconds: 12 },
  },
  skyColours: ['#06251f', '#0f5a45', '#5fae5a'],
  groundColour: '#3a4a3a',
  mainColours: ['#7fd14a', '#7a3fa8', '#ffb52e', '#8a5a34', '#c9d8c0'],
  landscapeCoverIdea:
    'Pan aims a plunger gun over the sofa, three round green zombies reach for him, the moon behind',
  portraitCoverIdea: 'the barricade piled high, Pan on top with a lamp, green hands all round the foot',
};
