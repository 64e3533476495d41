import { writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { convertToWebp } from '../../scripts/roomThumbnails.mjs';
import { openBrowser } from '../../tests/browser.ts';
import {
  connectToGamePage,
  signInAndOpenStore,
  installGame,
  launchGame,
  startLauncherWithServices,
} from '../../tests/startLauncherWithServices.ts';
import '../../tests/setup.ts';

const GAME = 'cube-meld';
const CROWN = 6842;
const PHONE = { width: 620, height: 1400, background: 'transparent' };
const POSTER = { width: 1800, height: 1200 };

const journey = await startLauncherWithServices({ isPackaged: true, env: { ZANDERLOOP_DRAW: '' } });
const { page, services } = journey;

await signInAndOpenStore(journey);
await installGame(journey, GAME);
await launchGame(journey, GAME);
const { game } = await connectToGamePage(journey, GAME);
await game.setViewportSize(PHONE);
await game.getByPlaceholder('your TikTok name').fill('mia.plays');
await game.getByRole('button', { name: 'Connect' }).click();
await game.getByRole('button', { name: 'Leave' }).waitFor();
const [alert] = await Promise.all([
  game.waitForEvent('framenavigated', (frame) => frame.url().includes('gift_alert')),
  page.evaluate(async (canvas) => {
    const ipc = window.desktop!.ipc;
    const library = await ipc.invoke('studio:get-asset-library');
    const { url } = library.find(({ kind }) => kind === 'gift_alert')!;
    await ipc.invoke('studio:ingame-start', {});
    const layout = [{ id: 'alert', url, x: 0, y: 620, width: canvas.width, height: 120 }];
    ipc.send('studio:update-overlay-layout', { mode: 'game', canvas, layout });
  }, PHONE),
]);
// Remove the game's message. It shows the action's name, while the alert shows the gift's: two names for one
// event would confuse strangers.
await game.locator('#news').evaluate((news) => news.remove());
const height = await game.locator('#height').textContent();
services.testControls.actInRoom({ do: 'gift', gift: CROWN, from: 'leonthefox' });
await alert.getByText('leonthefox').waitFor();
await game.waitForFunction((before) => document.getElementById('height')?.textContent !== before, height);
// Wait until the hero is in the air and the number has grown.
await game.waitForTimeout(150);
await game.screenshot({ path: '.cache/poster/game.png' });

await Promise.all([game.waitForEvent('close'), page.evaluate(() => window.api?.stopGame())]);
await page.setViewportSize({ width: 1100, height: 771 });
await page.getByRole('button', { name: 'Show Glint Trail' }).first().click();
// Put the pointer on the page, so that the page doesn't switch to the next game. Don't put it on a button:
// the message about the launcher's version would stay open.
await page.mouse.move(500, 300);
await page.getByText('Your launcher is up to date').waitFor({ state: 'hidden' });
await page.screenshot({ path: '.cache/poster/launcher.png' });
await journey.close();

const wall = await (await openBrowser()).newPage({ viewport: POSTER });
await wall.goto(pathToFileURL(resolve('art/poster/poster.html')).href);
const photo = await wall.screenshot({ omitBackground: true });
const picture = await wall.evaluate(convertToWebp, [
  photo.toString('base64'),
  POSTER.width,
  POSTER.height,
] as const);
const file = 'art/poster/poster.webp';
writeFileSync(file, Buffer.from(picture, 'base64'));
console.log(`poster  ${Math.round((picture.length * 3) / 4096)} KB  ${file}`);
