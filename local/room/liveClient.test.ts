/*
 * Runs the practice room's client against local services that start once for all tests, and checks
 * that the launcher gets the events and errors it expects. Each test steers the room through
 * `testControls` while a connection from `newConnection` receives the results over a real socket.
 * The tests share one room, so its state is reset before each of them.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import * as realClient from 'tiktok-live-connector';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { classifyConnectError } from '../../src/main/live/connectErrors.ts';
import { startLocalServices, type LocalServices } from '../services/index.ts';
import { PracticeTikTokRoomConnection } from './liveClient.ts';
import { CONNECT_FAILURES } from './roomEvents.ts';

let dataDir: string;
let services: LocalServices;

beforeAll(async () => {
  dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-room-'));
  services = await startLocalServices({ dataDir });
});
// The test about the end of the stream leaves the room offline. Without this reset, the next test
// couldn't connect.
beforeEach(() => {
  services.testControls.actInRoom({ do: 'start' });
  services.testControls.actInRoom({ do: 'fail', failure: null });
});
afterAll(async () => {
  await services.close();
  rmSync(dataDir, { recursive: true });
});

const newConnection = () =>
  new PracticeTikTokRoomConnection(services.launcherEnvironment.ZANDERLOOP_ROOM_URL ?? '', 'mia.plays');

test('receives messages in the form in which TikTok sends them, and the gift list', async () => {
  const connection = newConnection();
  // Listen before connecting, and send the gift only after `connect` has resolved, so that the
  // event can't be missed.
  const gift = new Promise((resolve) => connection.on('gift', resolve));
  expect(await connection.connect()).toEqual({ roomId: expect.stringMatching(/^\d+$/) as string });
  expect(services.testControls.getRoomState().streamers).toEqual([{ handle: 'mia.plays', way: 'launcher' }]);
  services.testControls.actInRoom({ do: 'gift', gift: 5655, from: 'leonthefox' });
  expect(await gift).toMatchObject({
    giftId: '5655',
    repeatCount: 1,
    repeatEnd: 0,
    user: { displayId: 'leonthefox', nickname: 'Leon' },
    gift: { name: 'Rose', diamondCount: 1, type: 1 },
  });
  // The id is a number in the gift list, but the string '5655' in the gift message above.
  expect(await connection.fetchAvailableGifts()).toContainEqual(
    expect.objectContaining({ id: 5655, name: 'Rose', diamond_count: 1 }),
  );
  connection.disconnect();
});

test('reports the end of the stream before the connection closes, but a lost connection only as closed', async () => {
  // The order matters: after 'drop' the room is still live, so the second round can connect. After
  // 'end' it is offline, which the last check of this test relies on.
  for (const [command, expectedEvents] of [
    ['drop', ['disconnected']],
    ['end', ['streamEnd', 'disconnected']],
  ] as const) {
    const connection = newConnection();
    const events: string[] = [];
    connection.on('streamEnd', () => events.push('streamEnd'));
    const closed = new Promise<void>((resolve) => {
      connection.on('disconnected', () => {
        events.push('disconnected');
        resolve();
      });
    });
    await connection.connect();
    services.testControls.actInRoom({ do: command });
    await closed;
    expect(events).toEqual(expectedEvents);
  }
  await expect(newConnection().connect()).rejects.toThrow("isn't online");
});

test('throws the same errors as the real client, so that the launcher recognizes each', async () => {
  for (const failure of CONNECT_FAILURES) {
    // With `times: 1` the failure is used up by one attempt, so the connection after the loop
    // succeeds without a reset.
    services.testControls.actInRoom({ do: 'fail', failure, times: 1 });
    const error: unknown = await newConnection()
      .connect()
      .catch((reason: unknown) => reason);
    // The errors for 'unknown-name' and 'blocked' contain the same page error, and both are
    // expected to be classified as 'blocked'.
    expect(classifyConnectError(error).kind).toBe(failure === 'unknown-name' ? 'blocked' : failure);
    const { name } = (error as Error).constructor;
    // `Error` and `TypeError` are built into JavaScript. The name of any other class must be an
    // export of the real package.
    expect(['Error', 'TypeError'].includes(name) || name in realClient, name).toBe(true);
  }
  const connection = newConnection();
  await connection.connect();
  connection.disconnect();
});
