import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterEach, expect, test } from 'vitest';
import type { ConnectionStatus, GiftEvent } from '../../src/shared/records/live.ts';
import { frameOf } from '../studio/frameOf.ts';
import { type OnBadLines, openOnBadLines } from '../studio/openOnBadLines.ts';

let stream: OnBadLines | undefined;
afterEach(async () => {
  await stream?.close();
  stream = undefined;
});

const recordOf = (msgId: string) => ({
  common: { msgId },
  giftId: '5655',
  repeatCount: 1,
  gift: { name: 'Rose', type: 0, diamondCount: 1 },
  user: { displayId: 'kim' },
});

test('gifts in a new or a silent room, given before the launcher is back, count once everywhere; whoever connects by hand begins then', async () => {
  stream = await openOnBadLines(
    { gift_leaderboard: '' },
    { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
  );
  const { journey, game, connect } = stream;
  const board = await frameOf(await stream.openCapture(), 'gift_leaderboard.html');

  /** What the next connection begins with, and what happens to this one. */
  const setRoom = (id: string, last: string[], event?: string) =>
    journey.launcher.app.evaluate(
      (_electron, [room, what]) => {
        Object.assign(globalThis, { room });
        if (what) (globalThis as unknown as { happen(event: string): void }).happen(what);
      },
      [{ id, last: last.map(recordOf), refusal: null }, event] as const,
    );
  const heard = <T>(channel: string) =>
    game.evaluate(
      (wanted) =>
        window.received.filter((one) => one.channel === wanted).map(({ payload }) => payload as never),
      channel,
    ) as Promise<T[]>;
  const played = async () => (await heard<GiftEvent>('tiktok:gift')).map(({ msgId }) => msgId);
  const words = async () => (await heard<ConnectionStatus>('tiktok:status')).map(({ status }) => status);

  await setRoom('1', ['before']);
  await connect();
  await setRoom('2', ['first', 'second'], 'disconnected');
  await expect.poll(played).toEqual(['first', 'second']);
  const told = (await words()).length;
  await setRoom('2', ['first', 'second', 'third'], 'silent');
  await expect.poll(played).toEqual(['first', 'second', 'third']);
  expect((await words()).slice(told)).toEqual(['connecting', 'connected']);

  await journey.page.evaluate(() => window.gameAPI?.tiktokDisconnect());
  await expect.poll(words).toHaveLength(told + 3);
  await setRoom('2', ['third', 'between']);
  await connect();
  await setRoom('2', ['third', 'between', 'last'], 'disconnected');
  const all = ['first', 'second', 'third', 'last'];
  await expect.poll(played).toEqual(all);
  await expect.poll(() => board.locator('.score').allInnerTexts()).toEqual(['4']);
  const ingested = () =>
    journey.services.control
      .entries('POST /api/gifts/ingest')
      .flatMap(({ body }) => (body as { events: GiftEvent[] }).events.map(({ msgId }) => msgId));
  await expect.poll(ingested).toEqual(all);
});
