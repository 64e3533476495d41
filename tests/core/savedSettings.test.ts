import { spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, watch, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { GAMES } from '../../src/shared/games/games.ts';
import { type OpenedApp, openApp, killApp } from '../desktop/openApp.ts';

let folder = '';
let openedApps: OpenedApp[] = [];
beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), 'zl-kept-'))));
afterEach(async () => {
  await Promise.all(openedApps.map(({ close }) => close().catch(() => {})));
  openedApps = [];
  await rm(folder, { recursive: true, force: true, maxRetries: 10 });
});

async function openLauncher(userData = folder): Promise<{ page: Page; launcher: OpenedApp }> {
  const launcher = await openApp({ args: [`--user-data-dir=${userData}`] });
  openedApps.push(launcher);
  const page = await launcher.app.firstWindow();
  await page.waitForFunction(() => window.api);
  return { page, launcher };
}

const gameIds = GAMES.map(({ id }) => id).slice(0, 30);

/** Binds this gift to 40 actions of each game, as fast as possible. */
const bindAllActions = (page: Page, gift: number, games = gameIds) =>
  page.evaluate(
    ([names, id]) => {
      const bindings = Object.fromEntries(Array.from({ length: 40 }, (_, index) => [`action-${index}`, id]));
      return Promise.all(names.map(async (gameId) => window.api?.setGiftBindings(gameId, bindings)));
    },
    [games, gift] as const,
  );

/** Reads the bound gift of each game from the file. Throws if the file is incomplete. */
const readSavedGifts = (userData = folder) => {
  const file = JSON.parse(readFileSync(join(userData, 'gift-bindings.json'), 'utf8')) as Record<
    string,
    Record<string, number>
  >;
  return Object.fromEntries(
    Object.entries(file).map(([gameId, bindings]) => [gameId, bindings['action-39']]),
  );
};
const createExpectedGifts = (gift: number, games = gameIds) =>
  Object.fromEntries(games.map((id) => [id, gift]));

test('a launcher that is killed while saving loses at most its last change', async () => {
  const firstStart = await openLauncher();
  await bindAllActions(firstStart.page, 1);
  await expect.poll(() => readSavedGifts()).toEqual(createExpectedGifts(1));
  const savingStarted = new Promise<void>((resolve) => {
    const watcher = watch(folder, (_event, name) => {
      if (!name?.startsWith('gift-bindings.json.')) return;
      watcher.close();
      resolve();
    });
  });
  void bindAllActions(firstStart.page, 2).catch(() => {});
  await savingStarted;
  await killApp(firstStart.launcher);
  const gifts = new Set(Object.values(readSavedGifts()));
  expect([...gifts].every((gift) => gift === 1 || gift === 2)).toBe(true);

  const { page, launcher } = await openLauncher();
  expect(
    Object.keys((await page.evaluate((id) => window.api?.getGiftBindings(id), gameIds[0]!)) ?? {}),
  ).toHaveLength(40);
  expect(readdirSync(folder).filter((name) => name.endsWith('.tmp'))).toEqual([]);

  // Simulate that Windows ends the session: each window receives an event, and then the process is killed.
  await bindAllActions(page, 3);
  const isStored = await launcher.app.evaluate(({ BrowserWindow, session }) => {
    let isStored = false;
    session.defaultSession.flushStorageData = () => void (isStored = true);
    for (const window of BrowserWindow.getAllWindows()) window.emit('session-end');
    return isStored;
  });
  expect(isStored).toBe(true);
  await killApp(launcher);
  // The next launcher must find all changes, even if the first killed launcher has left the file locked. They
  // are then in a second file.
  const lastLauncher = await openLauncher();
  const boundGifts = await lastLauncher.page.evaluate(
    (games) =>
      Promise.all(games.map(async (id) => [id, (await window.api?.getGiftBindings(id))?.['action-39']])),
    gameIds,
  );
  expect(Object.fromEntries(boundGifts)).toEqual(createExpectedGifts(3));
});

test('two launchers with the same folder keep each other’s settings, including changes right before they close', async () => {
  const [firstLauncher, secondLauncher] = await Promise.all([openLauncher(), openLauncher()]);
  const [firstGames, secondGames] = [gameIds.slice(0, 15), gameIds.slice(15)];
  for (let gift = 1; gift <= 20; gift++) {
    await Promise.all([
      bindAllActions(firstLauncher.page, gift, firstGames),
      bindAllActions(secondLauncher.page, gift + 100, secondGames),
    ]);
  }
  await firstLauncher.launcher.app.close();
  await secondLauncher.launcher.app.close();
  expect(readSavedGifts()).toEqual({
    ...createExpectedGifts(20, firstGames),
    ...createExpectedGifts(120, secondGames),
  });
});

const mountSmallDisk = () => {
  const disk = join(folder, 'disk');
  mkdirSync(disk);
  return spawnSync('mount', ['-t', 'tmpfs', '-o', 'size=64m', 'tmpfs', disk]).status === 0 ? disk : null;
};

test('on a full disk, no settings are lost and the streamer stays signed in, and saving continues when there is space', async ({
  skip,
}) => {
  const disk = mountSmallDisk();
  if (!disk) return skip('Only root can mount a small disk.');
  try {
    const { page, launcher } = await openLauncher(disk);
    await bindAllActions(page, 1);
    await expect.poll(() => readSavedGifts(disk)).toEqual(createExpectedGifts(1));
    await page.evaluate(() => localStorage.setItem('sign-in', 'kept'));
    const filler = join(disk, 'filler');
    const fillDisk = () => {
      for (;;) writeFileSync(filler, Buffer.alloc(4096), { flag: 'a' });
    };
    expect(fillDisk).toThrow('ENOSPC');
    await bindAllActions(page, 2);
    const applyFromAccount = () =>
      page.evaluate(() => window.api?.cloudApply('gift-bindings', { 'cube-meld': { jump: 7 } }));
    expect(await applyFromAccount()).toBe(false);
    expect(readSavedGifts(disk)).toEqual(createExpectedGifts(1));
    await bindAllActions(page, 3);
    rmSync(filler);
    await expect.poll(() => readSavedGifts(disk)).toMatchObject(createExpectedGifts(3));
    await launcher.app.close();

    // Start the launcher on a full disk. It must use the disk space that it has reserved for this: otherwise,
    // the browser's storage and the latest settings would be lost.
    for (const gift of [4, 5]) {
      expect(fillDisk).toThrow('ENOSPC');
      const newLauncher = await openLauncher(disk);
      expect(await newLauncher.page.evaluate(() => localStorage.getItem('sign-in'))).toBe('kept');
      expect(fillDisk).toThrow('ENOSPC');
      await bindAllActions(newLauncher.page, gift);
      await newLauncher.launcher.app.close();
      expect(readSavedGifts(disk)).toEqual(createExpectedGifts(gift));
    }
  } finally {
    spawnSync('umount', ['-l', disk]);
  }
});
