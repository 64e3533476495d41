import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type {} from '../../local/games/page/main.ts';
import type { CaptureMode, LinkStartReply, SceneElement } from '../../src/shared/records/studio.ts';
import { openPageWithoutDrawingAndSound } from '../browser.ts';
import {
  installGame,
  launchGame,
  startLauncherWithServices,
  type LauncherWithServices,
} from '../startLauncherWithServices.ts';
import { type BreakableProxy, createBreakableProxy } from './breakableProxy.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';

const GAME = 'ollies-stack';

/**
 * The settings of each widget, as the query of its page's URL. The keys are the names of the pages, such as
 * "goal".
 */
export type WidgetQueries = Readonly<Record<string, string>>;

export interface StreamWithOutages {
  launcherWithServices: LauncherWithServices;
  game: Page;
  /** First the proxy between the launcher and the realtime server, then one for each web source. */
  breakableProxies: BreakableProxy[];
  /** The hosted link's address. */
  hostedLinkUrl: string;
  /** Opens the local link or the hosted link in a browser. */
  openWebSource(kind: 'local' | 'web'): Promise<Page>;
  openCaptureWindow(): Promise<Page>;
  /** Replaces the scene's widgets or their settings. */
  setScene(widgetQueries: WidgetQueries): Promise<void>;
  connectToRoom(): Promise<void>;
  /** Hides or shows all widgets on these surfaces. */
  setWidgetsVisible(surfaces: readonly CaptureMode[], isShown: boolean): Promise<void>;
  /** Returns how often the game has played each of these actions for a widget. */
  countFiredActions(actionIds: readonly string[]): Promise<Record<string, number>>;
  close(): Promise<void>;
}

async function sendSceneToLauncher(
  { page }: LauncherWithServices,
  scene: WidgetQueries,
  surfaces: readonly CaptureMode[] = ['window', 'link'],
  areWidgetsVisible = true,
) {
  const library = await page.evaluate(() => window.desktop?.ipc.invoke('studio:get-asset-library'));
  const wheelUrl = library?.find(({ kind }) => kind === 'wheel')?.url ?? '';
  const layout = Object.entries(scene).map(([kind, query], i): SceneElement => {
    const url = `${wheelUrl.replace('wheel.html', `${kind}.html`)}?${query}&wg=${GAME}&sound=off`;
    return { id: kind, url, x: 40, y: i * 380, width: 480, height: 370, enabled: areWidgetsVisible };
  });
  for (const mode of surfaces)
    await page.evaluate((update) => window.desktop?.ipc.send('studio:update-overlay-layout', update), {
      mode,
      canvas: { width: 1080, height: 1920, background: 'transparent' },
      layout,
    });
}

/**
 * Starts a game, and opens the local link and the hosted link of a scene with these widgets. All connections
 * go through proxies that a test can interrupt.
 */
export async function startStreamWithOutages(
  scene: WidgetQueries,
  env: Record<string, string> = {},
): Promise<StreamWithOutages> {
  const launcherProxy = await createBreakableProxy();
  const breakableProxies = [launcherProxy];
  const launcherWithServices = await startLauncherWithServices({
    isPackaged: false,
    env: { ZANDERLOOP_REALTIME_URL: `http://127.0.0.1:${launcherProxy.port}`, ...env },
  });
  const { page, services, launcher, token } = launcherWithServices;
  launcherProxy.setTargetPort(
    Number(new URL(services.launcherEnvironment.ZANDERLOOP_REALTIME_URL ?? '').port),
  );

  await installGame(launcherWithServices, GAME);
  const gameOpened = launcher.app.waitForEvent('window');
  await launchGame(launcherWithServices, GAME);
  const game = await gameOpened;
  const startLink = (request: object) =>
    page.evaluate(
      (startRequest) => window.desktop?.ipc.invoke('studio:link-start', startRequest),
      request,
    ) as Promise<LinkStartReply>;
  const links = { local: await startLink({}), web: await startLink({ hosted: true, token }) };
  await sendSceneToLauncher(launcherWithServices, scene);
  const sources: Page[] = [];

  return {
    launcherWithServices,
    game,
    breakableProxies,
    hostedLinkUrl: links.web.url ?? '',
    async openWebSource(kind) {
      const proxy = await createBreakableProxy();
      breakableProxies.push(proxy);
      const source = await openPageWithoutDrawingAndSound({
        viewport: { width: 270, height: 480 },
        reducedMotion: 'reduce',
      });
      sources.push(source);
      await source.goto(proxy.redirectUrl(links[kind].url ?? ''), { waitUntil: 'commit' });
      return source;
    },
    async openCaptureWindow() {
      const captureOpened = launcher.app.waitForEvent('window');
      await page.evaluate((gameId) => window.desktop?.ipc.send('studio:open-overlay', { gameId }), GAME);
      const capture = await captureOpened;
      await findWidgetFrame(capture, 'sound_engine');
      await sendSceneToLauncher(launcherWithServices, scene);
      return capture;
    },
    setScene: (newScene) => sendSceneToLauncher(launcherWithServices, newScene),
    async connectToRoom() {
      await page.evaluate(() => window.gameAPI?.tiktokConnect('practice'));
      const fetchConnectionStatus = () =>
        page.evaluate(() => window.desktop?.ipc.invoke('tiktok:get-status'));
      await expect.poll(fetchConnectionStatus).toMatchObject({ status: 'connected' });
    },
    countFiredActions: (actions) =>
      game.evaluate((ids) => {
        const firedActionIds = window.received.flatMap(({ channel, payload }) =>
          channel === 'actions:test-fire' ? [(payload as { actionId: string }).actionId] : [],
        );
        return Object.fromEntries(
          ids.map((id) => [id, firedActionIds.filter((firedId) => firedId === id).length]),
        );
      }, actions),
    setWidgetsVisible: (modes, isShown) => sendSceneToLauncher(launcherWithServices, scene, modes, isShown),
    async close() {
      await Promise.all(sources.map((source) => source.close()));
      for (const proxy of breakableProxies) proxy.close();
      await launcherWithServices.close();
    },
  };
}
