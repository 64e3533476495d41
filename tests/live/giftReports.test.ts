import { readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterEach, expect, test } from 'vitest';
import { killApp } from '../desktop/openApp.ts';
import {
  installGame,
  launchGame,
  readEventLog,
  startLauncherWithServices,
  type LauncherWithServices,
  fetchAccessToken,
  signInAsStreamer,
  signUp,
} from '../startLauncherWithServices.ts';

let launcherWithServices: LauncherWithServices | undefined;
afterEach(async () => {
  await launcherWithServices?.close();
  launcherWithServices = undefined;
});

const SCRIPTED_ROOM = { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href };

interface ScriptedRoomGlobals {
  room: { id: string; latestGifts: unknown[]; connectError: string | null };
  emitRoomEvent(event: string, record: unknown): void;
}

interface SentGift {
  msgId: string;
  count?: number;
  coins?: number;
  /** The id of the streak that the gift belongs to. Missing for a single gift. */
  streak?: string;
}

const createGiftRecord = ({ msgId, count = 1, coins = 1, streak = '' }: SentGift) => ({
  common: { msgId },
  giftId: '5655',
  groupId: streak,
  repeatCount: count,
  repeatEnd: 0,
  gift: { name: 'Rose', type: streak ? 1 : 0, diamondCount: coins },
  user: { displayId: 'kim' },
});

const sendGifts = ({ launcher }: Pick<LauncherWithServices, 'launcher'>, ...gifts: SentGift[]) =>
  launcher.app.evaluate((_electron, records) => {
    const { emitRoomEvent } = globalThis as unknown as ScriptedRoomGlobals;
    for (const record of records) emitRoomEvent('gift', record);
  }, gifts.map(createGiftRecord));

/** Resolves when the game is running. Its page may still be loading. */
async function startGame(startedLauncher: LauncherWithServices, gameId: string): Promise<void> {
  await installGame(startedLauncher, gameId);
  await launchGame(startedLauncher, gameId);
  const getRunningStatus = () =>
    startedLauncher.page.evaluate(() => window.desktop?.ipc.invoke('get-running-status'));
  await expect.poll(getRunningStatus).toMatchObject({ gameId });
}
async function connectToRoom(startedLauncher: LauncherWithServices): Promise<void> {
  await startedLauncher.page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await expect.poll(() => getConnectionStatus(startedLauncher)).toMatchObject({ status: 'connected' });
}
const getConnectionStatus = ({ page }: LauncherWithServices) =>
  page.evaluate(() => window.desktop?.ipc.invoke('tiktok:get-status'));

interface EarningsRow {
  game_id?: string;
  total_coins: number;
}

async function fetchEarnings(
  { services, token }: Account,
  reportName: 'by_game' | 'summary',
): Promise<EarningsRow[]> {
  const { ZANDERLOOP_ACCOUNTS_URL: accounts = '', ZANDERLOOP_ACCOUNTS_KEY: apikey = '' } =
    services.launcherEnvironment;
  const headers = { apikey, Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' };
  const address = `${accounts}/rest/v1/rpc/gift_earnings_${reportName}`;
  return (await (await fetch(address, { method: 'POST', headers, body: '{}' })).json()) as EarningsRow[];
}
type Account = Pick<LauncherWithServices, 'services' | 'token'>;

/** Returns the diamonds that the account has earned, by game. */
const fetchDiamondsByGame = async (account: Account) =>
  Object.fromEntries(
    (await fetchEarnings(account, 'by_game')).map(({ game_id, total_coins }) => [game_id, total_coins]),
  );
const fetchTotalDiamonds = async (account: Account) =>
  (await fetchEarnings(account, 'summary'))[0]?.total_coins;

/** Resolves when the launcher has saved this unsent gift to its file. */
async function waitUntilSaved({ launcher }: LauncherWithServices, msgId: string): Promise<void> {
  const folder = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const readUnsentGifts = () => readFileSync(join(folder, 'unsent-gifts.json'), 'utf8');
  await expect.poll(readUnsentGifts).toContain(`"${msgId}"`);
}

/** Resolves when the main process has the access token. */
async function setAccessToken({ page }: LauncherWithServices, token: string | null): Promise<void> {
  await page.evaluate((accessToken) => window.desktop?.ipc.send('live:auth', accessToken), token);
  const readToken = () => page.evaluate(() => window.desktop?.ipc.invoke('game:session-token'));
  await expect.poll(readToken).toBe(token);
}

/** Starts another launcher with the same user folder, and signs in. */
async function startAnotherLauncher(startedLauncher: LauncherWithServices): Promise<LauncherWithServices> {
  const newLauncher = await startedLauncher.startAgain();
  await newLauncher.page.getByPlaceholder('Email').waitFor();
  const token = await fetchAccessToken(newLauncher.services);
  await setAccessToken(newLauncher, token);
  return { ...newLauncher, token };
}

test('if the web service fails and the launcher is killed, no gift is lost, and no streak counts twice', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false, env: SCRIPTED_ROOM });
  const { testControls } = launcherWithServices.services;
  testControls.addFault({ on: 'POST /api/gifts/ingest', status: 404, times: 1 });
  testControls.addFault({ on: 'POST /api/gifts/ingest', status: 503, times: 1000 });
  await startGame(launcherWithServices, 'cube-meld');
  await connectToRoom(launcherWithServices);
  await sendGifts(
    launcherWithServices,
    { msgId: 'lion', count: 50, coins: 1000 },
    { msgId: 'r100', count: 100, streak: 'roses' },
  );
  await waitUntilSaved(launcherWithServices, 'r100');
  await killApp(launcherWithServices.launcher);

  const secondLauncher = await startAnotherLauncher(launcherWithServices);
  await startGame(secondLauncher, 'kite-loop');
  await connectToRoom(secondLauncher);
  await sendGifts(secondLauncher, { msgId: 'r300', count: 300, streak: 'roses' });
  testControls.clearFaults();
  await expect
    .poll(() => fetchDiamondsByGame(secondLauncher))
    .toEqual({ 'cube-meld': 50_100, 'kite-loop': 200 });
});

test('two launchers keep all gifts while the web service is down, and the next launcher sends what they have left', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false, env: SCRIPTED_ROOM });
  const { testControls } = launcherWithServices.services;
  testControls.addFault({ on: 'POST /api/gifts/ingest', status: 503, times: 1000 });
  const secondLauncher = await startAnotherLauncher(launcherWithServices);
  for (const [startedLauncher, name] of [
    [launcherWithServices, 'a'],
    [secondLauncher, 'b'],
  ] as const) {
    await connectToRoom(startedLauncher);
    await sendGifts(startedLauncher, ...Array.from({ length: 7_200 }, (_, n) => ({ msgId: `${name}${n}` })));
  }
  await waitUntilSaved(launcherWithServices, 'a7199');
  await waitUntilSaved(secondLauncher, 'b7199');
  await killApp(secondLauncher.launcher);
  const readLog = () => readEventLog(launcherWithServices!);
  await expect.poll(readLog).toContain('"ev":"gift-report","gifts":"kept","status":503');
  testControls.clearFaults();
  // The sum may already be higher, because the first launcher may have sent some gifts of the killed one.
  await expect.poll(() => fetchTotalDiamonds(secondLauncher)).toBeGreaterThanOrEqual(7_200);
  const thirdJourney = await startAnotherLauncher(launcherWithServices);
  await expect.poll(() => fetchTotalDiamonds(thirdJourney)).toBe(14_400);
  await expect.poll(readLog).toContain('"ev":"gift-report","gifts":"sent","status":200');
});

test('each gift is reported for the game, the account and the stream in which it arrived', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false, env: SCRIPTED_ROOM });
  const { services, launcher, page, token } = launcherWithServices;
  await page.evaluate(() => {
    const claims: unknown[] = [];
    Object.assign(window, { claims });
    window.desktop?.ipc.on('live:claim', (claim) => claims.push(claim));
  });
  const otherToken = await signUp(services, { email: 'friend@example.com', password: 'Rose-5655!' });
  await page.evaluate(() => window.desktop?.ipc.invoke('studio:link-start', {}));
  await startGame(launcherWithServices, 'cube-meld');
  await connectToRoom(launcherWithServices);
  await sendGifts(launcherWithServices, { msgId: 'r400', count: 400, streak: 'roses' });
  await page.evaluate(() => window.desktop?.ipc.send('stop-game'));
  const getRunningStatus = () => page.evaluate(() => window.desktop?.ipc.invoke('get-running-status'));
  await expect.poll(getRunningStatus).toMatchObject({ game: false });
  // No game is running now. The next 100 roses of the streak must count anyway, because the overlay is
  // visible.
  await sendGifts(launcherWithServices, { msgId: 'r500', count: 500, streak: 'roses' });
  await startGame(launcherWithServices, 'kite-loop');
  await sendGifts(launcherWithServices, { msgId: 'r510', count: 510, streak: 'roses' });
  await setAccessToken(launcherWithServices, null);
  await sendGifts(launcherWithServices, { msgId: 'r513', count: 513, streak: 'roses' });
  await setAccessToken(launcherWithServices, otherToken);
  await sendGifts(launcherWithServices, { msgId: 'r520', count: 520, streak: 'roses' });
  // The streak has no closing event, so the launcher closes it after 12 seconds. It then reports the streak
  // with the next batch of gifts.
  await expect.poll(() => fetchDiamondsByGame({ services, token: otherToken })).toEqual({ 'kite-loop': 7 });
  await setAccessToken(launcherWithServices, token);
  await expect
    .poll(() => fetchDiamondsByGame({ services, token }))
    .toEqual({ 'cube-meld': 400, 'kite-loop': 13 });
  expect(await fetchTotalDiamonds({ services, token })).toBe(513);

  // Nobody else has claimed the TikTok name, although two accounts have used it in turn.
  expect(await page.evaluate(() => (window as unknown as { claims: object[] }).claims)).toEqual([]);

  // The computer sleeps until the next evening. Then its clock is set back by an hour.
  const getReports = () =>
    services.testControls
      .listRequests('POST /api/gifts/ingest')
      .map(({ body }) => body as { sessionId: string; events: { msgId: string; at: number }[] });
  await launcher.app.evaluate(() => {
    const { room, emitRoomEvent } = globalThis as unknown as ScriptedRoomGlobals;
    room.id = '2';
    const { now } = Date;
    Date.now = () => now() - 3_600_000;
    emitRoomEvent('disconnected', {});
  });
  await expect.poll(() => getConnectionStatus(launcherWithServices!)).toMatchObject({ roomId: '2' });
  await sendGifts(launcherWithServices, { msgId: 'evening' });
  const getSessionId = (id: string) =>
    getReports().find(({ events }) => events.some(({ msgId }) => msgId === id))?.sessionId;
  await expect.poll(() => getSessionId('evening')).toBeTruthy();
  const reportedAt = getReports().at(-1)?.events.at(-1)?.at ?? 0;
  expect(Date.now() - reportedAt).toBeGreaterThan(3_600_000);
  expect(new Set(['r513', 'r520', 'evening'].map(getSessionId)).size).toBe(3);
});

test('if the relay fails, the direct connection takes over at once, and also reports the gifts missed in between', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false, env: SCRIPTED_ROOM });
  const { services, launcher, page } = launcherWithServices;
  await launcher.app.evaluate(() => {
    Object.assign(globalThis, { room: { id: '1', latestGifts: [], connectError: 'Timed out' } });
  });
  await page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await expect
    .poll(() => getConnectionStatus(launcherWithServices!))
    .toMatchObject({ status: 'connected', transport: 'server' });
  const getPresence = () => page.evaluate(() => window.desktop?.ipc.invoke('live:presence-now'));
  const { startedAt } = (await getPresence()) as { startedAt: number };
  expect(startedAt).toBeGreaterThan(0);
  services.testControls.actInRoom({ do: 'gift', gift: 11046, from: 'wei.wei' });
  const { body } = await services.testControls.waitForRequest('POST /api/gifts/ingest');
  const relayedMessageId = (body as { events: SentGift[] }).events[0]!.msgId;
  const latestGifts = [
    { msgId: 'before' },
    { msgId: relayedMessageId, coins: 1000 },
    { msgId: 'missed', coins: 5 },
  ];
  await launcher.app.evaluate((_electron, records) => {
    Object.assign((globalThis as unknown as ScriptedRoomGlobals).room, {
      latestGifts: records,
      connectError: null,
    });
  }, latestGifts.map(createGiftRecord));
  services.testControls.actInRoom({ do: 'relay', says: 'error' });
  await expect
    .poll(() => getConnectionStatus(launcherWithServices!))
    .toMatchObject({ status: 'connected', transport: 'local' });
  await expect.poll(() => fetchTotalDiamonds(launcherWithServices!)).toBe(1_005);
  // `startedAt` must still be the same, except for a few ms: the relay and the launcher have different
  // clocks.
  expect(await getPresence()).toMatchObject({ live: true, startedAt: expect.closeTo(startedAt, -2) });
});

test('a stream with two games and two launchers is a single stream in the account, with a single recap', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false, env: SCRIPTED_ROOM });
  await signInAsStreamer(launcherWithServices);
  const { services, launcher, page } = launcherWithServices;
  await startGame(launcherWithServices, 'cube-meld');
  await connectToRoom(launcherWithServices);
  await sendGifts(launcherWithServices, { msgId: 'first', coins: 100 });
  await page.waitForFunction(() => Object.keys(localStorage).some((key) => key.includes('baseline')));
  services.testControls.pay('streamer@example.com', { tokens: 7 });
  await page.evaluate(() => window.desktop?.ipc.send('stop-game'));
  await expect
    .poll(() => getConnectionStatus(launcherWithServices!))
    .toMatchObject({ status: 'disconnected' });
  await startGame(launcherWithServices, 'kite-loop');
  await connectToRoom(launcherWithServices);
  await sendGifts(launcherWithServices, { msgId: 'second', coins: 20 });
  await waitUntilSaved(launcherWithServices, 'second');
  await killApp(launcher);

  const newLauncher = await launcherWithServices.startAgain();
  await newLauncher.page.getByRole('navigation').waitFor();
  await startGame(newLauncher, 'kite-loop');
  await newLauncher.launcher.app.evaluate(() => {
    const { now } = Date;
    Date.now = () => now() + 37 * 60_000;
  });
  await connectToRoom(newLauncher);
  await sendGifts(newLauncher, { msgId: 'third', coins: 3 });
  await newLauncher.launcher.app.evaluate(() =>
    (globalThis as unknown as ScriptedRoomGlobals).emitRoomEvent('streamEnd', {}),
  );

  const recap = newLauncher.page.getByRole('dialog');
  for (const statistic of ['minutes live37', 'tokens earned+7']) {
    await expect
      .poll(async () => (await recap.locator('dl').innerText()).replaceAll('\n', ''))
      .toContain(statistic);
  }
  await recap.getByRole('button', { name: 'Close' }).click();
  const card = newLauncher.page.getByRole('region', { name: 'Your last stream' });
  await card.getByText('123', { exact: true }).waitFor();
  await card.getByRole('button', { name: 'Analytics' }).click();
  const tableRows = newLauncher.page.getByRole('table').first().getByRole('row');
  await expect
    .poll(() => tableRows.allInnerTexts())
    .toEqual([expect.any(String), expect.stringContaining('123')]);
});
