import type { Frame, Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import type * as Kit from '../../src/overlays/kit/kit.ts';
import type { LinkStartReply, SceneElement } from '../../src/shared/records/studio.ts';
import { openBrowser } from '../browser.ts';
import { childGamePage, install, launch, openRoad, type Road } from '../road/openRoad.ts';

declare const WKFX: typeof Kit;

let road: Road | undefined;
afterEach(async () => {
  await road?.close();
  road = undefined;
});

const GAME = 'pixie-climb';

/** A widget as the library offers it. */
const element = (id: string, kind: string, query: string, box: Partial<SceneElement> = {}): SceneElement => ({
  id,
  url: `file:///app/overlays/${kind}.html?${query}`,
  x: 40,
  y: 40,
  width: 640,
  height: 140,
  nativeWidth: 640,
  nativeHeight: 140,
  ...box,
});

const showScene = ({ page }: Road, mode: 'link' | 'game', layout: SceneElement[]) =>
  page.evaluate((scene) => window.desktop?.ipc.send('studio:update-overlay-layout', scene), {
    mode,
    canvas: { width: 960, height: 1008, background: 'transparent' },
    layout,
  });

const startLink = ({ page }: Road) =>
  page.evaluate(() => window.desktop?.ipc.invoke('studio:link-start', {})) as Promise<LinkStartReply>;

async function openSource({ url = '' }: LinkStartReply): Promise<Page> {
  const browser = await openBrowser();
  const source = await browser.newPage({ viewport: { width: 960, height: 1008 } });
  await source.goto(url);
  return source;
}

/** The frame of a widget or of the sound engine, wherever it lies in a page, once its page has run. */
async function frameOf(page: Page, part: string): Promise<Frame> {
  const found = () => page.frames().find((frame) => frame.url().includes(part));
  await expect.poll(found).toBeTruthy();
  const frame = found() as Frame;
  await frame.waitForFunction(() => document.readyState === 'complete');
  return frame;
}

/** Fires an action for each gift, as a prize widget does, and notes what the launcher answers. */
const fireOnGift = (frame: Frame) =>
  frame.evaluate((game) => {
    const answers: unknown[] = [];
    Object.assign(window, { answers });
    WKFX.on('gift', (event) => {
      const key = WKFX.fireAction(game, 'rainbow', { key: WKFX.eventKey(event) });
      WKFX.whenFired(key, (ok) => answers.push(ok));
    });
  }, GAME);
const answersIn = (frame: Frame) =>
  frame.evaluate(() => (window as unknown as { answers: unknown[] }).answers);

const listenToSounds = (frame: Frame) =>
  frame.evaluate(() => {
    const sounds: unknown[] = [];
    Object.assign(window, { sounds });
    Object.assign((window as unknown as { ZLSynth: object }).ZLSynth, {
      play: (id: string) => sounds.push(id),
    });
  });
const soundsIn = (frame: Frame) => frame.evaluate(() => (window as unknown as { sounds: unknown[] }).sounds);

async function connectGame({ page }: Road) {
  await page.evaluate(() => window.gameAPI?.tiktokConnect('practice'));
}

test('a viewer’s gift shows on every surface, sounds on each, and fires one action', async () => {
  road = await openRoad({ packaged: true });
  const { page, world } = road;
  await install(road, GAME);
  await launch(road, GAME);
  const { browser, game } = await childGamePage(road, GAME);
  await page.evaluate(async () => {
    const trigger = { type: 'anygift' };
    const rule = { id: 'r', gameId: '*', soundId: 'builtin:pop', volume: 100, cooldownMs: 0, trigger };
    await window.desktop?.ipc.invoke('sounds:set-rules', [rule] as never);
    await window.desktop?.ipc.invoke('studio:ingame-start', {});
  });
  const source = await openSource(await startLink(road));
  const [meter] = await page.evaluate(
    async (game) => (await window.desktop?.ipc.invoke('studio:get-overlays', game))?.overlays ?? [],
    GAME,
  );
  const scene = [
    element('label', 'text_label', 'text=Hello'),
    element('alert', 'gift_alert', '', { y: 300 }),
    { x: 300, y: 500, ...meter! },
  ];
  await showScene(road, 'link', scene);
  await showScene(road, 'game', scene);

  const surfaces = [source, game];
  const labels = await Promise.all(surfaces.map((surface) => frameOf(surface, 'text=Hello')));
  const engines = await Promise.all(surfaces.map((surface) => frameOf(surface, 'sound_engine')));
  const alerts = await Promise.all(surfaces.map((surface) => frameOf(surface, 'gift_alert')));
  await Promise.all([...labels.map(fireOnGift), ...engines.map(listenToSounds)]);

  await connectGame(road);
  await game.getByRole('button', { name: 'Leave' }).waitFor();
  world.control.actInRoom({ do: 'gift', gift: 11046, from: 'rui.pt' });
  for (const alert of alerts) await alert.getByText('@rui.pt').first().waitFor();
  for (const label of labels) await expect.poll(() => answersIn(label)).toEqual([true]);
  // The game's own overlay comes out of its package.
  world.control.actInRoom({ do: 'like', count: 15, from: 'wei.wei' });
  for (const surface of surfaces)
    await (await frameOf(surface, 'lightning')).getByText('15 / 100 likes').waitFor();
  for (const engine of engines) await expect.poll(() => soundsIn(engine)).toEqual(['pop']);
  const fired = () =>
    game.evaluate(() => window.received.filter(({ channel }) => channel === 'actions:test-fire').length);
  expect(await fired()).toBe(1);

  await page.evaluate(() => window.desktop?.ipc.send('studio:ingame-stop'));
  await game.locator('#__zl_studio_overlay').waitFor({ state: 'detached' });
  await browser.close();
});

test('a browser source keeps its frames while the scene is arranged, and finds the launcher again', async () => {
  road = await openRoad({ packaged: false });
  const link = await startLink(road);
  const source = await openSource(link);
  const scene = [element('a', 'text_label', 'text=One'), element('b', 'text_label', 'text=Two', { y: 300 })];
  await showScene(road, 'link', scene);
  const mark = async (text: string) =>
    (await frameOf(source, `text=${text}`)).evaluate(() => (document.title = 'kept'));
  await mark('One');
  await mark('Two');
  const titles = () =>
    Promise.all(
      source
        .frames()
        .filter((frame) => frame.url().includes('text_label'))
        .map((frame) => frame.title()),
    );

  await showScene(
    road,
    'link',
    [...scene].reverse().map((one) => ({ ...one, x: one.x + 100 })),
  );
  await expect.poll(() => source.locator('.el').first().getAttribute('style')).toContain('left: 140px');
  expect(await titles()).toEqual(['kept', 'kept']);

  await showScene(road, 'link', [scene[0]!, element('b', 'text_label', 'text=Three')]);
  await frameOf(source, 'text=Three');
  expect((await titles()).filter((title) => title === 'kept')).toHaveLength(1);

  expect(
    (await source.request.get(link.url?.replace(/t=.*/, '') ?? '', { headers: { cookie: '' } })).status(),
  ).toBe(403);
});
