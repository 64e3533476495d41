// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { BINDING_OFF } from '../../../../shared/bindingValues.ts';
import type { GiftImagesMessage } from '../../../../shared/records/bindings.ts';
import { sendGiftImagesToStartedGame } from './giftImages.ts';

test("the images of the gifts that fire actions are sent twice after a game's start, unless this is cancelled", async () => {
  // Comes before `startedAt` is taken, so that the measured times are on the fake clock and exact.
  vi.useFakeTimers();
  const sentImages: [ms: number, images: Record<string, string>][] = [];
  const startedAt = Date.now();
  const send = (_channel: string, { images }: GiftImagesMessage) => {
    const names = Object.entries(images).map(([id, { name }]) => [id, name] as const);
    sentImages.push([Date.now() - startedAt, Object.fromEntries(names)]);
  };
  // `bird` and `train` are missing here, so their default gifts are expected below. `ufo` is off
  // and `cheer` needs a follow, so neither has a gift image to send.
  const bindings = { boulder: 5487, ufo: BINDING_OFF, cheer: { type: 'follow' }, meteor: 31 };
  Object.assign(window, {
    api: { getGiftBindings: () => Promise.resolve(bindings) },
    desktop: { ipc: { send } },
  });
  const stop = sendGiftImagesToStartedGame('crosswalk-caper');
  // Goes well past the second sending at 12 seconds, to show that no third one follows.
  await vi.advanceTimersByTimeAsync(20_000);
  const images = { bird: 'Rose', boulder: 'Finger Heart', train: 'Boxing Gloves' };
  expect(sentImages).toEqual([
    [4_000, images],
    [12_000, images],
  ]);
  stop();
  // Cancelled before the first 4 seconds have passed, so the count must stay at the 2 messages
  // from the first start.
  sendGiftImagesToStartedGame('crosswalk-caper')();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(sentImages).toHaveLength(2);
  vi.useRealTimers();
});
