import type { BridgeWin } from '../../../src/shared/records/gameMessages.ts';
import type { Situation } from '../filmWidget.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { Thumbnail } from '../createThumbnail.ts';

const TEAMS = [
  { name: 'RED', color: '#e8382f' },
  { name: 'BLUE', color: '#2a6cf0' },
];

const sendWins = async ({ sendEvent, advanceTime }: WidgetPage, sides: readonly BridgeWin['side'][], teams = TEAMS) => {
  for (const side of sides) {
    await advanceTime(1500);
    await sendEvent('onBridgeWin', { side, teams });
  }
};

export const situations: readonly Situation[] = [
  { name: 'the first round', playEvents: (widget) => sendWins(widget, [0]), timesMs: [60, 140, 260, 420, 700, 1300] },
  { name: 'a tie', playEvents: (widget) => sendWins(widget, [0, 1]), timesMs: [60, 200, 420, 900, 1300] },
  {
    name: 'three in a row, four, and out',
    query: { b: 1 },
    async playEvents(widget) {
      await sendWins(widget, [0, 0, 0]);
    },
    timesMs: [100, 300, 1300],
  },
  { name: 'the sixth', playEvents: (widget) => sendWins(widget, [1, 1, 1, 1, 1, 1]), timesMs: [200, 1300] },
  { name: 'the run ends', playEvents: (widget) => sendWins(widget, [0, 0, 0, 1]), timesMs: [100, 250, 1300] },
  {
    name: 'long names and numbers',
    query: { a: 99, b: 1234, live: 'on' },
    playEvents: (widget) =>
      sendWins(
        widget,
        [0],
        [
          { name: 'Die glorreichen Brückenbauer', color: '#ffd400' },
          { name: '<b>فريق</b> 🌊', color: '#0a8f5a' },
        ],
      ),
    timesMs: [1300],
    backdrop: '#fff',
  },
  { name: 'tall', width: 200, height: 900, query: { a: 3 }, playEvents: async () => {}, timesMs: [100] },
  {
    name: 'wide',
    width: 800,
    height: 180,
    query: { a: 3, names: 'off' },
    playEvents: async () => {},
    timesMs: [100],
  },
];

export const thumb: Thumbnail = { query: { a: 3, b: 1 } };
