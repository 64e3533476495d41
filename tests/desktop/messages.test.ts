import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type OpenedApp, openApp } from './openApp.ts';

type Callback = (...args: unknown[]) => void;
/** What the fixture's preload offers to its pages. */
export interface FixtureApi {
  send(channel: string, ...args: unknown[]): void;
  invoke(channel: string, ...args: unknown[]): Promise<unknown>;
  on(channel: string, callback: Callback): () => void;
  argv: string[];
}
declare const api: FixtureApi;

let opened: OpenedApp;
let page: Page;
beforeAll(async () => {
  opened = await openApp({ project: 'tests/desktop/fixture' });
  page = await opened.app.firstWindow();
  await page.waitForFunction(() => 'api' in globalThis);
});
afterAll(() => opened.close());

test('a page gets answers, and refusals in words that name the channel', async () => {
  const answers = await page.evaluate(async () => {
    const echoed = await api.invoke('echo', new Date(5), new Map([[1, new Uint8Array([7])]]), undefined, NaN);
    const [date, map, missing, notNumber] = echoed as [Date, Map<number, Uint8Array>, undefined, number];
    const reason = (error: unknown) => (error as Error).message;
    return {
      kept: [date.getTime(), map.get(1)?.[0], missing === undefined, Number.isNaN(notNumber)],
      failed: await api.invoke('fail').catch(reason),
      unknown: await api.invoke('nowhere').catch(reason),
    };
  });
  expect(answers).toEqual({
    kept: [5, 7, true, true],
    failed: "Error invoking remote method 'fail': TypeError: no such gift",
    unknown: "Error invoking remote method 'nowhere': Error: No handler registered for 'nowhere'",
  });
});

test('ten thousand messages each way arrive complete and in order', async () => {
  const sent = 10_000;
  await opened.app.evaluate(({ ipcMain }, expected) => {
    const heard: number[] = [];
    ipcMain.on('count', (event, n: number) => {
      heard.push(n);
      if (heard.length < expected) return;
      const inOrder = heard.every((each, index) => each === index);
      for (let index = 0; index < expected; index++) event.sender.send('count', index, inOrder);
    });
  }, sent);
  const result = await page.evaluate(
    (expected) =>
      new Promise((resolve) => {
        const heard: unknown[] = [];
        api.on('count', (n, inOrder) => {
          heard.push(n);
          if (heard.length === expected) resolve([inOrder, heard.every((each, index) => each === index)]);
        });
        for (let index = 0; index < expected; index++) api.send('count', index);
      }),
    sent,
  );
  expect(result).toEqual([true, true]);
});

test('a listener that throws costs nobody else the message', async () => {
  const heard = await page.evaluate(
    () =>
      new Promise((resolve) => {
        api.on('news', () => {
          throw new Error('expected by this test');
        });
        api.on('news', resolve);
        api.send('bounce', 'news', 'heard');
      }),
  );
  expect(heard).toBe('heard');
});

test('page code can call what the preload gave it, and nothing behind that', async () => {
  const heard = await opened.app.evaluateHandle(({ webContents }) => {
    const channels = new Set<string>();
    webContents.getAllWebContents()[0]!.on('ipc-message', (_event, channel) => channels.add(channel));
    return channels;
  });
  const found = await page.evaluate(async () => {
    // A callback runs while the browser passes an event on: the one moment when page code can see the way it took.
    const seen = await new Promise<Event | undefined>((resolve) => {
      api.on('peek', () => resolve(window.event));
      api.send('bounce', 'peek');
    });
    const node = seen?.target;
    for (let id = 0; id < 200; id++) {
      const detail = { kind: 'call', id, args: { value: ['forged'] } };
      node?.dispatchEvent(new CustomEvent('to-preload', { detail }));
    }
    await api.invoke('echo');
    return {
      sawTheWay: node instanceof Element,
      globals: ['require', 'process', 'toHost', 'fromHost', 'preloadOnly'].filter(
        (name) => name in globalThis,
      ),
      frozen: Object.isFrozen(api),
      argv: api.argv.slice(1),
    };
  });
  expect(found).toEqual({ sawTheWay: true, globals: [], frozen: true, argv: ['--marked'] });
  expect(await heard.evaluate((channels) => [...channels])).toEqual(['bounce', 'forged']);
});
