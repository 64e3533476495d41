import { afterEach, expect, test } from 'vitest';
import type { SoundRule } from '../../src/shared/records/sounds.ts';
import {
  installGame,
  launchGame,
  signInAsStreamer,
  startLauncherWithServices,
  type LauncherWithServices,
} from '../startLauncherWithServices.ts';

let launcherWithServices: LauncherWithServices | undefined;
afterEach(async () => {
  await launcherWithServices?.close();
  launcherWithServices = undefined;
});

const createRule = (sound: string): SoundRule => ({
  id: sound,
  gameId: '*',
  soundId: `pack:${sound}`,
  volume: 50,
  cooldownMs: 0,
  trigger: { type: 'gift', giftId: 5655 },
});

test('the list of sounds stays while the pointer is in it: a click removes the right one, and a game that starts doesn’t move it', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false });
  const { launcher, page } = launcherWithServices;
  await signInAsStreamer(launcherWithServices);
  await installGame(launcherWithServices, 'cube-meld');
  const rules = ['coin', 'tada', 'boing'].map(createRule);
  await page.evaluate((newRules) => window.api?.setSoundRules(newRules), rules);
  const windowOpened = launcher.app.waitForEvent('window');
  await page.evaluate(() => window.desktop?.ipc.send('launch-studio', {}));
  const studio = await windowOpened;
  await studio.getByRole('button', { name: /^Sounds/ }).click();
  const secondRemoveButton = studio.getByRole('button', { name: 'Remove this rule' }).nth(1);
  const { x = 0, y = 0 } = (await secondRemoveButton.boundingBox()) ?? {};
  await studio.mouse.move(x + 10, y + 10);

  // The streamer's other computer removes the first sound, and a game starts.
  await studio.evaluate(() =>
    window.desktop?.ipc.on('studio:copy-applied', () => document.body.setAttribute('data-synced', '')),
  );
  await page.evaluate(
    (newRules) =>
      window.desktop?.ipc.invoke('cloud:apply', 'sound-effects', { library: [], rules: newRules }),
    rules.slice(1),
  );
  await studio.locator('body[data-synced]').waitFor();
  await launchGame(launcherWithServices, 'cube-meld');
  await expect
    .poll(() => studio.evaluate(async () => (await window.api?.getRunningStatus())?.gameId))
    .toBe('cube-meld');
  await studio.mouse.move(x + 11, y + 10);
  await studio.mouse.down();
  await studio.mouse.up();
  await expect
    .poll(() => page.evaluate(async () => (await window.api?.getSounds())?.rules.map(({ id }) => id)))
    .toEqual(['boing']);
});
