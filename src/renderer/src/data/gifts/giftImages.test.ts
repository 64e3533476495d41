// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { BINDING_OFF } from '../../../../shared/bindingValue.ts';
import type { GiftImagesMessage } from '../../../../shared/records/bindings.ts';
import { sendGiftImagesAfterStart } from './giftImages.ts';

test('a game that has started hears twice which gift fires each action, unless it stops before', async () => {
  vi.useFakeTimers();
  const sent: [ms: number, images: Record<string, string>][] = [];
  const startedAt = Date.now();
  const send = (_channel: string, { images }: GiftImagesMessage) => {
    const names = Object.entries(images).map(([id, { name }]) => [id, name] as const);
    sent.push([Date.now() - startedAt, Object.fromEntries(names)]);
  };
  const bindings = { boulder: 5487, ufo: BINDING_OFF, cheer: { type: 'follow' }, meteor: 31 };
  Object.assign(window, {
    api: { getGiftBindings: () => Promise.resolve(bindings) },
    desktop: { ipc: { send } },
  });
  const stop = sendGiftImagesAfterStart('crosswalk-caper');
  await vi.advanceTimersByTimeAsync(20_000);
  const images = { bird: 'Rose', boulder: 'Finger Heart', train: 'Boxing Gloves' };
  expect(sent).toEqual([
    [4_000, images],
    [12_000, images],
  ]);
  stop();
  sendGiftImagesAfterStart('crosswalk-caper')();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(sent).toHaveLength(2);
  vi.useRealTimers();
});
