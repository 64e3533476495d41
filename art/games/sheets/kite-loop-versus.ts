/*
 * Facts for a race between two birds, each pushed by its own team. It reuses the event keys of the
 * single-player sheet in kite-loop.ts, but the texts aim them at a rival. The two objects are
 * independent, so an edit to one does not reach the other.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Harmful here means harmful to the opponent: knocks, train and wipe hit the OTHER bird, and
 * bubble alone moves the own one. Keep that wording, or the same events would read as
 * self-inflicted.
 */
export const sheet: GameFactSheet = {
  hero: 'Kite, the plum colored swallow, and his mint green rival Gale',
  gameplay: 'race through the same pipes, each pushed by a team',
  place: 'a sky torn in two, orange noon on one side and indigo night on the other',
  goal: 'more pipes than the other bird',
  controls: 'both birds fly alone, the teams push them; the streamer names the teams and starts the race',
  countedThing: 'pipes',
  settings: {
    'Team names': 'what stands over each bird',
    'Race length': '10 minutes',
    Gap: 'how narrow the pipes are',
  },
  helpfulActions: {
    bubble: 'a bubble carries the own bird ahead',
  },
  harmfulActions: {
    knock1: 'a rocket fist knocks the OTHER bird back',
    knock10: 'a desk fan blows the OTHER bird off course',
    knock50: 'a toy jet drags the OTHER bird away',
    train: 'a steam train takes the OTHER bird back on its nose',
  },
  resetActions: {
    wipe: "a black hole swallows the OTHER bird's lead",
  },
  skyColours: ['#ff8a1f', '#ffb640', '#4338c9'],
  groundColour: '#2a2470',
  mainColours: ['#9a3fd0', '#3fd6a0', '#ffffff', '#ffd23f', '#8affd6'],
  landscapeCoverIdea:
    'both birds beak to beak in the middle, wings spread, day behind one and night behind the other',
  portraitCoverIdea:
    'Kite dives from the top left, Gale climbs from the bottom right, a ring of pipes between them',
};
