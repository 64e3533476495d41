import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { frameOf } from './frameOf.ts';
import { type OnBadLines, openOnBadLines } from './openOnBadLines.ts';

let stream: OnBadLines | undefined;
afterEach(async () => {
  await stream?.close();
  stream = undefined;
});

const SECONDS = 25;
const SCENE = {
  auction: `secs=${SECONDS}&snipe=0&gap=60&ka=auction`,
  gift_vote: `secs=${SECONDS}&gap=60&mode=coins&a1=vote&a2=vote`,
  tug_war: `secs=${SECONDS}&restart=60000&aa=tug&ab=tug`,
  gift_race: 'goal=100000&wait=0',
};

async function read(surface: Page, kind: string, name: string) {
  const frame = await frameOf(surface, `${kind}.html`);
  return frame.evaluate(
    (look) => (window as unknown as Record<string, () => Record<string, unknown>>)[look]?.() ?? {},
    name,
  );
}

/** What viewers have given to each, and who has won. */
async function look(surface: Page) {
  const [auction, vote, tug, race] = await Promise.all([
    read(surface, 'auction', '__auction'),
    read(surface, 'gift_vote', '__vote'),
    read(surface, 'tug_war', '__tug'),
    read(surface, 'gift_race', '__race'),
  ]);
  return {
    auction: [auction.state, auction.bids],
    vote: [vote.state, vote.scores],
    tug: [tug.state, tug.a],
    race: (race.lanes as ({ who: string } | null)[] | undefined)?.flatMap((lane) => lane?.who ?? []),
  };
}

test('bids, votes, teams and racers come back with what was hidden or behind another scene, and each end is paid once', async () => {
  stream = await openOnBadLines(SCENE);
  const { journey, showIn, ran } = stream;
  const capture = await stream.openCapture();
  const source = await stream.openSource('local');
  await stream.connect();
  for (const surface of [capture, source]) await look(surface);
  journey.services.control.actInRoom({ do: 'gift', gift: 5655, from: 'rui.pt', count: 20 });
  journey.services.control.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei', count: 5 });
  const given = {
    auction: ['live', ['rui.pt:20', 'wei.wei:5']],
    vote: ['live', [25, 0]],
    tug: ['live', 25],
    race: ['rui.pt', 'wei.wei'],
  };
  for (const surface of [capture, source]) await expect.poll(() => look(surface)).toEqual(given);

  const isEmpty = (surface: Page) =>
    expect.poll(() => surface.frames().filter((one) => one.url().includes('auction'))).toEqual([]);
  await showIn(['window', 'link'], false);
  for (const surface of [capture, source]) await isEmpty(surface);
  await showIn(['window', 'link'], true);
  for (const surface of [capture, source]) await expect.poll(() => look(surface)).toEqual(given);

  const turnTo = (gameId: string) =>
    journey.page.evaluate((id) => window.desktop?.ipc.send('studio:open-overlay', { gameId: id }), gameId);
  await turnTo('custom');
  await isEmpty(capture);
  await turnTo('ollies-stack');
  await frameOf(capture, 'tower_wins');
  await showIn(['window'], true);
  await expect.poll(() => look(capture)).toEqual(given);

  await showIn(['window'], false);
  const won = { ...given, auction: ['sold', given.auction[1]], vote: ['end', [25, 0]], tug: ['end', 25] };
  await expect.poll(() => look(source)).toEqual(won);
  const paid = { auction: 1, vote: 1, tug: 1 };
  await expect.poll(() => ran(Object.keys(paid))).toEqual(paid);
  await showIn(['window'], true);
  await expect.poll(() => look(capture)).toEqual(won);
  expect(await ran(Object.keys(paid))).toEqual(paid);
});

test('a source that misses the last bids and votes pays no loser', async () => {
  stream = await openOnBadLines({
    auction: 'secs=12&snipe=0&gap=60&ka=auction',
    gift_vote: 'secs=12&gap=60&mode=coins&a1=loser&a2=winner',
  });
  const { journey, lines, openSource, connect, ran } = stream;
  const states = async (surface: Page) => [
    (await read(surface, 'auction', '__auction')).state,
    (await read(surface, 'gift_vote', '__vote')).state,
  ];
  // Of two copies, the game listens to the older one.
  const sources = [await openSource('local'), await openSource('local')];
  for (const source of sources) await states(source);
  await connect();
  journey.services.control.actInRoom({ do: 'gift', gift: 5655, from: 'rui.pt', count: 5 });
  for (const source of sources) await expect.poll(() => states(source)).toEqual(['live', 'live']);
  const line = lines.at(-2)!;
  line.cut();
  journey.services.control.actInRoom({ do: 'gift', gift: 5269, from: 'wei.wei', count: 40 });
  for (const source of sources) await expect.poll(() => states(source)).toEqual(['sold', 'end']);
  const paid = { auction: 1, loser: 0, winner: 1 };
  await expect.poll(() => ran(Object.keys(paid))).toEqual(paid);
  line.mend();
  // The launcher has answered it.
  for (const kind of ['auction', 'gift_vote']) {
    const frame = await frameOf(sources[0]!, `${kind}.html`);
    await frame.waitForSelector('.wk-ingame.on', { state: 'attached' });
  }
  expect(await ran(Object.keys(paid))).toEqual(paid);
});
