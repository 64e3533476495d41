// Measures the replacement for Electron in `local/desktop`: messages between pages and the main process, and
// opening the launcher's window. The baselines are the same messages without the replacement, and a blank
// window.
import { resolve } from 'node:path';
import type { WebContents } from 'electron';
import { type OpenedApp, openApp } from '../tests/desktop/openApp.ts';
import { reportResult } from './measure/reportResult.ts';

/** How often each window is opened, in turns. The best times count: other programs can only make them slower. */
const ROUNDS = 9;
const MESSAGES = 40_000;

const LAUNCHER = { page: resolve('out/renderer/index.html'), preload: resolve('out/bridge/bridge.cjs') };

/** How long it takes to create a window and draw its first frame, in ms. */
const measureFirstFrame = ({ app }: OpenedApp, launcher: typeof LAUNCHER | null) =>
  app.evaluate(async ({ BrowserWindow }, files) => {
    const start = performance.now();
    const webPreferences = files ? { preload: files.preload } : {};
    const window = new BrowserWindow({ show: false, width: 1480, height: 860, webPreferences });
    const painted = new Promise((done) => window.once('ready-to-show', () => done(null)));
    const loaded = files
      ? window.loadFile(files.page)
      : window.loadURL('data:text/html,<body style="background: teal">');
    await painted;
    const frameMs = performance.now() - start;
    await loaded;
    window.destroy();
    return frameMs;
  }, launcher);

/**
 * What `WebContents` has only in the replacement for Electron: direct access to the browser's debugging
 * protocol.
 */
type ReplacementContents = WebContents & {
  getDevToolsSession(): Promise<{
    send(method: string, params?: object): Promise<{ result: { value: unknown } }>;
    post(method: string, params: object): void;
    on(event: string, listener: (params: { name: string }) => void): void;
  }>;
};

/**
 * The baseline: how long the browser itself needs to pass all messages from the page to the main process and
 * back, without the replacement for Electron, in ms.
 */
const measureBaseline = ({ app }: OpenedApp) =>
  app.evaluate(async ({ webContents }, count) => {
    const session = await (webContents.getAllWebContents()[0] as ReplacementContents).getDevToolsSession();
    await session.send('Runtime.addBinding', { name: 'sendToMain' });
    const evaluate = (expression: string) =>
      session.send('Runtime.evaluate', { expression, awaitPromise: true });
    let receivedCount = 0;
    const allReceived = new Promise((done) =>
      session.on(
        'Runtime.bindingCalled',
        ({ name }) => name === 'sendToMain' && ++receivedCount === count && done(null),
      ),
    );
    const start = performance.now();
    void evaluate(
      `for (let n = 0; n < ${count}; n++) sendToMain(JSON.stringify(['count', n, { gift: 'rose' }]))`,
    );
    await allReceived;
    const toMain = performance.now() - start;

    await evaluate(
      `receivedCount = 0; allReceived = new Promise((done) => (receive = () => ++receivedCount === ${count} && done())); 0`,
    );
    const { result } = await session.send('Runtime.evaluate', { expression: 'globalThis' });
    const { objectId } = result as unknown as { objectId: string };
    const secondStart = performance.now();
    for (let n = 0; n < count; n++) {
      const value = JSON.stringify(['count', n, { gift: 'rose' }]);
      session.post('Runtime.callFunctionOn', {
        functionDeclaration: 'function (text) { receive(JSON.parse(text)); }',
        objectId,
        arguments: [{ value }],
      });
    }
    await evaluate('allReceived');
    return { toMain, toPage: performance.now() - secondStart };
  }, MESSAGES);

/** The time for all messages, in ms, through the preload script and `ipcMain`, as the launcher's pages send them. */
const measureMessages = ({ app }: OpenedApp) =>
  app.evaluate(async ({ ipcMain, webContents }, count) => {
    const page = webContents.getAllWebContents()[0]!;
    let receivedCount = 0;
    const allReceived = new Promise((done) =>
      ipcMain.on('count', () => ++receivedCount === count && done(null)),
    );
    const start = performance.now();
    void page.executeJavaScript(`for (let n = 0; n < ${count}; n++) api.send('count', n, { gift: 'rose' })`);
    await allReceived;
    const toMain = performance.now() - start;

    const pageIsDone = new Promise((done) => ipcMain.once('done', done));
    await page.executeJavaScript(`{
      let receivedCount = 0;
      api.on('count', () => ++receivedCount === ${count} && api.send('done'));
    }`);
    const secondStart = performance.now();
    // Send small groups of messages, as live events arrive. Otherwise the result would be better than in real
    // use, because messages that are sent together are packed together.
    for (let n = 0; n < count; n++) {
      page.send('count', n, { gift: 'rose' });
      if (n % 10 === 0) await new Promise(setImmediate);
    }
    await pageIsDone;
    return { toMain, toPage: performance.now() - secondStart };
  }, MESSAGES);

const opened = await openApp({ projectFolder: 'tests/desktop/fixture' });
try {
  await (await opened.app.firstWindow()).waitForSelector('h1');
  const [baseline, measured] = [await measureBaseline(opened), await measureMessages(opened)];
  for (const [direction, title] of [
    ['toMain', 'pages to the main process'],
    ['toPage', 'the main process to pages'],
  ] as const) {
    reportResult(`desktop: ${MESSAGES} messages from ${title} take`, {
      value: measured[direction],
      limit: 2000,
      baseline: { 'without the preload script': baseline[direction] },
    });
  }

  const times = { blank: [] as number[], launcher: [] as number[] };
  for (let round = 0; round < ROUNDS; round++) {
    times.blank.push(await measureFirstFrame(opened, null));
    times.launcher.push(await measureFirstFrame(opened, LAUNCHER));
  }
  const [blank, launcher] = [Math.min(...times.blank), Math.min(...times.launcher)];
  reportResult("desktop: the launcher's window draws its first frame after", {
    value: launcher,
    limit: 1.5 * blank,
    baseline: { 'a blank window': blank },
  });
} finally {
  await opened.close();
}
