import { existsSync, readFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { releaseBrowserContexts } from '../browser.ts';
import { type OpenedApp, openApp } from '../desktop/openApp.ts';
import { openWidgetBrowser } from '../overlays/openWidgetBrowser.ts';
import { measureBlueShare } from '../ui/measureBlueShare.ts';
import { openControlGallery } from '../ui/openControlGallery.ts';

let openedApp: OpenedApp | undefined;
afterAll(async () => {
  await openedApp?.close();
  await releaseBrowserContexts();
});

test('a 3D model appears on a launcher page, and a dialog can show another one above it', async () => {
  const page = await (await openControlGallery()).open({ width: 900, height: 600 });
  const countCanvases = () => page.locator('[data-model] canvas').count();
  const pageModel = page.locator('#models [data-model]');
  await expect.poll(() => measureBlueShare(page, pageModel)).toBeGreaterThan(0.02);

  for (let round = 0; round < 17; round++) {
    await page.getByRole('button', { name: 'Another over it' }).click();
    const dialogModel = page.getByRole('dialog').locator('[data-model]');
    await dialogModel.locator('canvas').waitFor();
    if (round === 0) await expect.poll(() => measureBlueShare(page, dialogModel)).toBeGreaterThan(0.02);
    expect(await countCanvases()).toBe(2);
    await page.keyboard.press('Escape');
    await dialogModel.waitFor({ state: 'detached' });
  }
  // The page's own model must still be visible after 17 dialogs. Each dialog that left its canvas behind
  // would endanger it: with about 16 3D canvases, browsers remove the oldest.
  expect(await measureBlueShare(page, pageModel)).toBeGreaterThan(0.02);
  expect(await countCanvases()).toBe(1);

  // Simulate a restart of the graphics driver while nothing moves.
  await pageModel.locator('canvas').evaluate(async (canvas: HTMLCanvasElement) => {
    const contextExtension = canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context');
    const contextLost = new Promise((finish) => canvas.addEventListener('webglcontextlost', finish));
    contextExtension?.loseContext();
    await contextLost;
    // Restore the context a moment later: this fails until all listeners have received "webglcontextlost".
    setTimeout(() => contextExtension?.restoreContext());
  });
  await expect.poll(() => measureBlueShare(page, pageModel)).toBeGreaterThan(0.02);
});

test('a widget page on the web shows a 3D model, even in the oldest supported browser', async () => {
  const widgetBrowser = await openWidgetBrowser('_model');
  const { page, advanceTime, errors } = await widgetBrowser.open('_model', {
    hasGameApi: false,
    needsPictureAndSound: true,
  });
  await expect
    .poll(async () => {
      await advanceTime(50);
      return measureBlueShare(page, page.locator('main'));
    })
    .toBeGreaterThan(0.02);
  expect(errors).toEqual([]);
});

test('widget pages in the app’s windows show 3D models, loaded from disk or from the games’ URL scheme', async () => {
  openedApp = await openApp({ projectFolder: 'tests/desktop/fixture', env: { ZANDERLOOP_DRAW: 'little' } });
  const page = await openedApp.app.firstWindow();
  const folder = resolve('out/renderer/overlays');
  await openedApp.app.evaluate(
    ({ BrowserWindow }, file) => BrowserWindow.getAllWindows()[0]!.loadFile(file),
    join(folder, '_model.html'),
  );
  await expect.poll(() => measureBlueShare(page, page.locator('main'))).toBeGreaterThan(0.02);

  const model = resolve('out/renderer/room3d/puddle.glb');
  const names = ['_model.html', '_bridge.js', '_i18n.js', '_wkfx.js', '_widgetkit.css'];
  const files = [...names.map((name) => join(folder, name)), model].filter(existsSync);
  await openedApp.app.evaluate(
    async ({ BrowserWindow, protocol }, bodies) => {
      protocol.unhandle('zlgame');
      protocol.handle('zlgame', ({ url }) => {
        const name = new URL(url).pathname.split('/').at(-1) ?? '';
        const body = bodies[name];
        const type = name.endsWith('.html') ? 'text/html' : 'text/javascript';
        return new Response(body && Buffer.from(body, 'base64'), {
          status: body ? 200 : 404,
          headers: { 'content-type': type },
        });
      });
      await BrowserWindow.getAllWindows()[0]!.loadURL('zlgame://game/overlays/_model.html');
    },
    Object.fromEntries(files.map((file) => [basename(file), readFileSync(file, 'base64')])),
  );
  await expect.poll(() => measureBlueShare(page, page.locator('main'))).toBeGreaterThan(0.02);
});
