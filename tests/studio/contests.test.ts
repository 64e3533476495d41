import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import { type StreamWithOutages, startStreamWithOutages } from './streamWithOutages.ts';

let stream: StreamWithOutages | undefined;
afterEach(async () => {
  await stream?.close();
  stream = undefined;
});

const ROUND_SECONDS = 25;
const WIDGETS = {
  auction: `secs=${ROUND_SECONDS}&snipe=0&gap=60&ka=auction`,
  gift_vote: `secs=${ROUND_SECONDS}&gap=60&mode=coins&a1=vote&a2=vote`,
  tug_war: `secs=${ROUND_SECONDS}&restart=60000&aa=tug&ab=tug`,
  gift_race: 'goal=100000&wait=0',
};

async function readDebugState(surface: Page, kind: string, functionName: string) {
  const frame = await findWidgetFrame(surface, `${kind}.html`);
  return frame.evaluate(
    (name) => (window as unknown as Record<string, () => Record<string, unknown>>)[name]?.() ?? {},
    functionName,
  );
}

/** Reads the state of each widget: what viewers have given, and who has won. */
async function readContests(surface: Page) {
  const [auction, vote, tug, race] = await Promise.all([
    readDebugState(surface, 'auction', '__auction'),
    readDebugState(surface, 'gift_vote', '__vote'),
    readDebugState(surface, 'tug_war', '__tug'),
    readDebugState(surface, 'gift_race', '__race'),
  ]);
  return {
    auction: [auction.state, auction.bids],
    vote: [vote.state, vote.scores],
    tug: [tug.state, tug.a],
    race: (race.lanes as ({ who: string } | null)[] | undefined)?.flatMap((lane) => lane?.who ?? []),
  };
}

test('bids, votes, teams and racers survive when the widgets are hidden or another scene is shown, and each result fires once', async () => {
  stream = await startStreamWithOutages(WIDGETS);
  const { launcherWithServices, setWidgetsVisible, countFiredActions } = stream;
  const capture = await stream.openCaptureWindow();
  const source = await stream.openWebSource('local');
  await stream.connectToRoom();
  for (const surface of [capture, source]) await readContests(surface);
  launcherWithServices.services.testControls.actInRoom({ do: 'gift', gift: 5655, from: 'rui.pt', count: 20 });
  launcherWithServices.services.testControls.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei', count: 5 });
  const expectedState = {
    auction: ['live', ['rui.pt:20', 'wei.wei:5']],
    vote: ['live', [25, 0]],
    tug: ['live', 25],
    race: ['rui.pt', 'wei.wei'],
  };
  for (const surface of [capture, source])
    await expect.poll(() => readContests(surface)).toEqual(expectedState);

  const expectNoWidgets = (surface: Page) =>
    expect.poll(() => surface.frames().filter((frame) => frame.url().includes('auction'))).toEqual([]);
  await setWidgetsVisible(['window', 'link'], false);
  for (const surface of [capture, source]) await expectNoWidgets(surface);
  await setWidgetsVisible(['window', 'link'], true);
  for (const surface of [capture, source])
    await expect.poll(() => readContests(surface)).toEqual(expectedState);

  const openCaptureWindow = (gameId: string) =>
    launcherWithServices.page.evaluate(
      (id) => window.desktop?.ipc.send('studio:open-overlay', { gameId: id }),
      gameId,
    );
  await openCaptureWindow('custom');
  await expectNoWidgets(capture);
  await openCaptureWindow('ollies-stack');
  await findWidgetFrame(capture, 'tower_wins');
  await setWidgetsVisible(['window'], true);
  await expect.poll(() => readContests(capture)).toEqual(expectedState);

  await setWidgetsVisible(['window'], false);
  const finalState = {
    ...expectedState,
    auction: ['sold', expectedState.auction[1]],
    vote: ['end', [25, 0]],
    tug: ['end', 25],
  };
  await expect.poll(() => readContests(source)).toEqual(finalState);
  const expectedActions = { auction: 1, vote: 1, tug: 1 };
  await expect.poll(() => countFiredActions(Object.keys(expectedActions))).toEqual(expectedActions);
  await setWidgetsVisible(['window'], true);
  await expect.poll(() => readContests(capture)).toEqual(finalState);
  expect(await countFiredActions(Object.keys(expectedActions))).toEqual(expectedActions);
});

test('a web source that misses the last bids and votes doesn’t fire the wrong action', async () => {
  stream = await startStreamWithOutages({
    auction: 'secs=12&snipe=0&gap=60&ka=auction',
    gift_vote: 'secs=12&gap=60&mode=coins&a1=loser&a2=winner',
  });
  const { launcherWithServices, breakableProxies, openWebSource, connectToRoom, countFiredActions } = stream;
  const readStates = async (surface: Page) => [
    (await readDebugState(surface, 'auction', '__auction')).state,
    (await readDebugState(surface, 'gift_vote', '__vote')).state,
  ];
  // Open each widget twice. The launcher only accepts the requests of the copy that was opened first. This
  // copy's connection fails below.
  const sources = [await openWebSource('local'), await openWebSource('local')];
  for (const source of sources) await readStates(source);
  await connectToRoom();
  launcherWithServices.services.testControls.actInRoom({ do: 'gift', gift: 5655, from: 'rui.pt', count: 5 });
  for (const source of sources) await expect.poll(() => readStates(source)).toEqual(['live', 'live']);
  const oldestProxy = breakableProxies.at(-2)!;
  oldestProxy.interrupt();
  launcherWithServices.services.testControls.actInRoom({
    do: 'gift',
    gift: 5269,
    from: 'wei.wei',
    count: 40,
  });
  for (const source of sources) await expect.poll(() => readStates(source)).toEqual(['sold', 'end']);
  const paid = { auction: 1, loser: 0, winner: 1 };
  await expect.poll(() => countFiredActions(Object.keys(paid))).toEqual(paid);
  oldestProxy.restore();
  // Wait until the launcher has replied to the widget's request.
  for (const kind of ['auction', 'gift_vote']) {
    const frame = await findWidgetFrame(sources[0]!, `${kind}.html`);
    await frame.waitForSelector('.wk-ingame.on', { state: 'attached' });
  }
  expect(await countFiredActions(Object.keys(paid))).toEqual(paid);
});
