import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { OverlayLayoutItem } from '../../src/shared/records/studio.ts';
import { type Computers, type Launcher, createComputers, signIn } from '../createComputers.ts';

let computers: Computers;
beforeEach(async () => void (computers = await createComputers()));
afterEach(() => computers.close());

const MIA = 'mia@example.com';
const TABLE = '/rest/v1/user_settings';
const SCENE = { gameId: 'kite-loop', mode: 'window' } as const;

interface Computer extends Launcher {
  studio: Page;
}

async function openComputer(name: string): Promise<Computer> {
  const launcher = await computers.openLauncher(name);
  const { page, app } = launcher;
  await signIn(launcher, MIA);
  await page.getByRole('navigation').waitFor();
  const opened = app.waitForEvent('window');
  await page.evaluate((gameId) => window.desktop?.ipc.send('launch-studio', { gameId }), SCENE.gameId);
  const studio = await opened;
  await studio.getByRole('heading', { name: 'Elements' }).waitFor();
  return { ...launcher, studio };
}

/** Half a minute later, as its page sees it, the streamer moves the mouse there. */
async function turnTo({ studio }: Computer, window = studio) {
  await window.evaluate(() => {
    const { now } = Date;
    Date.now = () => now() + 30_000;
  });
  await window.mouse.move(700, 40);
  await window.mouse.move(710, 40);
}

/** From the library onto the canvas. */
const add = async ({ studio }: Computer) => {
  const marks = studio.locator('[data-element]');
  const count = await marks.count();
  const library = studio.getByRole('complementary', { name: 'Library' });
  await library
    .getByRole('button', { name: /^Text .*Free text/ })
    .first()
    .click();
  await expect.poll(() => marks.count()).toBeGreaterThan(count);
};

/** As the panel of gifts does it. */
const bind = ({ studio }: Computer, action: string, gift: number) =>
  studio.evaluate(
    async ([gameId, id, to]) => {
      const former = (await window.api?.getGiftBindings(gameId)) ?? {};
      await window.api?.setGiftBindings(gameId, { ...former, [id]: to }, former);
    },
    [SCENE.gameId, action, gift] as const,
  );

/** Of each widget its id and its place, and the gifts. */
const seen = async ({ studio }: Computer) => {
  const [saved, gifts] = await studio.evaluate(
    async (scene) => [
      (await window.desktop?.ipc.invoke('studio:get-overlays', scene))?.saved ?? [],
      await window.api?.getGiftBindings(scene.gameId),
    ],
    SCENE,
  );
  return { scene: placesOf(saved as OverlayLayoutItem[]), gifts };
};
const placesOf = (scene: readonly OverlayLayoutItem[] = []) => scene.map(({ id, x, y }) => `${id} ${x} ${y}`);
const kept = async () => {
  const { 'overlay-layouts': scenes, 'gift-bindings': gifts } = (await computers.fetchSettings(
    MIA,
  )) as Record<string, Record<string, never>>;
  return { scene: placesOf(scenes?.[SCENE.gameId]), gifts: gifts?.[SCENE.gameId] };
};

test('two computers are open all day, and she finds on each what she has set last on the other', async () => {
  await computers.signUp(MIA);
  // As where the capture window's own process can't start: then it shares what pages store.
  computers.services.environment.ZANDERLOOP_NO_CAPTURE_EXE = '1';
  const pc = await openComputer('desk');
  const laptop = await openComputer('laptop');

  const gifts: Record<string, number> = {};
  let widgets = 0;
  for (let change = 0; change < 10; change++) {
    const computer = change % 2 === 0 ? pc : laptop;
    await turnTo(computer);
    if (change % 4 < 2) {
      await add(computer);
      widgets += 1;
    } else {
      for (const action of ['rose', `only ${change}`])
        await bind(computer, action, (gifts[action] = change + 1));
    }
    await expect.poll(kept).toMatchObject({ scene: { length: widgets }, gifts });
  }
  for (const computer of [pc, laptop]) {
    // The launcher itself is as good.
    await turnTo(computer, computer.page);
    await expect.poll(() => seen(computer)).toEqual(await kept());
    await expect.poll(() => computer.studio.locator('[data-element]').count()).toBe(widgets);
  }

  const marks = laptop.studio.locator('[data-element]');
  // It knows nothing of the account, and must not answer in its place.
  const opened = laptop.app.waitForEvent('window');
  await laptop.page.evaluate((scene) => window.desktop?.ipc.send('studio:open-overlay', scene), SCENE);
  await (await opened).waitForLoadState();
  /** The desk has one widget more, and the laptop, to which she turns now, hears of it late. */
  const beFasterThanTheService = async () => {
    await turnTo(pc);
    await add(pc);
    widgets += 1;
    await expect.poll(kept).toMatchObject({ scene: { length: widgets } });
    const before = await kept();
    computers.services.control.addFault({ on: `GET ${TABLE}`, delayMs: 3000, times: 2 });
    await turnTo(laptop);
    return before;
  };

  // She drags a widget, and lets go before or after the new one is there.
  for (const isHeld of [true, false]) {
    const before = await beFasterThanTheService();
    const { mouse } = laptop.studio;
    const box = await marks.first().boundingBox();
    if (!box) throw new Error('There is nothing to drag.');
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x, y + 60, { steps: 5 });
    expect(await marks.count()).toBe(widgets - 1);
    if (!isHeld) await mouse.up();
    await expect.poll(() => marks.count()).toBe(widgets);
    if (isHeld) {
      await mouse.move(x, y + 90, { steps: 5 });
      await mouse.up();
    }
    // All of them are there, and one lies elsewhere than before.
    const moved = async () => (await kept()).scene.filter((place) => !before.scene.includes(place));
    await expect.poll(moved).toHaveLength(1);
    for (const computer of [laptop, pc]) {
      await turnTo(computer);
      // The account may first have had where she was when the new one came.
      await vi.waitFor(async () =>
        expect([await seen(computer), await moved()]).toEqual([await kept(), [expect.any(String)]]),
      );
    }
    expect((await kept()).scene).toHaveLength(widgets);
  }

  // She is in the middle of a word.
  await beFasterThanTheService();
  // Another one may lie over it.
  await marks.first().dispatchEvent('dblclick');
  const field = laptop.studio.getByRole('dialog').last().getByRole('textbox').first();
  await field.fill('Good');
  expect(await marks.count()).toBe(widgets - 1);
  await expect.poll(() => marks.count()).toBe(widgets);
  await laptop.studio.keyboard.type('night');
  await laptop.studio.keyboard.press('Enter');
  await expect.poll(async () => JSON.stringify(await computers.fetchSettings(MIA))).toContain('Goodnight');
  expect((await kept()).scene).toHaveLength(widgets);

  // A new computer shows an empty scene until the account has answered.
  computers.services.control.addFault({ on: `GET ${TABLE}`, delayMs: 12_000 });
  const notebook = await openComputer('notebook');
  await add(notebook);
  await expect.poll(kept).toMatchObject({ scene: { length: widgets + 1 } });
  await expect.poll(() => notebook.studio.locator('[data-element]').count()).toBe(widgets + 1);
});
