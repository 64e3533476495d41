import { expect, test } from 'vitest';
import { getEnvironmentUnlessRelease, readServices } from './services.ts';

const environment = {
  ZANDERLOOP_SITE_URL: 'http://elsewhere.test/',
  ZANDERLOOP_LIVE_CLIENT: 'file:///tmp/any-code.js',
  ZANDERLOOP_DEVTOOLS: '9222',
};

test('a release uses its built-in settings and ignores the environment', () => {
  const release = { siteUrl: 'https://site.test', liveClientUrl: '' };
  expect(readServices(environment, release)).toMatchObject({
    siteUrl: 'https://site.test',
    liveClientUrl: '',
  });
  expect(getEnvironmentUnlessRelease(environment, release)).toEqual({});
});

test('any other build reads the settings from the environment', () => {
  expect(readServices(environment, {})).toMatchObject({
    siteUrl: 'http://elsewhere.test',
    liveClientUrl: 'file:///tmp/any-code.js',
  });
});
