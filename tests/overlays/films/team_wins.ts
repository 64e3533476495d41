import type { BridgeWin } from '../../../src/shared/records/gameMessages.ts';
import type { Scene } from '../filmWidget.ts';
import type { WidgetPage } from '../openOverlays.ts';
import type { Thumb } from '../photographWidget.ts';

const teams = [
  { name: 'RED', color: '#e8382f' },
  { name: 'BLUE', color: '#2a6cf0' },
];

const win = async ({ say, pass }: WidgetPage, sides: readonly BridgeWin['side'][], named = teams) => {
  for (const side of sides) {
    await pass(1500);
    await say('onBridgeWin', { side, teams: named });
  }
};

export const scenes: readonly Scene[] = [
  { name: 'the first round', play: (widget) => win(widget, [0]), moments: [60, 140, 260, 420, 700, 1300] },
  { name: 'a tie', play: (widget) => win(widget, [0, 1]), moments: [60, 200, 420, 900, 1300] },
  {
    name: 'three in a row, four, and out',
    query: { b: 1 },
    async play(widget) {
      await win(widget, [0, 0, 0]);
    },
    moments: [100, 300, 1300],
  },
  { name: 'the sixth', play: (widget) => win(widget, [1, 1, 1, 1, 1, 1]), moments: [200, 1300] },
  { name: 'the run ends', play: (widget) => win(widget, [0, 0, 0, 1]), moments: [100, 250, 1300] },
  {
    name: 'long names and numbers',
    query: { a: 99, b: 1234, live: 'on' },
    play: (widget) =>
      win(
        widget,
        [0],
        [
          { name: 'Die glorreichen Brückenbauer', color: '#ffd400' },
          { name: '<b>فريق</b> 🌊', color: '#0a8f5a' },
        ],
      ),
    moments: [1300],
    backdrop: '#fff',
  },
  { name: 'tall', width: 200, height: 900, query: { a: 3 }, play: async () => {}, moments: [100] },
  {
    name: 'wide',
    width: 800,
    height: 180,
    query: { a: 3, names: 'off' },
    play: async () => {},
    moments: [100],
  },
];

export const thumb: Thumb = { query: { a: 3, b: 1 } };
