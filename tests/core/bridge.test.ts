import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { IN_ELECTRON, type OpenedApp, openApp } from '../desktop/openApp.ts';

const SITE = 'http://site.localhost:1';

let opened: OpenedApp;
let launcher: Page;
let game: Page;

/** A window with the bridge that doesn't say whose page it shows. */
async function openUnnamedPage(): Promise<Page> {
  const [page] = await Promise.all([
    opened.app.waitForEvent('window'),
    opened.app.evaluate(async ({ app, BrowserWindow }) => {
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
  opened = await openApp({ isPackaged: false, env: { ZANDERLOOP_SITE_URL: `${SITE}/` } });
  launcher = await opened.app.firstWindow();
  await launcher.waitForFunction(() => window.api && document.readyState === 'complete');
  game = await openUnnamedPage();
});
afterAll(() => opened?.close());

/** The main process sends a message to this page. */
const tell = async (page: Page, channel: string, ...args: unknown[]) =>
  (await opened.app.browserWindow(page)).evaluate(
    (window, [name, values]) => window.webContents.send(name, ...values),
    [channel, args] as const,
  );

test('the launcher page gets the whole bridge and the addresses of the world outside', async () => {
  expect(await launcher.evaluate(() => window.desktop?.services.siteUrl)).toBe(SITE);
  expect(await launcher.evaluate(() => window.api?.getAppVersion())).toMatch(/^\d+\.\d+\.\d+$/);
  expect(await launcher.evaluate(() => window.api?.puddle.get())).toMatchObject({ windowOpen: false });
  expect(await launcher.evaluate(() => window.api?.mcpGetState())).toMatchObject({ enabled: false });
});

test('a page that does not say who it is gets what games get: no api, no addresses, and no channel but its window’s buttons', async () => {
  const offered = await game.evaluate(() => ({
    api: typeof window.api,
    desktop: Object.keys(window.desktop ?? {}),
    ipc: Object.keys(window.desktop?.ipc ?? {}),
    token: window.gameAPI?.getSessionToken(),
    node: typeof (globalThis as { require?: unknown }).require,
  }));
  expect(offered).toMatchObject({ api: 'undefined', desktop: ['ipc'], ipc: ['send'], node: 'undefined' });

  await game.evaluate(() => {
    window.desktop?.ipc.send('live:auth', 'stolen');
    window.desktop?.ipc.send('minimize-window');
  });
  await expect
    .poll(() =>
      opened.app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().map((w) => w.isMinimized())),
    )
    .toEqual(expect.arrayContaining([true, false]));
  expect(await launcher.evaluate(() => window.desktop?.ipc.invoke('game:session-token'))).toBeNull();
});

test('a game keeps one listener a channel, the launcher page keeps all but those it removes', async () => {
  // One that has never listened, also at a second try.
  const fresh = await openUnnamedPage();
  await tell(fresh, 'tiktok:chat', { comment: 'before it listened' });
  await tell(fresh, 'bindings:updated', { jump: 5655 });
  for (const actionId of ['tnt', 'rain']) await tell(fresh, 'actions:test-fire', { actionId });
  await tell(fresh, 'mcp:call', { id: 'late' });
  await tell(fresh, 'playground:open', { docId: 'stairs' });
  const heard = () => fresh.evaluate(() => (window as unknown as { heard: string[] }).heard);
  await fresh.evaluate(() => {
    const list: string[] = [];
    Object.assign(window, { heard: list });
    window.gameAPI?.onPlaygroundOpen((game) => list.push(JSON.stringify(game)));
  });
  // Once the last one is there, so are those before it.
  await expect.poll(heard).toEqual(['{"docId":"stairs"}']);
  await fresh.evaluate(() => {
    const { heard: list } = window as unknown as { heard: string[] };
    window.gameAPI?.onTiktokChat(() => list.push('chat 1'));
    window.gameAPI?.onTiktokChat(({ comment }) => list.push(`chat 2 ${comment}`));
    window.gameAPI?.onBindingsUpdated(({ jump }) => list.push(`jump ${jump}`));
    window.gameAPI?.onTestAction(({ actionId }) => list.push(actionId));
    window.gameAPI?.onMcpCall(() => list.push('call'));
    window.gameAPI?.onUseItem((item) => list.push(`item 1 ${String(item)}`));
    window.gameAPI?.onUseItem(() => list.push('item 2'));
  });
  await tell(fresh, 'tiktok:chat', { comment: 'ありがとう 🎁' });
  await tell(fresh, 'inventory:use', 'key');
  await expect
    .poll(heard)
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
    const heard: string[] = [];
    Object.assign(window, { heard });
    const remove = window.api?.onCoachCue(() => heard.push('cue 1'));
    window.api?.onCoachCue(() => heard.push('cue 2'));
    remove?.();
    window.api?.onLinkDropped((dropped) => heard.push(`dropped ${dropped.length}`));
    window.desktop?.ipc.on('tiktok:gift', () => heard.push('gift 1'));
    window.gameAPI?.onTiktokGift(() => heard.push('gift 2'));
  });
  for (const channel of ['coach:cue', 'tiktok:gift', 'studio:link-dropped']) await tell(launcher, channel);
  await expect
    .poll(() => launcher.evaluate(() => (window as unknown as { heard: string[] }).heard))
    .toEqual(['cue 2', 'gift 2', 'dropped 0']);
});

test('the launcher’s notices are shown for the launcher page only', async ({ skip }) => {
  skip(IN_ELECTRON, 'Electron keeps no record of the notices that it shows.');
  const notify = (page: Page, title: string) =>
    page.evaluate(
      (text) => window.desktop?.ipc.send('chat:notify', { title: text, body: '', channel: 'help', id: '1' }),
      title,
    );
  const stranger = await openLauncherPageAgain();
  await notify(stranger, 'from elsewhere');
  await stranger.evaluate(() => window.api?.getAppVersion());
  const clicked = launcher.evaluate(() => new Promise((resolve) => window.api?.onChatNotifyClick(resolve)));
  await notify(launcher, 'from the launcher');
  const shown = () =>
    opened.app.evaluate((electron) =>
      (electron as unknown as Recorder).recorded.notifications.map(({ title }) => title),
    );
  await expect.poll(shown).toEqual(['from the launcher']);
  await opened.app.evaluate((electron) =>
    (electron as unknown as Recorder).recorded.notifications[0]?.emit('click'),
  );
  expect(await clicked).toEqual({ channel: 'help', id: '1' });
});

interface Recorder {
  recorded: { notifications: { title: string; emit(event: string): void }[]; opened: string[] };
}

/** The same page with the same bridge in a window that isn't the main one. */
async function openLauncherPageAgain(): Promise<Page> {
  const [page] = await Promise.all([
    opened.app.waitForEvent('window'),
    opened.app.evaluate(async ({ app, BrowserWindow }) => {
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

test('the launcher page stays where it is; web links open in the system’s browser, other links nowhere', async ({
  skip,
}) => {
  skip(IN_ELECTRON, 'Electron keeps no record of the links that it opens.');
  const before = launcher.url();
  const windows = opened.app.windows().length;
  await launcher.evaluate(() => {
    const click = (href: string, target = '') =>
      Object.assign(document.createElement('a'), { href, target }).click();
    click('https://example.com/new', '_blank');
    click('file:///etc/passwd', '_blank');
    window.open('javascript:alert(1)');
    window.api?.openExternal('HTTPS://example.com/asked');
    window.api?.openExternal('file:///etc/passwd');
    window.api?.openExternal('calc.exe');
  });
  await launcher.evaluate(() => window.location.assign('./overlays/elsewhere.html')).catch(() => {});
  await launcher.evaluate(() => window.location.assign('https://example.com/gone')).catch(() => {});
  const opens = () =>
    opened.app.evaluate((electron) => (electron as unknown as Recorder).recorded.opened.toSorted());
  await expect
    .poll(opens)
    .toEqual(['HTTPS://example.com/asked', 'https://example.com/gone', 'https://example.com/new']);
  expect(launcher.url()).toBe(before);
  expect(await launcher.evaluate(() => typeof window.api)).toBe('object');
  expect(opened.app.windows()).toHaveLength(windows);
});

test('frames inside the launcher page have no bridge', async () => {
  const frame = await launcher.evaluate(async () => {
    const inside = document.createElement('iframe');
    inside.srcdoc = '<p>widget';
    document.body.append(inside);
    await new Promise((resolve) => inside.addEventListener('load', resolve));
    const { api, gameAPI, desktop } = inside.contentWindow as Window;
    inside.remove();
    return [typeof api, typeof gameAPI, typeof desktop];
  });
  expect(frame).toEqual(['undefined', 'undefined', 'undefined']);
});
