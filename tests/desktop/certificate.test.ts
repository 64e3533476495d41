import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { startLocalServices as StartLocalServices, LocalServices } from '../../local/services/index.ts';
import { openApp } from './openApp.ts';

const dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-world-'));
let services: LocalServices;
beforeAll(async () => {
  const modulePath = pathToFileURL(resolve('out/local/services/index.js')).href;
  const { startLocalServices } = (await import(modulePath)) as {
    startLocalServices: typeof StartLocalServices;
  };
  services = await startLocalServices({ dataDir });
});
afterAll(async () => {
  await services.close();
  rmSync(dataDir, { recursive: true });
});

test.each([
  [
    'an app that is started with the local services’ certificate can reach them over HTTPS, in its main process and its pages',
    true,
  ],
  ['an app that is started without the certificate can’t reach them over HTTPS', false],
])('%s', async (_, isTrusted) => {
  const { NODE_EXTRA_CA_CERTS: certificate = '', ZANDERLOOP_ROOM_URL: roomUrl = '' } =
    services.launcherEnvironment;
  const { app, close } = await openApp({
    projectFolder: 'tests/desktop/fixture',
    env: isTrusted ? { NODE_EXTRA_CA_CERTS: certificate } : {},
  });
  const pictureUrl = `${roomUrl.replace('http:', 'https:')}/pictures/gift/bear.svg`;
  const page = await app.firstWindow();
  await page.waitForSelector('h1');
  const results = [
    await app.evaluate(
      (_electron, url) =>
        fetch(url).then(
          ({ ok }) => ok,
          () => false,
        ),
      pictureUrl,
    ),
    await page.evaluate(
      (url) =>
        new Promise((finish) => {
          const image = new Image();
          image.addEventListener('load', () => finish(true));
          image.addEventListener('error', () => finish(false));
          image.src = url;
        }),
      pictureUrl,
    ),
  ];
  await close();
  expect(results).toEqual([isTrusted, isTrusted]);
});
