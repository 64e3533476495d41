import { expect, test } from 'vitest';
import { getDoneTourSteps, type StreamerProgress } from './tourProgress.ts';

const NEW_STREAMER: StreamerProgress = {
  isInstalled: false,
  isRunning: false,
  hasStreamed: false,
  lessonsDone: new Set(),
};
const EXPERIENCED_STREAMER = {
  ...NEW_STREAMER,
  isInstalled: true,
  hasStreamed: true,
  lessonsDone: new Set(['show-gifts']),
};

test.for([
  ['nothing yet', {}, NEW_STREAMER, []],
  ['a running game', {}, { ...NEW_STREAMER, isInstalled: true, isRunning: true }, ['download', 'play']],
  ['a lesson', {}, { ...NEW_STREAMER, lessonsDone: new Set(['capture-game', 'streak']) }, ['capture']],
  ['earlier streams', {}, EXPERIENCED_STREAMER, ['download', 'play', 'gifts', 'show', 'capture', 'tiktok']],
  ['earlier streams, when asked for', { replay: true }, EXPERIENCED_STREAMER, ['download']],
  ['what was shown', { replay: true, clicked: { gifts: true } }, NEW_STREAMER, ['gifts']],
] as const)('a tour counts %s', ([, tour, facts, done]) => {
  expect(getDoneTourSteps({ clicked: {}, ...tour }, facts)).toEqual(done);
});
