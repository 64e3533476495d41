/*
 * Supplies the facts of a climbing game as one constant. Progress is measured in clouds, while the
 * win tally is a second count that winplus and winminus change directly. The giant costs the whole
 * climb, and catch is the one action tied to taking that back.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The rescue rule gives catch 10 seconds to undo giant, and otherwise covers the case with nothing
 * to undo, when the eagle waits for the next fall. Both names must match their keys in
 * helpfulActions and resetActions. Reaching the top takes 500 clouds and counts as one win. Storms
 * follow likes, not height: 250 likes contain two full hundreds, so two storms.
 */
export const sheet: GameFactSheet = {
  hero: 'Nim, a pixie with a purple pointed hat and small glass wings',
  gameplay: 'climbs from cloud to cloud along a beanstalk, one step at a time',
  place: 'a violet evening sky with mushrooms growing on clouds',
  goal: 'the topmost cloud; every arrival is a win',
  controls: 'Space jumps to the next cloud, the arrow keys choose between two',
  countedThing: 'clouds',
  settings: {
    Autoplay: 'Nim climbs by himself',
    Beanstalk: '500 clouds to a win',
    Storm: 'every 100 likes',
    'Rescue window': 'time for the eagle',
  },
  helpfulActions: {
    rainbow: "a rainbow opens under Nim's feet and lifts him",
    eagle: 'an eagle takes him by the collar and carries him up',
    fairy: 'a fairy godmother throws him high with her wand',
    winplus: 'an open spellbook writes down one win more',
    catch: 'the eagle catches Nim in the middle of his fall',
    cheer: 'a small cheer puffs him one cloud up',
  },
  harmfulActions: {
    kick: "a troll's big green foot kicks him off his cloud",
    dragon: 'a dragon sneezes fire and singes his seat',
    reaper: 'a hooded reaper hooks him by the hat and drags him down',
    lightning: 'a cloud loses patience and strikes',
    winminus: 'a toothy chest gobbles up a win',
    heckle: 'a small green toe nudges him one cloud down',
  },
  resetActions: {
    giant: "a giant's hand comes down through the clouds and brushes him to the bottom",
  },
  rescueActions: {
    catch: { undoes: 'giant', seconds: 10, otherwise: 'the eagle circles along and breaks the next fall' },
  },
  skyColours: ['#4a35c9', '#a267ea', '#ffb3dc'],
  groundColour: '#fff0fa',
  mainColours: ['#7a3ff2', '#ff4f8b', '#39b54a', '#ffc83d', '#ffd9c2'],
  landscapeCoverIdea:
    'Nim leaps between two mushroom tops, arms up, a green troll foot swings in from the left',
  portraitCoverIdea:
    'the beanstalk winds from the lower edge to the top, Nim hangs on with one hand and stretches for a gift',
};
