import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { OverlayLayoutItem } from '../../src/shared/records/studio.ts';
import {
  type TestComputers,
  type OpenedLauncher,
  startServicesForTestComputers,
  signIn,
} from '../startServicesForTestComputers.ts';

let computers: TestComputers;
beforeEach(async () => void (computers = await startServicesForTestComputers()));
afterEach(() => computers.close());

const MIA = 'mia@example.com';
const TABLE = '/rest/v1/user_settings';
const SCENE = { gameId: 'kite-loop', mode: 'window' } as const;

interface StudioComputer extends OpenedLauncher {
  studio: Page;
}

async function openComputer(name: string): Promise<StudioComputer> {
  const launcher = await computers.openLauncher(name);
  const { page, app } = launcher;
  await signIn(launcher, MIA);
  await page.getByRole('navigation').waitFor();
  const windowOpened = app.waitForEvent('window');
  await page.evaluate((gameId) => window.desktop?.ipc.send('launch-studio', { gameId }), SCENE.gameId);
  const studio = await windowOpened;
  await studio.getByRole('heading', { name: 'Elements' }).waitFor();
  return { ...launcher, studio };
}

/** Simulates that the streamer returns to this computer after half a minute and moves the mouse. */
async function switchToComputer({ studio }: StudioComputer, window = studio) {
  await window.evaluate(() => {
    const { now } = Date;
    Date.now = () => now() + 30_000;
  });
  await window.mouse.move(700, 40);
  await window.mouse.move(710, 40);
}

/** Adds a widget from the library to the canvas. */
const addWidget = async ({ studio }: StudioComputer) => {
  const elements = studio.locator('[data-element]');
  const count = await elements.count();
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library
    .getByRole('button', { name: /^Text .*Free text/ })
    .first()
    .click();
  await expect.poll(() => elements.count()).toBeGreaterThan(count);
};

/** Binds a gift as Studio's gift picker does. */
const bindGift = ({ studio }: StudioComputer, action: string, gift: number) =>
  studio.evaluate(
    async ([gameId, id, newGift]) => {
      const previousBindings = (await window.api?.getGiftBindings(gameId)) ?? {};
      await window.api?.setGiftBindings(gameId, { ...previousBindings, [id]: newGift }, previousBindings);
    },
    [SCENE.gameId, action, gift] as const,
  );

/** Returns the id and position of each widget, and the bound gifts, as the launcher has them. */
const readLocalSettings = async ({ studio }: StudioComputer) => {
  const [saved, gifts] = await studio.evaluate(
    async (scene) => [
      (await window.desktop?.ipc.invoke('studio:get-overlays', scene))?.saved ?? [],
      await window.api?.getGiftBindings(scene.gameId),
    ],
    SCENE,
  );
  return { scene: describePositions(saved as OverlayLayoutItem[]), gifts };
};
const describePositions = (scene: readonly OverlayLayoutItem[] = []) =>
  scene.map(({ id, x, y }) => `${id} ${x} ${y}`);
const readAccountSettings = async () => {
  const { 'overlay-layouts': scenes, 'gift-bindings': gifts } = (await computers.fetchSavedSettings(
    MIA,
  )) as Record<string, Record<string, never>>;
  return { scene: describePositions(scenes?.[SCENE.gameId]), gifts: gifts?.[SCENE.gameId] };
};

test('with two computers open all day, each shows what the streamer has last changed on the other', async () => {
  await computers.signUp(MIA);
  // Let the capture window open in the launcher's process. In a process of its own, it wouldn't share its
  // storage with the launcher page.
  computers.services.launcherEnvironment.ZANDERLOOP_NO_CAPTURE_EXE = '1';
  const pc = await openComputer('pc');
  const laptop = await openComputer('laptop');

  const gifts: Record<string, number> = {};
  let widgetCount = 0;
  for (let change = 0; change < 10; change++) {
    const computer = change % 2 === 0 ? pc : laptop;
    await switchToComputer(computer);
    if (change % 4 < 2) {
      await addWidget(computer);
      widgetCount += 1;
    } else {
      for (const action of ['rose', `only ${change}`])
        await bindGift(computer, action, (gifts[action] = change + 1));
    }
    await expect.poll(readAccountSettings).toMatchObject({ scene: { length: widgetCount }, gifts });
  }
  for (const computer of [pc, laptop]) {
    // Return to the launcher page instead of Studio. It must synchronise the settings just as well.
    await switchToComputer(computer, computer.page);
    await expect.poll(() => readLocalSettings(computer)).toEqual(await readAccountSettings());
    await expect.poll(() => computer.studio.locator('[data-element]').count()).toBe(widgetCount);
  }

  const elements = laptop.studio.locator('[data-element]');
  // Also open the capture window on the laptop. It isn't signed in, and must not disturb the synchronisation
  // of the launcher page.
  const windowOpened = laptop.app.waitForEvent('window');
  await laptop.page.evaluate((scene) => window.desktop?.ipc.send('studio:open-overlay', scene), SCENE);
  await (await windowOpened).waitForLoadState();
  /** Adds a widget on the PC, then changes to the laptop, which receives the new widget late. */
  const addWidgetBeforeSync = async () => {
    await switchToComputer(pc);
    await addWidget(pc);
    widgetCount += 1;
    await expect.poll(readAccountSettings).toMatchObject({ scene: { length: widgetCount } });
    const previousSettings = await readAccountSettings();
    computers.services.testControls.addFault({ on: `GET ${TABLE}`, delayMs: 3000, times: 2 });
    await switchToComputer(laptop);
    return previousSettings;
  };

  // The streamer drags a widget on the laptop. The drag ends before or after the new widget arrives.
  for (const isStillDragging of [true, false]) {
    const previousSettings = await addWidgetBeforeSync();
    const { mouse } = laptop.studio;
    const box = await elements.first().boundingBox();
    if (!box) throw new Error('There is nothing to drag.');
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x, y + 60, { steps: 5 });
    expect(await elements.count()).toBe(widgetCount - 1);
    if (!isStillDragging) await mouse.up();
    await expect.poll(() => elements.count()).toBe(widgetCount);
    if (isStillDragging) {
      await mouse.move(x, y + 90, { steps: 5 });
      await mouse.up();
    }
    // All widgets are there, and only the dragged one has moved.
    const getMovedElements = async () =>
      (await readAccountSettings()).scene.filter((position) => !previousSettings.scene.includes(position));
    await expect.poll(getMovedElements).toHaveLength(1);
    for (const computer of [laptop, pc]) {
      await switchToComputer(computer);
      // Wait for the final position: the account may first have received one from the middle of the drag.
      await vi.waitFor(async () =>
        expect([await readLocalSettings(computer), await getMovedElements()]).toEqual([
          await readAccountSettings(),
          [expect.any(String)],
        ]),
      );
    }
    expect((await readAccountSettings()).scene).toHaveLength(widgetCount);
  }

  // The new widget arrives while the streamer is typing.
  await addWidgetBeforeSync();
  // Dispatch the event directly, because another widget may cover this one.
  await elements.first().dispatchEvent('dblclick');
  const textField = laptop.studio.getByRole('dialog').last().getByRole('textbox').first();
  await textField.fill('Good');
  expect(await elements.count()).toBe(widgetCount - 1);
  await expect.poll(() => elements.count()).toBe(widgetCount);
  await laptop.studio.keyboard.type('night');
  await laptop.studio.keyboard.press('Enter');
  await expect
    .poll(async () => JSON.stringify(await computers.fetchSavedSettings(MIA)))
    .toContain('Goodnight');
  expect((await readAccountSettings()).scene).toHaveLength(widgetCount);

  // Add a widget on a new computer, whose scene is empty until the account's settings arrive. The account
  // must keep the other widgets.
  computers.services.testControls.addFault({ on: `GET ${TABLE}`, delayMs: 12_000 });
  const notebook = await openComputer('notebook');
  await addWidget(notebook);
  await expect.poll(readAccountSettings).toMatchObject({ scene: { length: widgetCount + 1 } });
  await expect.poll(() => notebook.studio.locator('[data-element]').count()).toBe(widgetCount + 1);
});
