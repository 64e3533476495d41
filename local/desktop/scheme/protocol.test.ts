import { request } from 'node:http';
import { expect, test } from 'vitest';
import { toAppUrl, toBrowserUrl } from './schemeUrls.ts';
import { protocol, startSchemeServer } from './protocol.ts';

const requestStatus = (port: number, host: string) =>
  new Promise<number | undefined>((resolve, reject) =>
    request({ port, host: '127.0.0.1', path: '/', headers: { host } }, (response) => {
      response.resume();
      resolve(response.statusCode);
    })
      .on('error', reject)
      .end(),
  );

test('an own scheme is served to the app’s browser and to no other program', async () => {
  protocol.registerSchemesAsPrivileged([{ scheme: 'zlgame' }]);
  protocol.handle('zlgame', () => new Response('the game'));
  const port = await startSchemeServer();
  expect(await requestStatus(port, 'game.zlgame.localhost')).toBe(200);
  // Other browsers send the port in the `Host` header.
  expect(await requestStatus(port, `game.zlgame.localhost:${port}`)).toBe(403);
  expect(await requestStatus(port, `127.0.0.1:${port}`)).toBe(403);
  expect(await requestStatus(port, 'game.other.localhost')).toBe(403);
});

test.each([
  ['zlgame://game/a/b.html?x=1#y', 'http://game.zlgame.localhost/a/b.html?x=1#y'],
  ['zlgame://game', 'http://game.zlgame.localhost'],
])('%s and the browser’s form of it lead to each other', (appUrl, browserUrl) => {
  expect(toBrowserUrl(appUrl)).toBe(browserUrl);
  expect(toAppUrl(browserUrl)).toBe(appUrl);
});

test.each([
  'http://zlgame.localhost.example.com/',
  'file:///zlgame://game/x',
  'https://game.zlgame.localhost/',
])('%s stays as it is', (url) => {
  expect(toBrowserUrl(url)).toBe(url);
  expect(toAppUrl(url)).toBe(url);
});
