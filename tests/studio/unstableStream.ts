import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import type { CaptureMode, LinkStartReply, SceneElement } from '../../src/shared/records/studio.ts';
import { openUnseen } from '../browser.ts';
import { installGame, launchGame, startJourney, type Journey } from '../startJourney.ts';
import { type BadLine, openBadLine } from './badLine.ts';
import { frameOf } from './frameOf.ts';

const GAME = 'ollies-stack';

/** The settings of each widget, by the name of its page. */
export type Scene = Readonly<Record<string, string>>;

export interface OnBadLines {
  journey: Journey;
  game: Page;
  /** The launcher's own to the realtime server, then that of each source that was opened. */
  lines: BadLine[];
  /** The address that the web shows the scene at. */
  webLink: string;
  /** Opens the link of this computer, or the one of the web. */
  openSource(kind: 'local' | 'web'): Promise<Page>;
  openCapture(): Promise<Page>;
  /** Other widgets, or the same with other settings. */
  show(scene: Scene): Promise<void>;
  connect(): Promise<void>;
  /** Hides all of the scene in these places, or brings it back. */
  showIn(modes: readonly CaptureMode[], isShown: boolean): Promise<void>;
  /** How often the game has run each of these actions for a widget. */
  ran(actions: readonly string[]): Promise<Record<string, number>>;
  close(): Promise<void>;
}

async function showScene(
  { page }: Journey,
  scene: Scene,
  modes: readonly CaptureMode[] = ['window', 'link'],
  enabled = true,
) {
  const library = await page.evaluate(() => window.desktop?.ipc.invoke('studio:get-asset-library'));
  const someUrl = library?.find(({ kind }) => kind === 'wheel')?.url ?? '';
  const layout = Object.entries(scene).map(([kind, query], i): SceneElement => {
    const url = `${someUrl.replace('wheel.html', `${kind}.html`)}?${query}&wg=${GAME}&sound=off`;
    return { id: kind, url, x: 40, y: i * 380, width: 480, height: 370, enabled };
  });
  for (const mode of modes)
    await page.evaluate((update) => window.desktop?.ipc.send('studio:update-overlay-layout', update), {
      mode,
      canvas: { width: 1080, height: 1920, background: 'transparent' },
      layout,
    });
}

/** A game that runs, and its scene on both links, each over lines that a test can cut. */
export async function openOnBadLines(scene: Scene, env: Record<string, string> = {}): Promise<OnBadLines> {
  const publisher = await openBadLine();
  const lines = [publisher];
  const journey = await startJourney({
    isPackaged: false,
    env: { ZANDERLOOP_REALTIME_URL: `http://127.0.0.1:${publisher.port}`, ...env },
  });
  const { page, services, launcher, token } = journey;
  publisher.leadTo(Number(new URL(services.environment.ZANDERLOOP_REALTIME_URL ?? '').port));

  await installGame(journey, GAME);
  const opensGame = launcher.app.waitForEvent('window');
  await launchGame(journey, GAME);
  const game = await opensGame;
  const start = (request: object) =>
    page.evaluate(
      (wanted) => window.desktop?.ipc.invoke('studio:link-start', wanted),
      request,
    ) as Promise<LinkStartReply>;
  const links = { local: await start({}), web: await start({ hosted: true, token }) };
  await showScene(journey, scene);
  const sources: Page[] = [];

  return {
    journey,
    game,
    lines,
    webLink: links.web.url ?? '',
    async openSource(kind) {
      const line = await openBadLine();
      lines.push(line);
      const source = await openUnseen({
        viewport: { width: 270, height: 480 },
        reducedMotion: 'reduce',
      });
      sources.push(source);
      await source.goto(line.over(links[kind].url ?? ''), { waitUntil: 'commit' });
      return source;
    },
    async openCapture() {
      const opens = launcher.app.waitForEvent('window');
      await page.evaluate((gameId) => window.desktop?.ipc.send('studio:open-overlay', { gameId }), GAME);
      const capture = await opens;
      await frameOf(capture, 'sound_engine');
      await showScene(journey, scene);
      return capture;
    },
    show: (next) => showScene(journey, next),
    async connect() {
      await page.evaluate(() => window.gameAPI?.tiktokConnect('practice'));
      const status = () => page.evaluate(() => window.desktop?.ipc.invoke('tiktok:get-status'));
      await expect.poll(status).toMatchObject({ status: 'connected' });
    },
    ran: (actions) =>
      game.evaluate((ids) => {
        const fired = window.received.flatMap(({ channel, payload }) =>
          channel === 'actions:test-fire' ? [(payload as { actionId: string }).actionId] : [],
        );
        return Object.fromEntries(ids.map((id) => [id, fired.filter((one) => one === id).length]));
      }, actions),
    showIn: (modes, isShown) => showScene(journey, scene, modes, isShown),
    async close() {
      await Promise.all(sources.map((source) => source.close()));
      for (const line of lines) line.close();
      await journey.close();
    },
  };
}
