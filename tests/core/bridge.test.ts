import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { RUNS_IN_REAL_ELECTRON, type OpenedApp, openApp } from '../desktop/openApp.ts';

const SITE = 'http://site.localhost:1';

let openedApp: OpenedApp;
let launcher: Page;
let game: Page;

/** Opens a window that gets the same bridge as a game, because it isn't marked as the launcher page. */
async function openGameWindow(): Promise<Page> {
  const [page] = await Promise.all([
    openedApp.app.waitForEvent('window'),
    openedApp.app.evaluate(async ({ app, BrowserWindow }) => {
      const window = new BrowserWindow({
        webPreferences: { preload: `${app.getAppPath()}/out/bridge/bridge.cjs` },
      });
      await window.loadURL('data:text/html,<title>game</title>');
    }),
  ]);
  await page.waitForFunction(() => document.title === 'game');
  return page;
}

beforeAll(async () => {
  openedApp = await openApp({ isPackaged: false, env: { ZANDERLOOP_SITE_URL: `${SITE}/` } });
  launcher = await openedApp.app.firstWindow();
  await launcher.waitForFunction(() => window.api && document.readyState === 'complete');
  game = await openGameWindow();
});
afterAll(() => openedApp?.close());

/** Sends a message from the main process to this page. */
const sendToPage = async (page: Page, channel: string, ...args: unknown[]) =>
  (await openedApp.app.browserWindow(page)).evaluate(
    (window, [name, values]) => window.webContents.send(name, ...values),
    [channel, args] as const,
  );

test('the launcher page has the whole bridge and the services’ addresses', async () => {
  expect(await launcher.evaluate(() => window.desktop?.services.siteUrl)).toBe(SITE);
  expect(await launcher.evaluate(() => window.api?.getAppVersion())).toMatch(/^\d+\.\d+\.\d+$/);
  expect(await launcher.evaluate(() => window.api?.puddle.get())).toMatchObject({ windowOpen: false });
  expect(await launcher.evaluate(() => window.api?.mcpGetState())).toMatchObject({ enabled: false });
});

test('other pages get the same bridge as games: no launcher functions, no addresses, and only the window’s buttons', async () => {
  const bridge = await game.evaluate(() => ({
    api: typeof window.api,
    desktop: Object.keys(window.desktop ?? {}),
    ipc: Object.keys(window.desktop?.ipc ?? {}),
    token: window.gameAPI?.getSessionToken(),
    node: typeof (globalThis as { require?: unknown }).require,
  }));
  expect(bridge).toMatchObject({ api: 'undefined', desktop: ['ipc'], ipc: ['send'], node: 'undefined' });

  await game.evaluate(() => {
    window.desktop?.ipc.send('live:auth', 'stolen');
    window.desktop?.ipc.send('minimize-window');
  });
  await expect
    .poll(() =>
      openedApp.app.evaluate(({ BrowserWindow }) =>
        BrowserWindow.getAllWindows().map((window) => window.isMinimized()),
      ),
    )
    .toEqual(expect.arrayContaining([true, false]));
  expect(await launcher.evaluate(() => window.desktop?.ipc.invoke('game:session-token'))).toBeNull();
});

test('a game has one listener for each channel, while the launcher page can add and remove several', async () => {
  // This page has no listeners yet, so it must keep the messages until it has.
  const freshPage = await openGameWindow();
  await sendToPage(freshPage, 'tiktok:chat', { comment: 'before it listened' });
  await sendToPage(freshPage, 'bindings:updated', { jump: 5655 });
  for (const actionId of ['tnt', 'rain']) await sendToPage(freshPage, 'actions:test-fire', { actionId });
  await sendToPage(freshPage, 'mcp:call', { id: 'late' });
  await sendToPage(freshPage, 'playground:open', { docId: 'stairs' });
  const readReceived = () =>
    freshPage.evaluate(() => (window as unknown as { receivedMessages: string[] }).receivedMessages);
  await freshPage.evaluate(() => {
    const receivedMessages: string[] = [];
    Object.assign(window, { receivedMessages });
    window.gameAPI?.onPlaygroundOpen((game) => receivedMessages.push(JSON.stringify(game)));
  });
  // The messages arrive in order, so all earlier ones are there as well.
  await expect.poll(readReceived).toEqual(['{"docId":"stairs"}']);
  await freshPage.evaluate(() => {
    const { receivedMessages } = window as unknown as { receivedMessages: string[] };
    window.gameAPI?.onTiktokChat(() => receivedMessages.push('chat 1'));
    window.gameAPI?.onTiktokChat(({ comment }) => receivedMessages.push(`chat 2 ${comment}`));
    window.gameAPI?.onBindingsUpdated(({ jump }) => receivedMessages.push(`jump ${jump}`));
    window.gameAPI?.onTestAction(({ actionId }) => receivedMessages.push(actionId));
    window.gameAPI?.onMcpCall(() => receivedMessages.push('call'));
    window.gameAPI?.onUseItem((item) => receivedMessages.push(`item 1 ${String(item)}`));
    window.gameAPI?.onUseItem(() => receivedMessages.push('item 2'));
  });
  await sendToPage(freshPage, 'tiktok:chat', { comment: 'ありがとう 🎁' });
  await sendToPage(freshPage, 'inventory:use', 'key');
  await expect
    .poll(readReceived)
    .toEqual([
      '{"docId":"stairs"}',
      'chat 2 before it listened',
      'jump 5655',
      'tnt',
      'rain',
      'chat 2 ありがとう 🎁',
      'item 1 key',
      'item 2',
    ]);

  await launcher.evaluate(() => {
    const receivedMessages: string[] = [];
    Object.assign(window, { receivedMessages });
    const unsubscribe = window.api?.onCoachCue(() => receivedMessages.push('cue 1'));
    window.api?.onCoachCue(() => receivedMessages.push('cue 2'));
    unsubscribe?.();
    window.api?.onLinkDropped((dropped) => receivedMessages.push(`dropped ${dropped.length}`));
    window.desktop?.ipc.on('tiktok:gift', () => receivedMessages.push('gift 1'));
    window.gameAPI?.onTiktokGift(() => receivedMessages.push('gift 2'));
  });
  for (const channel of ['coach:cue', 'tiktok:gift', 'studio:link-dropped'])
    await sendToPage(launcher, channel);
  await expect
    .poll(() =>
      launcher.evaluate(() => (window as unknown as { receivedMessages: string[] }).receivedMessages),
    )
    .toEqual(['cue 2', 'gift 2', 'dropped 0']);
});

test('only the main window’s launcher page can show notifications', async ({ skip }) => {
  skip(RUNS_IN_REAL_ELECTRON, 'Electron keeps no record of the notices that it shows.');
  const notify = (page: Page, title: string) =>
    page.evaluate(
      (text) => window.desktop?.ipc.send('chat:notify', { title: text, body: '', channel: 'help', id: '1' }),
      title,
    );
  const otherWindow = await openSecondLauncherPage();
  await notify(otherWindow, 'from elsewhere');
  await otherWindow.evaluate(() => window.api?.getAppVersion());
  const clicked = launcher.evaluate(() => new Promise((resolve) => window.api?.onChatNotifyClick(resolve)));
  await notify(launcher, 'from the launcher');
  const readNotificationTitles = () =>
    openedApp.app.evaluate((electron) =>
      (electron as unknown as Recorder).recorded.notifications.map(({ title }) => title),
    );
  await expect.poll(readNotificationTitles).toEqual(['from the launcher']);
  await openedApp.app.evaluate((electron) =>
    (electron as unknown as Recorder).recorded.notifications[0]?.emit('click'),
  );
  expect(await clicked).toEqual({ channel: 'help', id: '1' });
});

interface Recorder {
  recorded: { notifications: { title: string; emit(event: string): void }[]; opened: string[] };
}

/** Opens the launcher page in a second window. */
async function openSecondLauncherPage(): Promise<Page> {
  const [page] = await Promise.all([
    openedApp.app.waitForEvent('window'),
    openedApp.app.evaluate(async ({ app, BrowserWindow }) => {
      const window = new BrowserWindow({
        webPreferences: {
          preload: `${app.getAppPath()}/out/bridge/bridge.cjs`,
          additionalArguments: ['--zl-launcher-page={}'],
        },
      });
      await window.loadFile(`${app.getAppPath()}/out/renderer/index.html`);
    }),
  ]);
  await page.waitForFunction(() => window.api);
  return page;
}

test('the launcher page can’t navigate away; web links open in the system’s browser, and other links are blocked', async ({
  skip,
}) => {
  skip(RUNS_IN_REAL_ELECTRON, 'Electron keeps no record of the links that it opens.');
  const previousUrl = launcher.url();
  const windowCount = openedApp.app.windows().length;
  await launcher.evaluate(() => {
    const clickLink = (href: string, target = '') =>
      Object.assign(document.createElement('a'), { href, target }).click();
    clickLink('https://example.com/new', '_blank');
    clickLink('file:///etc/passwd', '_blank');
    window.open('javascript:alert(1)');
    window.api?.openExternal('HTTPS://example.com/asked');
    window.api?.openExternal('file:///etc/passwd');
    window.api?.openExternal('calc.exe');
  });
  await launcher.evaluate(() => window.location.assign('./overlays/elsewhere.html')).catch(() => {});
  await launcher.evaluate(() => window.location.assign('https://example.com/gone')).catch(() => {});
  const readOpenedLinks = () =>
    openedApp.app.evaluate((electron) => (electron as unknown as Recorder).recorded.opened.toSorted());
  await expect
    .poll(readOpenedLinks)
    .toEqual(['HTTPS://example.com/asked', 'https://example.com/gone', 'https://example.com/new']);
  expect(launcher.url()).toBe(previousUrl);
  expect(await launcher.evaluate(() => typeof window.api)).toBe('object');
  expect(openedApp.app.windows()).toHaveLength(windowCount);
});

test('frames inside the launcher page have no bridge', async () => {
  const bridgeTypes = await launcher.evaluate(async () => {
    const iframe = document.createElement('iframe');
    iframe.srcdoc = '<p>widget';
    document.body.append(iframe);
    await new Promise((resolve) => iframe.addEventListener('load', resolve));
    const { api, gameAPI, desktop } = iframe.contentWindow as Window;
    iframe.remove();
    return [typeof api, typeof gameAPI, typeof desktop];
  });
  expect(bridgeTypes).toEqual(['undefined', 'undefined', 'undefined']);
});
