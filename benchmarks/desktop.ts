import { existsSync } from 'node:fs';
import { resolve } from 'node:path';
import type { WebContents } from 'electron';
import { type OpenedApp, openApp } from '../tests/desktop/openApp.ts';

/** Each window is opened this often, in turns; the middle counts. */
const ROUNDS = 9;
const MESSAGES = 40_000;

const LAUNCHER = { page: resolve('out/renderer/index.html'), preload: resolve('out/bridge/bridge.cjs') };

const middle = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)]!;

/** From the wish for a window to its first picture, in ms. */
const firstPaint = ({ app }: OpenedApp, launcher: typeof LAUNCHER | null) =>
  app.evaluate(async ({ BrowserWindow }, files) => {
    const start = performance.now();
    const webPreferences = files ? { preload: files.preload } : {};
    const window = new BrowserWindow({ show: false, width: 1480, height: 860, webPreferences });
    const painted = new Promise((done) => window.once('ready-to-show', () => done(null)));
    const loaded = files
      ? window.loadFile(files.page)
      : window.loadURL('data:text/html,<body style="background: teal">');
    await painted;
    const took = performance.now() - start;
    await loaded;
    window.destroy();
    return took;
  }, launcher);

/** The browser's own way to a page, without any of the host's: what `WebContents` has besides Electron's. */
type HostContents = WebContents & {
  browserSession(): Promise<{
    send(method: string, params?: object): Promise<{ result: { value: unknown } }>;
    post(method: string, params: object): void;
    on(event: string, listener: (params: { name: string }) => void): void;
  }>;
};

/** Messages a second: a page calls one function that the browser passes on, and main calls one in the page. */
const bare = ({ app }: OpenedApp) =>
  app.evaluate(async ({ webContents }, count) => {
    const session = await (webContents.getAllWebContents()[0] as HostContents).browserSession();
    await session.send('Runtime.addBinding', { name: 'bare' });
    const evaluate = (expression: string) =>
      session.send('Runtime.evaluate', { expression, awaitPromise: true });
    let heard = 0;
    const all = new Promise((done) =>
      session.on('Runtime.bindingCalled', ({ name }) => name === 'bare' && ++heard === count && done(null)),
    );
    const start = performance.now();
    void evaluate(`for (let n = 0; n < ${count}; n++) bare(JSON.stringify(['count', n, { gift: 'rose' }]))`);
    await all;
    const up = performance.now() - start;

    await evaluate(
      `heard = 0; all = new Promise((done) => (take = () => ++heard === ${count} && done())); 0`,
    );
    const { result } = await session.send('Runtime.evaluate', { expression: 'globalThis' });
    const { objectId } = result as unknown as { objectId: string };
    const again = performance.now();
    for (let n = 0; n < count; n++) {
      const value = JSON.stringify(['count', n, { gift: 'rose' }]);
      session.post('Runtime.callFunctionOn', {
        functionDeclaration: 'function (text) { take(JSON.parse(text)); }',
        objectId,
        arguments: [{ value }],
      });
    }
    await evaluate('all');
    return { up: (count / up) * 1000, down: (count / (performance.now() - again)) * 1000 };
  }, MESSAGES);

/** The same through preload, context bridge and `ipcMain`, as the launcher's pages send. */
const bridge = ({ app }: OpenedApp) =>
  app.evaluate(async ({ ipcMain, webContents }, count) => {
    const page = webContents.getAllWebContents()[0]!;
    let heard = 0;
    const all = new Promise((done) => ipcMain.on('count', () => ++heard === count && done(null)));
    const start = performance.now();
    void page.executeJavaScript(`for (let n = 0; n < ${count}; n++) api.send('count', n, { gift: 'rose' })`);
    await all;
    const up = performance.now() - start;

    const told = new Promise((done) => ipcMain.once('told', done));
    await page.executeJavaScript(`{
      let heard = 0;
      api.on('count', () => ++heard === ${count} && api.send('told'));
    }`);
    const again = performance.now();
    // In small bursts, as live events arrive: nothing may be gained by sending all at once.
    for (let n = 0; n < count; n++) {
      page.send('count', n, { gift: 'rose' });
      if (n % 10 === 0) await new Promise(setImmediate);
    }
    await told;
    return { up: (count / up) * 1000, down: (count / (performance.now() - again)) * 1000 };
  }, MESSAGES);

const opened = await openApp({ project: 'tests/desktop/fixture' });
try {
  await (await opened.app.firstWindow()).waitForSelector('h1');
  const figure = (value: number) => Math.round(value).toLocaleString('en-US');
  const [plain, own] = [await bare(opened), await bridge(opened)];
  for (const [way, title] of [
    ['up', 'page to main'],
    ['down', 'main to page'],
  ] as const) {
    console.log(
      `Bridge, ${title}: ${figure(own[way])} messages a second; the browser's bare way ${figure(plain[way])} (target 20,000)`,
    );
  }

  if (existsSync(LAUNCHER.page)) {
    const times = { blank: [] as number[], launcher: [] as number[] };
    for (let round = 0; round < ROUNDS; round++) {
      times.blank.push(await firstPaint(opened, null));
      times.launcher.push(await firstPaint(opened, LAUNCHER));
    }
    const [blank, launcher] = [middle(times.blank), middle(times.launcher)];
    console.log(
      `First frame of the launcher's page: ${figure(launcher)} ms, of a blank one ${figure(blank)} ms: ${(launcher / blank).toFixed(2)} times (target 1.5)`,
    );
  } else console.log("First frame: build the launcher's page first (npm run build).");
} finally {
  await opened.close();
}
