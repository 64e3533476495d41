import { expect, test } from 'vitest';
import { developmentVariables, readServices } from './services.ts';

const environment = {
  ZANDERLOOP_SITE_URL: 'http://elsewhere.test/',
  ZANDERLOOP_LIVE_CLIENT: 'file:///tmp/any-code.js',
  ZANDERLOOP_DEVTOOLS: '9222',
};

test('a release keeps to the settings it was built with, whatever the environment says', () => {
  const release = { siteUrl: 'https://site.test', liveClient: '' };
  expect(readServices(environment, release)).toMatchObject({ siteUrl: 'https://site.test', liveClient: '' });
  expect(developmentVariables(environment, release)).toEqual({});
});

test('any other build takes them from the environment, packaged or not', () => {
  expect(readServices(environment, {})).toMatchObject({
    siteUrl: 'http://elsewhere.test',
    liveClient: 'file:///tmp/any-code.js',
  });
});
