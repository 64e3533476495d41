import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import { childGamePage, install, launch, openRoad, type Road } from './openRoad.ts';

let road: Road | undefined;
afterEach(async () => {
  await road?.close();
  road = undefined;
});

/** The streamer types the name into the game; a viewer sends a rose. */
async function giftReachesTheGame({ world }: Road, game: Page) {
  await game.getByPlaceholder('your TikTok name').fill('@practice');
  await game.getByRole('button', { name: 'Connect' }).click();
  await game.getByRole('button', { name: 'Leave' }).waitFor();
  world.control.actInRoom({ do: 'gift', gift: 5655, from: 'mia', count: 3 });
  await game.waitForFunction(() => window.played.reduce((sum, { times }) => sum + times, 0) === 3);
  return game.evaluate(() => window.played[0]?.actionId);
}

test('in development: sign up, install, launch, connect, and a gift makes the game act', async () => {
  road = await openRoad({ packaged: false });
  expect(await install(road, 'cube-meld')).toMatchObject({ success: true });
  expect(await road.page.evaluate(() => window.api?.getInstalledGames())).toEqual(['cube-meld']);
  const opened = road.launcher.app.waitForEvent('window');
  await launch(road, 'cube-meld');
  expect(await giftReachesTheGame(road, await opened)).toBe('rose');
});

test('as installed: the same road, with the game in a process of its own', async () => {
  road = await openRoad({ packaged: true });
  expect(await install(road, 'pixie-climb')).toMatchObject({ success: true });
  await launch(road, 'pixie-climb');
  const { browser, game } = await childGamePage(road, 'pixie-climb');
  expect(await giftReachesTheGame(road, game)).toBe('rainbow');
  await browser.close();
});
