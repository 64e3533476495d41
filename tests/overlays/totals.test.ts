import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { SceneItem } from '../../src/shared/records/studio.ts';
import { closeContexts, openBackgroundPage } from '../browser.ts';
import { gift, streak } from './gifts.ts';
import { openLinkServer } from './openLinkServer.ts';

/** The settings of each, the part of the page that tells its totals, and what that must say in the end. */
const WIDGETS: Readonly<Record<string, { query?: string; part: string; shows: string }>> = {
  gift_leaderboard: { part: '.row bdi,.score', shows: '@mia 100 @kayla 10' },
  like_leaderboard: { part: '.row bdi,.score', shows: '@lou 9' },
  goal: { query: 'source=diamonds&goal=50', part: '.round,.count', shows: 'ROUND3 10/50' },
  like_meter: { query: 'goal=20', part: '.count', shows: '9/20' },
  best_gift: { part: '.words', shows: '@miaRose100' },
  top_streak: { part: '.words', shows: '@kaylaRose×10' },
  last_event: { query: 'source=topgifter', part: '.words', shows: '@mia100' },
  event_feed: { part: '.row', shows: '@kaylaRose×10 @miaRose×1' },
  stats_panel: { query: 'show=gifts,diamonds', part: '.number', shows: '11 110' },
  hype_meter: { query: 'goal=200&decay=0&likes=0', part: '.level', shows: 'LV3' },
  tower_wins: { part: '.tally', shows: '2/10' },
  steps_wins: { part: '.tally', shows: '2/10' },
  team_wins: { part: '.tally', shows: '2 0' },
  gift_board: { query: 'g1=5655&g2=5655&g3=7', part: '.turned .who', shows: '@mia @kayla' },
  gift_jar: { part: '.count', shows: '11/60' },
  boss_battle: { query: 'hp=105', part: '.badge b,.hp', shows: '153/158 2' },
  throne: { part: '.banner bdi,.challenger .coins', shows: '@mia 10' },
  aquarium: { part: '.cnt', shows: '110' },
  combo_meter: { part: '.best b,.best bdi', shows: 'x10 @kayla' },
  like_hearts: { query: 'count=on', part: '.count', shows: '9' },
  gift_vote: { query: 'secs=0&mode=coins', part: '.foot .line', shows: '110TOTAL' },
};
const KINDS = Object.keys(WIDGETS);

let server: Awaited<ReturnType<typeof openLinkServer>>;
let source: Page;
beforeAll(async () => {
  server = await openLinkServer('out/renderer/overlays');
  source = await openBackgroundPage({ viewport: { width: 400, height: 300 } });
  await source.goto(`${server.url}/overlay?t=abc`);
});
afterAll(async () => {
  await closeContexts();
  server.close();
});

const sceneOf = (kinds: readonly string[], color: string): SceneItem[] =>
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

/** What the widgets of this color show, once they are there. */
const look = (color: string) =>
  source.evaluate(
    ([wanted, widgets]) => {
      const frames = [...document.querySelectorAll<HTMLIFrameElement>(`iframe[src*="${wanted}"]`)];
      const shown = frames.map(({ src, contentDocument }) => {
        const kind = /(\w+)\.html/.exec(src)?.[1] ?? '';
        const part = widgets[kind]?.part ?? '';
        // A frame begins with an empty document, which is complete.
        if (contentDocument?.URL !== src || contentDocument.readyState !== 'complete')
          return [kind, 'loading'];
        const texts = [...contentDocument.querySelectorAll<HTMLElement>(part)]
          .filter((element) => !element.hidden)
          .map(({ textContent }) => textContent.replaceAll(/\s/g, ''));
        return [kind, texts.join(' ')];
      });
      return Object.fromEntries(shown) as Record<string, string>;
    },
    [color, WIDGETS] as const,
  );

test.each([0, 7, 14])('boards go on from their totals when a setting changes (%i)', async (first) => {
  const kinds = KINDS.slice(first, first + 7);
  await expect.poll(() => server.streams.size).toBe(1);
  server.show(sceneOf(kinds, 'ff0000'));
  await expect
    .poll(async () => Object.values(await look('ff0000')).filter((text) => text !== 'loading'))
    .toHaveLength(kinds.length);
  const give = (event: object) => server.forward('tiktok:gift', event);
  const like = (count: number) => server.forward('tiktok:like', { sender: 'lou', count, totalLikeCount: 0 });
  const win = () => {
    server.forward('tower:win', {});
    server.forward('bridge:win', { side: 0, teams: [] });
  };
  const roses = streak(10);
  for (const event of [gift({ sender: 'mia', coins: 100 }), ...roses.slice(0, 5)]) give(event);
  like(4);
  win();

  server.show(sceneOf(kinds, '00ff00'));
  for (const rose of roses.slice(5)) give(rose);
  like(5);
  win();
  const expected = Object.fromEntries(kinds.map((kind) => [kind, WIDGETS[kind]?.shows]));
  await expect.poll(() => look('00ff00'), { interval: 300 }).toEqual(expected);
});
