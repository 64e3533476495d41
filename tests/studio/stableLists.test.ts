import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { BINDING_OFF } from '../../src/shared/bindingValues.ts';
import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { SoundRule } from '../../src/shared/records/sounds.ts';
import {
  installGame,
  launchGame,
  signInAsStreamer,
  startLauncherWithServices,
  type LauncherWithServices,
} from '../startLauncherWithServices.ts';
import { openStudio, openWidgetSettings } from './openStudio.ts';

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

/** Replaces settings by those of the streamer's other computer, and waits until Studio has received them. */
async function syncSettings(studio: Page, key: SettingKey, settings: Record<string, unknown>) {
  await studio.evaluate(() =>
    window.desktop?.ipc.on('studio:copy-applied', () => document.body.setAttribute('data-synced', '')),
  );
  await launcherWithServices?.page.evaluate((args) => window.desktop?.ipc.invoke('cloud:apply', ...args), [
    key,
    settings,
  ] as const);
  await studio.locator('body[data-synced]').waitFor();
  // Studio now requests the settings. The main process responds in order, so after another request, Studio has
  // them.
  await studio.evaluate(() => window.api?.getSounds());
}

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
  await syncSettings(studio, 'sound-effects', { library: [], rules: rules.slice(1) });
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

test('in a widget’s settings, the buttons that add actions stay where they are when another computer switches an action off', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false });
  await signInAsStreamer(launcherWithServices);
  const studio = await openStudio(launcherWithServices, ['action_board']);
  const dialog = await openWidgetSettings(studio, 'action_board');
  const addButton = dialog.locator('button[title^="Add "]').nth(2);
  const label = await addButton.textContent();
  const { x = 0, y = 0 } = (await addButton.boundingBox()) ?? {};
  await studio.page.mouse.move(x + 10, y + 10);
  await syncSettings(studio.page, 'gift-bindings', { 'ollies-stack': { dmg1: BINDING_OFF } });
  await studio.page.mouse.move(x + 11, y + 10);
  await studio.page.mouse.down();
  await studio.page.mouse.up();
  await expect
    .poll(async () => (await studio.fetchSavedWidgetSettings()).action_board)
    .toMatchObject({ n: '7', t7: label });
});

test('in a prize list, the typed name goes to its own prize when another computer removes an earlier one', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false });
  await signInAsStreamer(launcherWithServices);
  const studio = await openStudio(launcherWithServices, ['wheel']);
  const [savedWheel] = await studio.page.evaluate(async () => {
    const scenes = await window.api?.cloudGetLocal('overlay-layouts');
    return (scenes as Record<string, { url: string }[]>)['ollies-stack'] ?? [];
  });
  const syncPrizes = async (...names: string[]) => {
    const url = new URL(savedWheel!.url);
    url.searchParams.set('n', String(names.length));
    for (const [index, name] of names.entries()) {
      url.searchParams.set(`t${index + 1}`, name);
      // Prizes keep their colors when they move up.
      url.searchParams.set(`c${index + 1}`, `#00000${name.length}`);
    }
    await syncSettings(studio.page, 'overlay-layouts', {
      'ollies-stack': [{ ...savedWheel, url: String(url) }],
    });
  };
  await syncPrizes('Song', 'Dance', 'Nothing', 'Joke');
  const dialog = await openWidgetSettings(studio, 'wheel');
  const nameFields = dialog.getByRole('textbox', { name: /^Prize/ });
  await expect.poll(() => nameFields.count()).toBe(4);
  await nameFields.nth(2).fill('Ca');
  await syncPrizes('Dance', 'Nothing', 'Joke');
  await expect.poll(() => nameFields.count()).toBe(3);
  await studio.page.keyboard.type('ke');
  await studio.page.keyboard.press('Enter');
  await expect
    .poll(async () => (await studio.fetchSavedWidgetSettings()).wheel)
    .toMatchObject({ n: '3', t1: 'Dance', t2: 'Cake', t3: 'Joke' });
});
