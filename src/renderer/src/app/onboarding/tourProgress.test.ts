import { expect, test } from 'vitest';
import { doneTourSteps, type TourFacts } from './tourProgress.ts';

const NEW: TourFacts = {
  isInstalled: false,
  isRunning: false,
  hasStreamed: false,
  lessonsDone: new Set(),
};
const VETERAN = { ...NEW, isInstalled: true, hasStreamed: true, lessonsDone: new Set(['show-gifts']) };

test.for([
  ['nothing yet', {}, NEW, []],
  ['a running game', {}, { ...NEW, isInstalled: true, isRunning: true }, ['download', 'play']],
  ['a lesson', {}, { ...NEW, lessonsDone: new Set(['capture-game', 'streak']) }, ['capture']],
  ['earlier streams', {}, VETERAN, ['download', 'play', 'gifts', 'show', 'capture', 'tiktok']],
  ['earlier streams, when asked for', { replay: true }, VETERAN, ['download']],
  ['what was shown', { replay: true, clicked: { gifts: true } }, NEW, ['gifts']],
] as const)('a tour counts %s', ([, tour, facts, done]) => {
  expect(doneTourSteps({ clicked: {}, ...tour }, facts)).toEqual(done);
});
