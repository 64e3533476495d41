/*
 * Awards rounds to two teams and pictures the score after the last win. A list of sides describes
 * each sequence, which one helper plays; two situations send nothing and show a given score in
 * unusual frames. Side 0 and side 1 follow the order of the teams array.
 */
import type { SpanScrambleRoundWon } from '../../../src/shared/records/gameMessages.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const TEAMS = [
  { name: 'RED', color: '#e8382f' },
  { name: 'BLUE', color: '#2a6cf0' },
];

/**
 * Waits 1500 ms before each win, not after it, so the pictures can catch the last win at its
 * start. Six wins take 6 × 1500 = 9000 ms. An empty list would send nothing.
 */
const sendWins = async (
  { sendEvent, advanceTime }: WidgetPage,
  sides: readonly SpanScrambleRoundWon['side'][],
  teams = TEAMS,
) => {
  for (const side of sides) {
    await advanceTime(1500);
    await sendEvent('onBridgeWin', { side, teams });
  }
};

export const situations: readonly WidgetSituation[] = [
  {
    name: 'the first win',
    playEvents: (widget) => sendWins(widget, [0]),
    screenshotTimesMs: [60, 140, 260, 420, 700, 1300],
  },
  {
    name: 'a tie',
    playEvents: (widget) => sendWins(widget, [0, 1]),
    screenshotTimesMs: [60, 200, 420, 900, 1300],
  },
  {
    name: 'three wins in a row',
    query: { b: 1 },
    async playEvents(widget) {
      await sendWins(widget, [0, 0, 0]);
    },
    screenshotTimesMs: [100, 300, 1300],
  },
  {
    name: 'the sixth win in a row',
    // Five wins precede the one that is pictured.
    playEvents: (widget) => sendWins(widget, [1, 1, 1, 1, 1, 1]),
    screenshotTimesMs: [200, 1300],
  },
  {
    name: 'the other team ends a winning streak',
    // Three wins for side 0 build the streak that the single win of side 1 breaks.
    playEvents: (widget) => sendWins(widget, [0, 0, 0, 1]),
    screenshotTimesMs: [100, 250, 1300],
  },
  {
    name: 'long names and numbers',
    query: { a: 99, b: 1234, live: 'on' },
    // The third argument replaces TEAMS, to show long, mixed and markup-like names beside large
    // scores.
    playEvents: (widget) =>
      sendWins(
        widget,
        [0],
        [
          { name: 'Die glorreichen Brückenbauer', color: '#ffd400' },
          { name: '<b>فريق</b> 🌊', color: '#0a8f5a' },
        ],
      ),
    screenshotTimesMs: [1300],
    backdrop: '#fff',
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: { a: 3 },
    playEvents: async () => {},
    screenshotTimesMs: [100],
  },
  {
    name: 'in a wide frame',
    width: 800,
    height: 180,
    query: { a: 3, names: 'off' },
    playEvents: async () => {},
    screenshotTimesMs: [100],
  },
];

export const thumbnail: ThumbnailOptions = { query: { a: 3, b: 1 } };
