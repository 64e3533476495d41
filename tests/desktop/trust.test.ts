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
  ['started for this world, an app trusts it over HTTPS, in its main process and in its pages', true],
  ['any other app does not', false],
])('%s', async (_, isMeant) => {
  const { NODE_EXTRA_CA_CERTS: certificate = '', ZANDERLOOP_ROOM_URL: room = '' } = services.environment;
  const { app, close } = await openApp({
    project: 'tests/desktop/fixture',
    env: isMeant ? { NODE_EXTRA_CA_CERTS: certificate } : {},
  });
  const picture = `${room.replace('http:', 'https:')}/pictures/gift/bear.svg`;
  const page = await app.firstWindow();
  await page.waitForSelector('h1');
  const answers = [
    await app.evaluate(
      (_electron, url) =>
        fetch(url).then(
          ({ ok }) => ok,
          () => false,
        ),
      picture,
    ),
    await page.evaluate(
      (url) =>
        new Promise((answer) => {
          const image = new Image();
          image.addEventListener('load', () => answer(true));
          image.addEventListener('error', () => answer(false));
          image.src = url;
        }),
      picture,
    ),
  ];
  await close();
  expect(answers).toEqual([isMeant, isMeant]);
});
