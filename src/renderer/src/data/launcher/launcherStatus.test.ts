// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { keepPollingLauncherStatus, readFeatureFlags, readLauncherStatus } from './launcherStatus.ts';

test.for([
  { response: { banner: null }, changes: { banner: null } },
  { response: { notices: {}, games: [], config: 'x' }, changes: {} },
  { response: 'down for repairs', changes: {} },
  {
    response: { games: { snip: { status: 'hidden', message: 'Soon' }, cube: { status: 'gone' }, kite: 7 } },
    changes: {
      games: new Map([
        ['snip', { status: 'hidden', message: 'Soon' }],
        ['cube', { status: 'active', message: null }],
        ['kite', { status: 'active', message: null }],
      ]),
    },
  },
])('only the valid fields of $response replace the previous ones', ({ response, changes }) => {
  expect(readLauncherStatus(response)).toEqual(changes);
});

test.for([
  { flags: { rooms: 'yes', coach: 1 }, expectedFlags: [] },
  { flags: { rooms: true }, expectedFlags: ['rooms'] },
  { flags: { aiHostUsers: ['mia'] }, expectedFlags: ['coach', 'aiHost'] },
  { flags: { aiHostUsers: ['leo'] }, expectedFlags: [] },
  { flags: [true], expectedFlags: [] },
])('the flags $flags switch on $expectedFlags for mia', ({ flags, expectedFlags }) => {
  const enabledFlags = Object.entries(readFeatureFlags({ flags }, 'mia')).filter(([, isOn]) => isOn);
  expect(enabledFlags.map(([name]) => name)).toEqual(expectedFlags);
});

test('a launcher that is older than required looks for an update, once for each required version', async () => {
  vi.useFakeTimers();
  const requiredVersions = ['1.9', '1.10', '1.10', 'soon', '1.10.1'];
  vi.stubGlobal('fetch', () =>
    Promise.resolve(Response.json({ config: { 'min-version': requiredVersions.shift() ?? '1.10.1' } })),
  );
  const checkForLauncherUpdate = vi.fn(() => Promise.resolve());
  Object.assign(window, { api: { getAppVersion: () => Promise.resolve('1.9.5'), checkForLauncherUpdate } });
  const stop = keepPollingLauncherStatus();
  const checks: number[] = [];
  for (let poll = 0; poll < 6; poll++) {
    await vi.advanceTimersByTimeAsync(poll === 0 ? 0 : 90_000);
    checks.push(checkForLauncherUpdate.mock.calls.length);
  }
  stop();
  expect(checks).toEqual([0, 1, 1, 1, 2, 2]);
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});
