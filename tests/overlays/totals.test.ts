/*
 * Checks that widgets in a web source keep their totals when a new scene with another color
 * replaces their frames in the middle of a series of events. One browser page and one server serve
 * all three groups of widgets. Each run shows a red scene, sends the first half of the events,
 * switches to a green scene, and sends the second half at once. The texts in the green frames must
 * then cover both halves. The color in a frame's URL tells the two generations of frames apart.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { SceneElementWithUrl } from '../../src/shared/records/studio.ts';
import { releaseBrowserContexts, openPageWithoutDrawingAndSound } from '../browser.ts';
import { gift, streak } from './gifts.ts';
import { startTestWidgetServer } from './startTestWidgetServer.ts';

/**
 * For each widget: its settings, a selector for the elements that show its totals, and their text at the end
 * of the test.
 */
const WIDGETS: Readonly<Record<string, { query?: string; selector: string; expectedText: string }>> = {
  gift_leaderboard: { selector: '.row bdi,.score', expectedText: '@mia 100 @kayla 10' },
  like_leaderboard: { selector: '.row bdi,.score', expectedText: '@lou 9' },
  goal: { query: 'source=diamonds&goal=50', selector: '.round,.count', expectedText: 'ROUND3 10/50' },
  like_meter: { query: 'goal=20', selector: '.count', expectedText: '9/20' },
  best_gift: { selector: '.words', expectedText: '@miaRose100' },
  top_streak: { selector: '.words', expectedText: '@kaylaRose×10' },
  last_event: { query: 'source=topgifter', selector: '.words', expectedText: '@mia100' },
  event_feed: { selector: '.row', expectedText: '@kaylaRose×10 @miaRose×1' },
  stats_panel: { query: 'show=gifts,diamonds', selector: '.number', expectedText: '11 110' },
  hype_meter: { query: 'goal=200&decay=0&likes=0', selector: '.level', expectedText: 'LV3' },
  tower_wins: { selector: '.tally', expectedText: '2/10' },
  steps_wins: { selector: '.tally', expectedText: '2/10' },
  team_wins: { selector: '.tally', expectedText: '2 0' },
  gift_board: { query: 'g1=5655&g2=5655&g3=7', selector: '.turned .who', expectedText: '@mia @kayla' },
  gift_jar: { selector: '.count', expectedText: '11/60' },
  boss_battle: { query: 'hp=105', selector: '.badge b,.hp', expectedText: '153/158 2' },
  throne: { selector: '.banner bdi,.challenger .coins', expectedText: '@mia 10' },
  aquarium: { selector: '.cnt', expectedText: '110' },
  combo_meter: { selector: '.best b,.best bdi', expectedText: 'x10 @kayla' },
  like_hearts: { query: 'count=on', selector: '.count', expectedText: '9' },
  gift_vote: { query: 'secs=0&mode=coins', selector: '.foot .line', expectedText: '110TOTAL' },
};
/**
 * The order of the keys decides which group a widget is tested in. The groups start at 0, 7 and 14
 * and take seven each, so they cover 21 entries. A 22nd one needs another start index below.
 */
const KINDS = Object.keys(WIDGETS);

let server: Awaited<ReturnType<typeof startTestWidgetServer>>;
let webSource: Page;
beforeAll(async () => {
  server = await startTestWidgetServer('out/renderer/overlays');
  webSource = await openPageWithoutDrawingAndSound({ viewport: { width: 400, height: 300 } });
  await webSource.goto(`${server.url}/overlay?t=abc`);
});
// An open web source holds an event stream to the server, so the pages go first and the server
// last.
afterAll(async () => {
  await releaseBrowserContexts();
  server.close();
});

/**
 * The ID stays the same across colors, so the second scene contains the same elements with a
 * changed URL. The position in the list gives a grid of three columns: index 4 lands at x = 265, y
 * = 300.
 */
const createScene = (kinds: readonly string[], color: string): SceneElementWithUrl[] =>
  kinds.map((kind, i) => ({
    id: kind,
    name: kind,
    src: `/w/${kind}.html?${WIDGETS[kind]?.query ?? ''}&color=%23${color}&t=abc`,
    x: (i % 3) * 265,
    y: Math.floor(i / 3) * 300,
    width: 260,
    height: 243,
    nativeWidth: 460,
    nativeHeight: 430,
  }));

/** Returns the totals that the widgets with this color show, or "loading". */
const readDisplays = (color: string) =>
  webSource.evaluate(
    ([frameColor, widgets]) => {
      // The color is part of each frame's URL (`%23ff0000`), so this leaves out frames of the
      // other generation.
      const frames = [...document.querySelectorAll<HTMLIFrameElement>(`iframe[src*="${frameColor}"]`)];
      const entries = frames.map(({ src, contentDocument }) => {
        const kind = /(\w+)\.html/.exec(src)?.[1] ?? '';
        const selector = widgets[kind]?.selector ?? '';
        // Check the URL, too: a new frame first contains an empty document, which also counts as complete.
        if (contentDocument?.URL !== src || contentDocument.readyState !== 'complete')
          return [kind, 'loading'];
        const texts = [...contentDocument.querySelectorAll<HTMLElement>(selector)]
          .filter((element) => !element.hidden)
          .map(({ textContent }) => textContent.replaceAll(/\s/g, ''));
        return [kind, texts.join(' ')];
      });
      return Object.fromEntries(entries) as Record<string, string>;
    },
    [color, WIDGETS] as const,
  );

test.each([0, 7, 14])(
  'widgets keep their totals when a setting changes (seven widgets from number %i on)',
  async (firstIndex) => {
    const kinds = KINDS.slice(firstIndex, firstIndex + 7);
    // Nothing may be sent before the page listens. The size of 1 also shows that a single stream
    // serves the whole page.
    await expect.poll(() => server.eventStreams.size).toBe(1);
    server.showScene(createScene(kinds, 'ff0000'));
    await expect
      .poll(async () => Object.values(await readDisplays('ff0000')).filter((text) => text !== 'loading'))
      .toHaveLength(kinds.length);
    const sendGift = (event: object) => server.sendMessage('tiktok:gift', event);
    // The total of 0 contradicts the count on purpose of the comparison: the expected 9 can only
    // come from adding the counts 4 and 5.
    const sendLikes = (count: number) =>
      server.sendMessage('tiktok:like', { sender: 'lou', count, totalLikeCount: 0 });
    const sendWins = () => {
      server.sendMessage('tower:win', {});
      server.sendMessage('bridge:win', { side: 0, teams: [] });
    };
    // The streak is cut in half by the scene change. With one gift of 100 coins and ten roses, the
    // totals are 11 gifts and 110 coins, so a goal of 50 is in round 3 at 10/50.
    const roses = streak(10);
    for (const event of [gift({ sender: 'mia', coins: 100 }), ...roses.slice(0, 5)]) sendGift(event);
    sendLikes(4);
    sendWins();

    // There is no wait after this call, so the following events can arrive while the new frames
    // are still loading. They must be neither lost nor counted twice.
    server.showScene(createScene(kinds, '00ff00'));
    for (const rose of roses.slice(5)) sendGift(rose);
    sendLikes(5);
    sendWins();
    const expected = Object.fromEntries(kinds.map((kind) => [kind, WIDGETS[kind]?.expectedText]));
    // A frame that still loads reports "loading", which matches no expected text, so polling goes
    // on until every widget of the group is ready and correct.
    await expect.poll(() => readDisplays('00ff00'), { interval: 300 }).toEqual(expected);
  },
);
