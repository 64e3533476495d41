import { expect, test } from 'vitest';
import { createUpdateRequirementCheck, isHigherVersion } from './updateRequirementCheck.ts';

test.each([
  ['1.2.10', '1.2.9', true],
  ['1.2', '1.2.0', false],
  ['2.beta', '1.9', true],
  ['1.9', '1.10', false],
])('version %s is higher than %s: %s', (offeredVersion, running, higher) => {
  expect(isHigherVersion(offeredVersion, running)).toBe(higher);
});

test('the latest version is cached for five minutes, and an unknown or impossible update doesn’t block games', async () => {
  let time = 0;
  let fetchCount = 0;
  let fetchVersion: () => Promise<string | null> = async () => '2.0.0';
  let canInstallLatest = true;
  const updates = {
    fetchLatestVersion: () => (fetchCount++, fetchVersion()),
    canInstallLatest: () => canInstallLatest,
  };
  const checkUpdateRequirement = createUpdateRequirementCheck('1.0.0', updates, {
    now: () => time,
    after(_ms, run) {
      const timer = setImmediate(run);
      return () => clearImmediate(timer);
    },
  });
  expect(await checkUpdateRequirement()).toEqual({ isRequired: true, latestVersion: '2.0.0' });
  time = 299_999;
  canInstallLatest = false;
  expect(await checkUpdateRequirement()).toEqual({ isRequired: false, latestVersion: '2.0.0' });
  canInstallLatest = true;
  expect(await checkUpdateRequirement()).toEqual({ isRequired: true, latestVersion: '2.0.0' });
  expect(fetchCount).toBe(1);
  time = 300_000;
  fetchVersion = () => new Promise(() => {});
  expect(await checkUpdateRequirement()).toEqual({ isRequired: false, latestVersion: null });
  time = 600_000;
  fetchVersion = () => Promise.reject(new Error('offline'));
  expect(await checkUpdateRequirement()).toEqual({ isRequired: false, latestVersion: null });
  await checkUpdateRequirement();
  expect(fetchCount).toBe(4);
});
