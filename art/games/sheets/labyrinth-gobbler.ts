/*
 * Data describing a maze game whose hero runs on his own, so the events are what sways him.
 * Helpers feed him or scare the ghosts, and the harmful ones are ghosts and a misleading flame. A
 * rescue entry pairs one helper with the storm that scatters the points.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The pellet rescue undoes storm within 12 seconds and has no otherwise text, so its other effect
 * is told only under helpfulActions, where the ghosts flee. Removing that line would leave the
 * ordinary pellet without a description. The strings pellet and storm each stand in two places and
 * must be renamed together.
 */
export const sheet: GameFactSheet = {
  hero: 'Humph, a cream colored hamster ball of fur with two buck teeth and a night cap',
  gameplay: 'runs through a hedge maze by itself and gobbles berries',
  place: 'a garden maze in a plum twilight, hedges with fairy lights',
  goal: 'the golden gate, with as many points as it can carry',
  controls:
    'Humph runs alone and turns where the viewers scare or feed him; the streamer calls out the ghosts',
  countedThing: 'points',
  settings: {
    Maze: 'small garden, park or palace',
    'Ghost sleep': 'how long a frightened ghost stays away',
    'Rescue window': 'time for the Power Pellet',
  },
  helpfulActions: {
    turbo: 'Humph runs with smoke under the feet',
    pellet: 'a Power Pellet makes the ghosts turn and flee',
    megamunch: 'a mouth as wide as the hedge, ghosts included',
    cherry: 'a new follower drops a cherry',
  },
  harmfulActions: {
    ghostling: 'a small ghost pins him in a corner',
    chaser: 'a pink ghost that is always a little faster',
    bigspook: 'a big orange ghost smiles, and points fall out',
    pack: 'three ghosts take all exits',
    mega: 'a red ghost as wide as the path',
    wisp: 'a teal flame leads him the wrong way',
  },
  resetActions: {
    storm: 'a storm scatters every point over the maze',
  },
  rescueActions: {
    pellet: { undoes: 'storm', seconds: 12 },
  },
  skyColours: ['#4a1f5c', '#a0447a', '#ffa07a'],
  groundColour: '#2f6b4a',
  mainColours: ['#fff0b8', '#a35cff', '#ff7ab8', '#ff8a3a', '#2f8a5a'],
  landscapeCoverIdea:
    'Humph tears round a hedge corner with full cheeks, two skittle shaped ghosts slide after him',
  portraitCoverIdea:
    'the maze from above with glowing berries, Humph in front, a wide ghost fills the path behind',
};
