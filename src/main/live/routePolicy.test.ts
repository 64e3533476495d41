import { expect, test } from 'vitest';
import type { ConnectErrorKind } from './connectErrors.ts';
import { createRoutePolicy } from './routePolicy.ts';

/** Each case: the results of attempts to connect. "ok" is a success, and "@" changes to another streamer. */
test.each<[string, (ConnectErrorKind | 'ok' | '@')[]]>([
  ['after one timeout, if no connection has worked yet', ['network']],
  ['after two timeouts in a row, if a connection has worked before', ['ok', 'network', 'network']],
  ['after two errors of any kind, if no connection has worked yet', ['unknown', 'unknown']],
  [
    'after four errors of any kind, if a connection has worked before',
    ['ok', 'network', 'unknown', 'network', 'unknown'],
  ],
  ['after one timeout with another streamer', ['ok', 'network', '@', 'blocked']],
  [
    'after two new timeouts, if the room was offline in between',
    ['ok', 'network', 'offline', 'network', 'network'],
  ],
])('the relay takes over %s', (_, steps) => {
  const policy = createRoutePolicy();
  let user = 'Mia';
  const routes = steps.flatMap((step) => {
    if (step === '@') user = 'leo';
    else if (step !== 'ok') return [policy.localFailed(user, { kind: step, hop: 'unknown' })];
    else policy.localSucceeded('mia');
    return [];
  });
  expect(routes.lastIndexOf('local')).toBe(routes.length - 2);
  expect(routes.at(-1)).toBe('server');
});

test('the relay never takes over if the streamer has no open room', () => {
  const policy = createRoutePolicy();
  for (let n = 0; n < 9; n++) {
    const kind = n % 2 === 0 ? 'offline' : 'invalid-user';
    expect(policy.localFailed('mia', { kind, hop: 'unknown' })).toBe('local');
  }
});
