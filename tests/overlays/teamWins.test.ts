/*
 * Sends `onBridgeWin` events to pages with the `team_wins` widget, lets time pass, and compares
 * what `readDisplay` finds on the page with the expected wins, names, colors, crown and flames.
 * The tests share one browser, which must be open before the first test, but they open their own
 * pages, so no wins leak from one test into another.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { moveStateToPageOfNextStream } from './moveStateToNewPage.ts';
import {
  openWidgetBrowser,
  type WidgetBrowser,
  type WidgetPageOptions,
  type WidgetPage,
} from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('team_wins');
});
afterAll(() => widgetBrowser.close());

const openWidget = (query: WidgetPageOptions['query'] = {}, options: WidgetPageOptions = {}) =>
  widgetBrowser.open('team_wins', { width: 420, height: 180, query, ...options });

/**
 * Turns the page into plain data. A crown counts only if it is on and nothing on the page is
 * tumbling, so a crown that is just falling reads as false. Computed colors come in `rgb()` form,
 * so `#112233` becomes `rgb(17, 34, 51)`.
 */
const readDisplay = ({ page }: WidgetPage) =>
  page.evaluate(() => ({
    halves: [...document.querySelectorAll<HTMLElement>('.half')].map((half) => [
      half.querySelector('.name')?.textContent,
      half.querySelector('.card')?.textContent,
      getComputedStyle(half).backgroundColor,
      half.classList.contains('trails'),
    ]),
    hasCrown: document.querySelector('.crown')?.matches('.on') && !document.querySelector('.tumbles'),
    runs: [...document.querySelectorAll('.flame.lit .run')].map((run) => run.textContent),
  }));

/**
 * The markup in the first name must show up as plain text. The second team has neither a name nor
 * a usable color, so its half keeps `TEAM 2` and blue.
 */
const teams = [
  { name: '<i>Mia</i>', color: '#112233' },
  { name: '', color: 'url(x)' },
];
const BLUE = 'rgb(42, 108, 240)';
const RED = 'rgb(232, 56, 47)';

test.each([{ hasReducedMotion: false }, { hasReducedMotion: true }])(
  'the widget shows the wins, the leader’s crown, a flame for a winning streak, and the game’s team names: %o',
  async (options) => {
    // Side 1 starts ahead with 0:2. Two wins for side 0 make it 2:2, and a tie has no crown. Two
    // more make it 4:2, with the crown back and a streak of four.
    const widget = await openWidget({ b: 2 }, options);
    expect(await readDisplay(widget)).toMatchObject({ hasCrown: true, runs: [] });
    for (let round = 0; round < 2; round++) {
      await widget.sendEvent('onBridgeWin', { side: 0, teams });
      await widget.advanceTime(1500);
    }
    expect(await readDisplay(widget)).toMatchObject({ hasCrown: false, runs: [] });
    // Two wins at the same time both count.
    await widget.sendEvent('onBridgeWin', { side: 0, teams });
    await widget.sendEvent('onBridgeWin', { side: 0, teams });
    await widget.advanceTime(1500);
    expect(await readDisplay(widget)).toEqual({
      halves: [
        ['<i>Mia</i>', '4', 'rgb(17, 34, 51)', false],
        ['TEAM 2', '2', BLUE, true],
      ],
      hasCrown: true,
      runs: ['×4'],
    });
    // One win for the other side ends the streak and puts its flame out, though side 0 still leads
    // by 4:3.
    await widget.sendEvent('onBridgeWin', { side: 1, teams });
    await widget.advanceTime(1500);
    expect((await readDisplay(widget)).runs).toEqual([]);
    expect(widget.errors).toEqual([]);
    expect(await widget.countFramesAndAnimations(5000)).toEqual({ frames: 0, endlessAnimations: 0 });
  },
);

test('what the streamer has switched off doesn’t change with the game', async () => {
  const widget = await openWidget({ a: 1, autowin: 'off', live: 'off', lead: 'off', nameA: 'WE' });
  await widget.sendEvent('onBridgeWin', { side: 0, teams });
  await widget.sendEvent('onBridgeWin', {} as never);
  await widget.advanceTime(1500);
  expect(await readDisplay(widget)).toEqual({
    halves: [
      ['WE', '1', RED, false],
      ['TEAM 2', '0', BLUE, false],
    ],
    hasCrown: false,
    runs: [],
  });
});

test('in the next evening, the wins start anew, but the team names from the game remain', async () => {
  const [oldPage, nextPage] = [await openWidget({ b: 2 }), await openWidget({ b: 2 })];
  for (const side of [0, 1] as const) await oldPage.sendEvent('onBridgeWin', { side, teams });
  await moveStateToPageOfNextStream(oldPage, nextPage);
  // The old page had reached 1:3. The next page shows the 0:2 from its own query instead, and
  // takes over just the names and colors.
  expect((await readDisplay(nextPage)).halves).toEqual([
    ['<i>Mia</i>', '0', 'rgb(17, 34, 51)', true],
    ['TEAM 2', '2', BLUE, false],
  ]);
  expect(nextPage.errors).toEqual([]);
});
