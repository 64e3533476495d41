/*
 * Holds the phrases, action names and colours for a game of red light, green light played against
 * a clockwork owl. Gifts move the runners, so the helpful actions carry them toward the flag and
 * several harmful ones stop or throw them back.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The rescue here answers a harmful action, not a reset: blackout undoes searchlight within 8
 * seconds, and the sheet has no resetActions. It also gives no otherwise phrase, so nothing is
 * said about a blackout that comes without a searchlight. The key freeze is neutral because it
 * halts everybody alike.
 */
export const sheet: GameFactSheet = {
  hero: 'Jules, a runner in a green tracksuit, stock still on one leg',
  gameplay: 'runs while the watcher looks away and freezes when it turns',
  place: 'a sandy field before a clockwork owl as tall as a house',
  goal: "the flag between the owl's feet",
  controls: 'the runners obey the gifts; the streamer shouts stop and go and is usually wrong',
  countedThing: 'metres',
  settings: {
    Field: '100 metres',
    Owl: 'how suddenly it turns',
    'Rescue window': 'time for the blackout',
  },
  helpfulActions: {
    step: 'one careful green step',
    sprint: 'a dash with smoking soles',
    shield: 'a Freeze Shield hides a wobble',
    blackout: "a blackout shuts the owl's eyes",
    jetpack: 'a jetpack across half the field',
  },
  harmfulActions: {
    banana: 'a banana skin at the worst moment',
    pie: 'a pie in the face',
    rocket: 'a rocket blows the runner back',
    searchlight: 'the Searchlight finds whoever still moves',
  },
  neutralActions: {
    freeze: 'a new follower makes everybody freeze',
  },
  rescueActions: {
    blackout: { undoes: 'searchlight', seconds: 8 },
  },
  skyColours: ['#ff5a4a', '#ffb08a', '#fff0cf'],
  groundColour: '#e9c48a',
  mainColours: ['#2fb86a', '#8a5a3a', '#ff3b3b', '#ffd23f', '#3b3f55'],
  landscapeCoverIdea: "Jules balances on one leg with puffed cheeks, the owl's red eyes and two beams behind",
  portraitCoverIdea: 'the owl towers over the field, tiny frozen runners in odd poses, Jules in front',
};
