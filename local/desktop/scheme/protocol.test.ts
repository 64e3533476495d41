import { request } from 'node:http';
import { expect, test } from 'vitest';
import { toAppSchemeUrl, toLocalhostUrl } from './schemeUrls.ts';
import { protocol, startAppSchemeServer } from './protocol.ts';

const requestStatus = (port: number, host: string) =>
  new Promise<number | undefined>((resolve, reject) =>
    request({ port, host: '127.0.0.1', path: '/', headers: { host } }, (response) => {
      response.resume();
      resolve(response.statusCode);
    })
      .on('error', reject)
      .end(),
  );

test('only the app’s browser can load the app’s own schemes', async () => {
  protocol.registerSchemesAsPrivileged([{ scheme: 'zlgame' }]);
  protocol.handle('zlgame', () => new Response('the game'));
  const port = await startAppSchemeServer();
  expect(await requestStatus(port, 'game.zlgame.localhost')).toBe(200);
  // Other browsers send the port in the `Host` header.
  expect(await requestStatus(port, `game.zlgame.localhost:${port}`)).toBe(403);
  expect(await requestStatus(port, `127.0.0.1:${port}`)).toBe(403);
  expect(await requestStatus(port, 'game.other.localhost')).toBe(403);
});

test.each([
  ['zlgame://game/a/b.html?x=1#y', 'http://game.zlgame.localhost/a/b.html?x=1#y'],
  ['zlgame://game', 'http://game.zlgame.localhost'],
])('%s is converted to the browser’s form and back', (appUrl, browserUrl) => {
  expect(toLocalhostUrl(appUrl)).toBe(browserUrl);
  expect(toAppSchemeUrl(browserUrl)).toBe(appUrl);
});

test.each([
  'http://zlgame.localhost.example.com/',
  'file:///zlgame://game/x',
  'https://game.zlgame.localhost/',
])('%s isn’t converted, because it has none of the app’s schemes', (url) => {
  expect(toLocalhostUrl(url)).toBe(url);
  expect(toAppSchemeUrl(url)).toBe(url);
});
