import { expect, test } from 'vitest';
import type { ConnectErrorKind } from './connectErrors.ts';
import { createRoutePolicy } from './routePolicy.ts';

/** "ok" is a connect that worked, "@" another streamer. */
test.each<[string, (ConnectErrorKind | 'ok' | '@')[]]>([
  ['after one time-out, while none has worked', ['network']],
  ['after two time-outs in a row, once one has worked', ['ok', 'network', 'network']],
  ['after two failures of any kind, while none has worked', ['unknown', 'unknown']],
  [
    'after four failures of any kind, once one has worked',
    ['ok', 'network', 'unknown', 'network', 'unknown'],
  ],
  ['after one time-out of another streamer', ['ok', 'network', '@', 'blocked']],
  ['after two new ones, once the room was offline', ['ok', 'network', 'offline', 'network', 'network']],
])('the relay takes over %s', (_, happens) => {
  const policy = createRoutePolicy();
  let user = 'Mia';
  const answers = happens.flatMap((step) => {
    if (step === '@') user = 'leo';
    else if (step !== 'ok') return [policy.localFailed(user, { kind: step, hop: 'unknown' })];
    else policy.localSucceeded('mia');
    return [];
  });
  expect(answers.lastIndexOf('local')).toBe(answers.length - 2);
  expect(answers.at(-1)).toBe('server');
});

test('no relay helps where there is no room', () => {
  const policy = createRoutePolicy();
  for (let n = 0; n < 9; n++) {
    const kind = n % 2 === 0 ? 'offline' : 'invalid-user';
    expect(policy.localFailed('mia', { kind, hop: 'unknown' })).toBe('local');
  }
});
