/*
 * Walks through Studio on a simulated small screen in one long test. It starts the launcher, opens
 * Studio from it, and checks in turn a label's line count, the window sizes, and whether a
 * widget's canvas changes as windows gain and lose focus. The steps build on one another: the
 * language, the open windows and the focus carry over from one to the next.
 */
import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { RUNS_IN_REAL_ELECTRON } from '../desktop/openApp.ts';
import {
  signInAndOpenStore,
  startLauncherWithServices,
  type LauncherWithServices,
} from '../startLauncherWithServices.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';

/**
 * Kept outside the test so that afterEach can close the launcher even if the test fails halfway.
 * It stays undefined when the test is skipped.
 */
let launcherWithServices: LauncherWithServices | undefined;
afterEach(async () => {
  await launcherWithServices?.close();
  launcherWithServices = undefined;
});

/**
 * Playwright clicks only once the button is visible and not covered by something else, so each
 * call also proves that it can be reached at this size.
 */
const clickButton = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click();

/** Focuses Studio's window or the launcher's main window. */
const focusWindow = ({ launcher }: LauncherWithServices, isStudio: boolean) =>
  launcher.app.evaluate(({ BrowserWindow }, isStudioWanted) => {
    // The question mark matters: a URL with '#/studio-overlay' must not pass for Studio.
    const window = BrowserWindow.getAllWindows().find(
      ({ webContents }) => webContents.getURL().includes('#/studio?') === isStudioWanted,
    );
    if (window?.isMinimized()) window.restore();
    window?.focus();
  }, isStudio);

test('on a small screen, every button can be clicked, long words aren’t broken, and Studio stops drawing while it is in the background', async ({
  skip,
}) => {
  skip(RUNS_IN_REAL_ELECTRON, 'Electron itself can’t simulate a screen of this size.');
  // A screen of 1366 × 768 px on which Windows enlarges everything to 125 %.
  const env = { ZANDERLOOP_SCREEN: '1093x614', ZANDERLOOP_DRAW: 'little' };
  // 1366 / 1.25 is 1092.8 and 768 / 1.25 is 614.4, hence 1093x614.
  launcherWithServices = await startLauncherWithServices({ isPackaged: true, env });
  const { page, launcher } = launcherWithServices;
  await signInAndOpenStore(launcherWithServices);
  // Start listening before the click, or the window could open unnoticed.
  const windowOpened = launcher.app.waitForEvent('window');
  await clickButton(page, 'Studio Mode');
  const studio = await windowOpened;
  await clickButton(studio, 'Start overlay');
  const setLanguage = (locale: string) =>
    page.evaluate((code) => localStorage.setItem('zl-locale', code), locale);
  await setLanguage('de');
  // This is the longest status text, so the label beside it has the least room.
  await studio.getByText('Läuft unsichtbar').waitFor();
  const lineCount = await studio
    .getByText('Aufnahmefenster', { exact: true })
    .first()
    .evaluate((label) => {
      // A range over the text has one rectangle per line, so a label broken once would give 2.
      const range = document.createRange();
      range.selectNodeContents(label);
      return range.getClientRects().length;
    });
  expect(lineCount).toBe(1);
  await setLanguage('en');
  await clickButton(studio, 'Stop overlay');
  const sizes = await launcher.app.evaluate(({ BrowserWindow }) =>
    BrowserWindow.getAllWindows()
      .filter(({ webContents }) => !webContents.getURL().includes('#/studio-overlay'))
      .map((window) => [...window.getSize(), ...window.getMinimumSize()]),
  );
  // Each entry is width, height, minimum width and minimum height: both windows are exactly at
  // their minimum size.
  expect(sizes).toEqual(Array(2).fill([1093, 574, 1093, 574]));

  const widgetName = await studio.evaluate(async () => {
    const widgetLibrary = await window.desktop?.ipc.invoke('studio:get-asset-library');
    return widgetLibrary?.find(({ kind }) => kind === 'like_hearts')?.name ?? '';
  });
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library.getByRole('button', { name: widgetName }).first().click();
  const widget = await findWidgetFrame(studio, 'like_hearts');
  // Compares two snapshots taken half a second apart. It is polled, since a change of focus may
  // take effect a little later.
  const isDrawing = () =>
    widget.evaluate(async () => {
      const canvas = document.querySelector('canvas')!;
      const previousPixels = canvas.toDataURL();
      await new Promise((resolve) => setTimeout(resolve, 500));
      return canvas.toDataURL() !== previousPixels;
    });
  await expect.poll(isDrawing).toBe(true);
  await focusWindow(launcherWithServices, false);
  await expect.poll(isDrawing).toBe(false);
  await focusWindow(launcherWithServices, true);
  await expect.poll(isDrawing).toBe(true);

  // Studio has just been focused, so it is the window that gets minimized.
  await launcher.app.evaluate(({ BrowserWindow }) => BrowserWindow.getFocusedWindow()?.minimize());
  await expect.poll(isDrawing).toBe(false);
  await focusWindow(launcherWithServices, true);
  await expect.poll(isDrawing).toBe(true);
  await clickButton(studio, 'Live Connection and capture');
  await studio.getByRole('tab', { name: 'Paste a link' }).click();
  await clickButton(studio, 'Start link');
  await studio.getByRole('button', { name: 'Stop link' }).first().waitFor();
});
