/*
 * Brings goals close to their end or part of the way there, then sends gifts or a follow to move
 * them. The start value in each query sets the distance, so it must be changed together with the
 * events.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a large gift reaches the goal, and the next round begins',
    query: { source: 'diamonds', goal: 2000, start: 1100, wg: 'ollies-stack', act: 'tnt' },
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ coins: 200 }));
      await advanceTime(900);
      // 1100 + 200 + 1000 = 2300 diamonds, which passes the goal of 2000 by 300.
      await sendEvent('onTiktokGift', gift({ coins: 1000 }));
    },
    screenshotTimesMs: [60, 160, 300, 500, 900, 1600, 1900, 2600],
  },
  {
    name: 'a gift adds a fifth of the goal',
    query: { source: 'gifts', goal: 100, start: 12 },
    async playEvents({ sendEvent }) {
      // Moves the count from 12 to 32 of 100, without reaching the goal.
      await sendEvent('onTiktokGift', gift({ count: 20 }));
    },
    screenshotTimesMs: [60, 160, 300, 620, 900, 1600],
  },
  {
    name: 'a follow reaches a static goal',
    query: { source: 'follows', goal: 5, start: 4, mode: 'static' },
    async playEvents({ sendEvent, advanceTime }) {
      // 4 + 1 = 5 meets the goal exactly.
      await sendEvent('onTiktokFollow', { sender: 'mia', nickname: '', profilePicture: '' });
      await advanceTime(300);
    },
    screenshotTimesMs: [300, 4000],
    backdrop: '#fff',
  },
];

export const thumbnail: ThumbnailOptions = { query: { start: 680 }, screenshotTimeMs: 1500 };
