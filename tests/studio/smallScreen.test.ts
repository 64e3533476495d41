import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { IN_ELECTRON } from '../desktop/openApp.ts';
import { signInAndOpenStore, startJourney, type Journey } from '../startJourney.ts';
import { frameOf } from './frameOf.ts';

let journey: Journey | undefined;
afterEach(async () => {
  await journey?.close();
  journey = undefined;
});

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click();

/** Brings one of the two windows forward: the store's, or Studio's. */
const bringForward = ({ launcher }: Journey, isStudio: boolean) =>
  launcher.app.evaluate(({ BrowserWindow }, wanted) => {
    const window = BrowserWindow.getAllWindows().find(
      ({ webContents }) => webContents.getURL().includes('#/studio?') === wanted,
    );
    if (window?.isMinimized()) window.restore();
    window?.focus();
  }, isStudio);

test('on a small screen every button can be pressed, a long word stays whole, and Studio rests behind the game until it is needed', async ({
  skip,
}) => {
  skip(IN_ELECTRON, 'Only the host has a screen of any size.');
  // 1366 × 768 at 125 %
  const env = { ZANDERLOOP_SCREEN: '1093x614', ZANDERLOOP_DRAW: 'little' };
  journey = await startJourney({ isPackaged: true, env });
  const { page, launcher } = journey;
  await signInAndOpenStore(journey);
  const opened = launcher.app.waitForEvent('window');
  await press(page, 'Studio Mode');
  const studio = await opened;
  await press(studio, 'Start overlay');
  const speak = (locale: string) => page.evaluate((code) => localStorage.setItem('zl-locale', code), locale);
  await speak('de');
  // Beside the longest words for how it runs.
  await studio.getByText('Läuft unsichtbar').waitFor();
  const lines = await studio
    .getByText('Aufnahmefenster', { exact: true })
    .first()
    .evaluate((label) => {
      const range = document.createRange();
      range.selectNodeContents(label);
      return range.getClientRects().length;
    });
  expect(lines).toBe(1);
  await speak('en');
  await press(studio, 'Stop overlay');
  const sizes = await launcher.app.evaluate(({ BrowserWindow }) =>
    BrowserWindow.getAllWindows()
      .filter(({ webContents }) => !webContents.getURL().includes('#/studio-overlay'))
      .map((window) => [...window.getSize(), ...window.getMinimumSize()]),
  );
  expect(sizes).toEqual(Array(2).fill([1093, 574, 1093, 574]));

  const hearts = await studio.evaluate(async () => {
    const library = await window.desktop?.ipc.invoke('studio:get-asset-library');
    return library?.find(({ kind }) => kind === 'like_hearts')?.name ?? '';
  });
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library.getByRole('button', { name: hearts }).first().click();
  const widget = await frameOf(studio, 'like_hearts');
  const isDrawing = () =>
    widget.evaluate(async () => {
      const canvas = document.querySelector('canvas')!;
      const before = canvas.toDataURL();
      await new Promise((next) => setTimeout(next, 500));
      return canvas.toDataURL() !== before;
    });
  await expect.poll(isDrawing).toBe(true);
  await bringForward(journey, false);
  await expect.poll(isDrawing).toBe(false);
  await bringForward(journey, true);
  await expect.poll(isDrawing).toBe(true);

  await launcher.app.evaluate(({ BrowserWindow }) => BrowserWindow.getFocusedWindow()?.minimize());
  await expect.poll(isDrawing).toBe(false);
  await bringForward(journey, true);
  await expect.poll(isDrawing).toBe(true);
  await press(studio, 'Live Connection and capture');
  await studio.getByRole('tab', { name: 'Paste a link' }).click();
  await press(studio, 'Start link');
  await studio.getByRole('button', { name: 'Stop link' }).first().waitFor();
});
