import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type OpenedApp, openApp } from './openApp.ts';

type Callback = (...args: unknown[]) => void;
/** The functions that the test app's preload script offers to its pages. */
export interface FixtureApi {
  send(channel: string, ...args: unknown[]): void;
  invoke(channel: string, ...args: unknown[]): Promise<unknown>;
  on(channel: string, callback: Callback): () => void;
  argv: string[];
}
declare const api: FixtureApi;

let openedApp: OpenedApp;
let page: Page;
beforeAll(async () => {
  openedApp = await openApp({ projectFolder: 'tests/desktop/fixture' });
  page = await openedApp.app.firstWindow();
  await page.waitForFunction(() => 'api' in globalThis);
});
afterAll(() => openedApp.close());

test('a page receives replies, and errors that name the channel', async () => {
  const replies = await page.evaluate(async () => {
    const echoedValues = await api.invoke(
      'echo',
      new Date(5),
      new Map([[1, new Uint8Array([7])]]),
      undefined,
      NaN,
    );
    const [date, map, undefinedValue, notANumber] = echoedValues as [
      Date,
      Map<number, Uint8Array>,
      undefined,
      number,
    ];
    const getMessage = (error: unknown) => (error as Error).message;
    return {
      keptValues: [date.getTime(), map.get(1)?.[0], undefinedValue === undefined, Number.isNaN(notANumber)],
      failReason: await api.invoke('fail').catch(getMessage),
      unknownReason: await api.invoke('nowhere').catch(getMessage),
    };
  });
  expect(replies).toEqual({
    keptValues: [5, 7, true, true],
    failReason: "Error invoking remote method 'fail': TypeError: no such gift",
    unknownReason: "Error invoking remote method 'nowhere': Error: No handler registered for 'nowhere'",
  });
});

test('ten thousand messages in each direction arrive completely and in order', async () => {
  const messageCount = 10_000;
  await openedApp.app.evaluate(({ ipcMain }, expected) => {
    const receivedNumbers: number[] = [];
    ipcMain.on('count', (event, number: number) => {
      receivedNumbers.push(number);
      if (receivedNumbers.length < expected) return;
      const areInOrder = receivedNumbers.every((number, index) => number === index);
      for (let index = 0; index < expected; index++) event.sender.send('count', index, areInOrder);
    });
  }, messageCount);
  const result = await page.evaluate(
    (expected) =>
      new Promise((resolve) => {
        const receivedNumbers: unknown[] = [];
        api.on('count', (number, areInOrder) => {
          receivedNumbers.push(number);
          if (receivedNumbers.length === expected)
            resolve([areInOrder, receivedNumbers.every((number, index) => number === index)]);
        });
        for (let index = 0; index < expected; index++) api.send('count', index);
      }),
    messageCount,
  );
  expect(result).toEqual([true, true]);
});

test('if a listener throws, the other listeners still receive the message', async () => {
  const receivedText = await page.evaluate(
    () =>
      new Promise((resolve) => {
        api.on('news', () => {
          throw new Error('expected by this test');
        });
        api.on('news', resolve);
        api.send('bounce', 'news', 'heard');
      }),
  );
  expect(receivedText).toBe('heard');
});

test('page code can call the preload script’s functions, but can’t reach anything behind them', async () => {
  const receivedChannels = await openedApp.app.evaluateHandle(({ webContents }) => {
    const channels = new Set<string>();
    webContents.getAllWebContents()[0]!.on('ipc-message', (_event, channel) => channels.add(channel));
    return channels;
  });
  const pageAccess = await page.evaluate(async () => {
    // Messages arrive as events of a hidden element. Page code can only get this element from `window.event`,
    // while such an event is being handled. Use it to send forged messages.
    const event = await new Promise<Event | undefined>((resolve) => {
      api.on('peek', () => resolve(window.event));
      api.send('bounce', 'peek');
    });
    const eventTarget = event?.target;
    for (let id = 0; id < 200; id++) {
      const detail = { kind: 'call', id, args: { value: ['forged'] } };
      eventTarget?.dispatchEvent(new CustomEvent('to-preload', { detail }));
    }
    await api.invoke('echo');
    return {
      hasFoundElement: eventTarget instanceof Element,
      globals: ['require', 'process', 'toHost', 'fromHost', 'preloadOnly'].filter(
        (name) => name in globalThis,
      ),
      frozen: Object.isFrozen(api),
      argv: api.argv.slice(1),
    };
  });
  expect(pageAccess).toEqual({ hasFoundElement: true, globals: [], frozen: true, argv: ['--marked'] });
  expect(await receivedChannels.evaluate((channels) => [...channels])).toEqual(['bounce', 'forged']);
});
