import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterEach, expect, test } from 'vitest';
import type { ConnectionStatus, GiftEvent } from '../../src/shared/records/live.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import { type StreamWithOutages, startStreamWithOutages } from '../studio/streamWithOutages.ts';

let stream: StreamWithOutages | undefined;
afterEach(async () => {
  await stream?.close();
  stream = undefined;
});

const createGiftRecord = (msgId: string) => ({
  common: { msgId },
  giftId: '5655',
  repeatCount: 1,
  gift: { name: 'Rose', type: 0, diamondCount: 1 },
  user: { displayId: 'kim' },
});

test('when the launcher reconnects by itself, missed gifts count once; after connecting by hand, only new gifts count', async () => {
  stream = await startStreamWithOutages(
    { gift_leaderboard: '' },
    { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
  );
  const { launcherWithServices, game, connectToRoom } = stream;
  const leaderboard = await findWidgetFrame(await stream.openCaptureWindow(), 'gift_leaderboard.html');

  /**
   * Prepares the simulated room for the launcher's next connection: the room's id, and the latest gifts,
   * which it sends again to each new connection. `event` ends the current connection.
   */
  const setNextRoom = (id: string, latestGiftIds: string[], event?: string) =>
    launcherWithServices.launcher.app.evaluate(
      (_electron, [room, newEvent]) => {
        Object.assign(globalThis, { room });
        if (newEvent)
          (globalThis as unknown as { emitRoomEvent(event: string): void }).emitRoomEvent(newEvent);
      },
      [{ id, latestGifts: latestGiftIds.map(createGiftRecord), connectError: null }, event] as const,
    );
  const getReceived = <T>(channel: string) =>
    game.evaluate(
      (wantedChannel) =>
        window.received
          .filter((message) => message.channel === wantedChannel)
          .map(({ payload }) => payload as never),
      channel,
    ) as Promise<T[]>;
  const getPlayedGifts = async () => (await getReceived<GiftEvent>('tiktok:gift')).map(({ msgId }) => msgId);
  const getStatuses = async () =>
    (await getReceived<ConnectionStatus>('tiktok:status')).map(({ status }) => status);

  await setNextRoom('1', ['before']);
  await connectToRoom();
  await setNextRoom('2', ['first', 'second'], 'disconnected');
  await expect.poll(getPlayedGifts).toEqual(['first', 'second']);
  const previousCount = (await getStatuses()).length;
  await setNextRoom('2', ['first', 'second', 'third'], 'silent');
  await expect.poll(getPlayedGifts).toEqual(['first', 'second', 'third']);
  expect((await getStatuses()).slice(previousCount)).toEqual(['connecting', 'connected']);

  await launcherWithServices.page.evaluate(() => window.gameAPI?.tiktokDisconnect());
  await expect.poll(getStatuses).toHaveLength(previousCount + 3);
  await setNextRoom('2', ['third', 'between']);
  await connectToRoom();
  await setNextRoom('2', ['third', 'between', 'last'], 'disconnected');
  const countedGifts = ['first', 'second', 'third', 'last'];
  await expect.poll(getPlayedGifts).toEqual(countedGifts);
  await expect.poll(() => leaderboard.locator('.score').allInnerTexts()).toEqual(['4']);
  const getReportedGifts = () =>
    launcherWithServices.services.testControls
      .listRequests('POST /api/gifts/ingest')
      .flatMap(({ body }) => (body as { events: GiftEvent[] }).events.map(({ msgId }) => msgId));
  await expect.poll(getReportedGifts).toEqual(countedGifts);
});
