import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { expect } from 'vitest';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import type { StreamWithOutages, WidgetQueries } from './streamWithOutages.ts';
import { startSendingForgedRequests } from './startSendingForgedRequests.ts';

/** Ten roses reach the goal, defeat the boss and win the other contests. */
export const CONTEST_WIDGETS: WidgetQueries = {
  goal: 'source=gifts&goal=10&act=goal',
  boss_battle: 'dmg=gifts&hp=10&grow=100&respawn=2500&ka=boss',
  throne: 'raise=0&decay=100&ta=king',
  auction: 'secs=10&snipe=0&gap=1&ka=sale',
  tug_war: 'secs=8&restart=1500&aa=tug&ab=tug',
};
const ACTION_ID_BY_WIDGET_KIND = {
  goal: 'goal',
  boss_battle: 'boss',
  throne: 'king',
  auction: 'sale',
  tug_war: 'tug',
};
const VIEWERS = [
  { from: 'rui.pt', name: 'Rui' },
  { from: 'wei.wei', name: '薇薇' },
];
/**
 * When a round's outage starts, in ms: before the gifts, while the widgets' clocks run, or right before they
 * end.
 */
const OUTAGE_STARTS_MS = [0, 5000, 9000];
const FORGED_REQUEST_SOURCE = 'stranger';

/**
 * Opens two web sources. In each round, one of them loses its connection for a while, and the streamer
 * changes a setting of every widget. Meanwhile a forger requests the actions before viewers have reached
 * them. In the end, each round's action must have fired once for the viewers.
 */
export async function simulateContestRoundsWithForgedRequests(
  stream: StreamWithOutages,
  { roundCount }: { roundCount: number },
): Promise<void> {
  const { launcherWithServices, game, breakableProxies, openWebSource, connectToRoom, setScene } = stream;
  const sources = [await openWebSource('local'), await openWebSource('web')];
  for (const source of sources)
    for (const kind of Object.keys(CONTEST_WIDGETS)) await findWidgetFrame(source, `${kind}.html`);
  const [, ...sourceProxies] = breakableProxies;
  const forger = startSendingForgedRequests(
    stream,
    { gameId: 'ollies-stack', actionId: 'dud', src: FORGED_REQUEST_SOURCE },
    ACTION_ID_BY_WIDGET_KIND,
  );
  await connectToRoom();
  // At the first event from the room, each widget reports for how long its page has been open. Wait until the
  // launcher has got the reports of the local web source, which is offline in the first round. With a late report,
  // the page would seem to be younger than the first results, and the launcher would run their actions again.
  const reports = Object.keys(CONTEST_WIDGETS).map((kind) =>
    sources[0]!.waitForResponse((response) => response.request().postData()?.includes(`"${kind}:`) ?? false),
  );
  launcherWithServices.services.testControls.actInRoom({ do: 'follow', from: 'rui.pt' });
  await Promise.all(reports);

  const { app } = launcherWithServices.launcher;
  const logFile = join(
    await app.evaluate((electron) => electron.app.getPath('userData')),
    'logs/gift-feed.log',
  );
  /**
   * Lists the actions that the game has played, in order. Only the launcher's log tells who requested each
   * one.
   */
  const listActionsFor = async (isFromSource: (src: string) => boolean) => {
    const acceptedRequests = readFileSync(logFile, 'utf8')
      .split('\n')
      .filter((line) => line.includes('"ev":"widget-fire"') && line.includes('"ok":true'))
      .map((line) => JSON.parse(line) as { src: string });
    const firedActions = await game.evaluate(() =>
      window.received.flatMap(({ channel, payload }) =>
        channel === 'actions:test-fire' ? [payload as { actionId: string; sender?: string }] : [],
      ),
    );
    return firedActions.flatMap(({ actionId, sender = '' }, i) =>
      acceptedRequests[i] && isFromSource(acceptedRequests[i].src) ? [`${actionId} ${sender}`] : [],
    );
  };

  /**
   * Returns how many rounds the auction and the tug of war have ended on each web source. 0 during a round.
   */
  const countEndedRounds = () =>
    Promise.all(
      sources.flatMap((source) =>
        ['auction', 'tug_war'].map(async (kind) => {
          const frame = await findWidgetFrame(source, `${kind}.html`);
          return frame.evaluate(() => {
            const { __auction, __tug } = window as unknown as Record<
              string,
              (() => { state: string; n?: number; round?: number }) | undefined
            >;
            const { state, n, round } = (__auction ?? __tug)!();
            return state === 'idle' ? (n ?? round ?? 0) : 0;
          });
        }),
      ),
    );

  const listActionsForViewers = async () =>
    (await listActionsFor((src) => src !== FORGED_REQUEST_SOURCE)).toSorted();
  const expectedActions: string[] = [];
  for (let round = 0; round < roundCount; round++) {
    const { from, name } = VIEWERS[round % VIEWERS.length]!;
    const proxy = sourceProxies[round % sourceProxies.length]!;
    const outageStartMs = OUTAGE_STARTS_MS[round % OUTAGE_STARTS_MS.length]!;
    const sendGift = () =>
      launcherWithServices.services.testControls.actInRoom({ do: 'gift', gift: 5655, count: 10, from });
    if (outageStartMs > 0) sendGift();
    await wait(outageStartMs);
    proxy.interrupt();
    if (outageStartMs === 0) sendGift();
    await wait(1200);
    await setScene(
      Object.fromEntries(
        Object.entries(CONTEST_WIDGETS).map(([kind, query]) => [kind, `${query}&vol=${round}`]),
      ),
    );
    await wait(1500);
    // The gift decides three contests at once. Keep the web source offline until their actions have run for the
    // other one. The late source then requests the same actions, and they must not run twice.
    const actionsOfGift = ['goal ', `boss ${from}`, `king ${from}`];
    await expect
      .poll(async () => (await listActionsForViewers()).length)
      .toBeGreaterThanOrEqual(expectedActions.length + actionsOfGift.length);
    proxy.restore();
    // Wait until both web sources have ended the round. Otherwise, a late one would count the next gift in this
    // round, and never reach the result of the next one.
    await expect.poll(async () => Math.min(...(await countEndedRounds()))).toBeGreaterThan(round);
    expectedActions.push(...actionsOfGift, `sale ${from}`, `tug ${name}`);
    // Poll, because the launcher writes its log a little later.
    await expect.poll(listActionsForViewers).toEqual(expectedActions.toSorted());
  }
  forger.close();
  expect((await listActionsFor((src) => src === FORGED_REQUEST_SOURCE)).length).toBeGreaterThan(
    expectedActions.length,
  );
}
