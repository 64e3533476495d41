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
  ['a new streamer', {}, NEW_STREAMER, []],
  ['a running game', {}, { ...NEW_STREAMER, isInstalled: true, isRunning: true }, ['download', 'play']],
  [
    'a finished lesson',
    {},
    { ...NEW_STREAMER, lessonsDone: new Set(['capture-game', 'streak']) },
    ['capture'],
  ],
  ['earlier streams', {}, EXPERIENCED_STREAMER, ['download', 'play', 'gifts', 'show', 'capture', 'tiktok']],
  ['earlier streams, after a restart of the tour', { replay: true }, EXPERIENCED_STREAMER, ['download']],
  ['a step that was opened', { replay: true, clicked: { gifts: true } }, NEW_STREAMER, ['gifts']],
] as const)('the done steps of a tour with %s', ([, tour, facts, done]) => {
  expect(getDoneTourSteps({ clicked: {}, ...tour }, facts)).toEqual(done);
});
