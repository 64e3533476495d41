import { readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterEach, expect, test } from 'vitest';
import { startApp } from '../desktop/openApp.ts';
import {
  installGame,
  launchGame,
  startJourney,
  type Journey,
  fetchAccessToken,
  signInAsStreamer,
  signUp,
} from '../startJourney.ts';

let journey: Journey | undefined;
const others: Journey['launcher'][] = [];
afterEach(async () => {
  for (const { close } of others.splice(0)) await close().catch(() => {});
  await journey?.close();
  journey = undefined;
});

const ROOM = { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href };

interface Scripted {
  room: { id: string; last: unknown[]; refusal: string | null };
  happen(event: string, record: unknown): void;
}

interface SentGift {
  msgId: string;
  count?: number;
  coins?: number;
  /** Names a streak that goes on. */
  streak?: string;
}

const recordOf = ({ msgId, count = 1, coins = 1, streak = '' }: SentGift) => ({
  common: { msgId },
  giftId: '5655',
  groupId: streak,
  repeatCount: count,
  repeatEnd: 0,
  gift: { name: 'Rose', type: streak ? 1 : 0, diamondCount: coins },
  user: { displayId: 'kim' },
});

const send = ({ launcher }: Pick<Journey, 'launcher'>, ...gifts: SentGift[]) =>
  launcher.app.evaluate((_electron, records) => {
    const { happen } = globalThis as unknown as Scripted;
    for (const record of records) happen('gift', record);
  }, gifts.map(recordOf));

/** Resolves once the game counts as the running one; its page may still load. */
async function play(own: Journey, gameId: string): Promise<void> {
  await installGame(own, gameId);
  await launchGame(own, gameId);
  const running = () => own.page.evaluate(() => window.desktop?.ipc.invoke('get-running-status'));
  await expect.poll(running).toMatchObject({ gameId });
}
async function goLive(own: Journey): Promise<void> {
  await own.page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await expect.poll(() => statusOf(own)).toMatchObject({ status: 'connected' });
}
const statusOf = ({ page }: Journey) => page.evaluate(() => window.desktop?.ipc.invoke('tiktok:get-status'));

interface Earned {
  game_id?: string;
  total_coins: number;
}

async function askEarned({ services, token }: Account, what: 'by_game' | 'summary'): Promise<Earned[]> {
  const { ZANDERLOOP_ACCOUNTS_URL: accounts = '', ZANDERLOOP_ACCOUNTS_KEY: apikey = '' } =
    services.environment;
  const headers = { apikey, Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' };
  const address = `${accounts}/rest/v1/rpc/gift_earnings_${what}`;
  return (await (await fetch(address, { method: 'POST', headers, body: '{}' })).json()) as Earned[];
}
type Account = Pick<Journey, 'services' | 'token'>;

/** What the account has, as its owner sees it: diamonds by game. */
const earned = async (account: Account) =>
  Object.fromEntries(
    (await askEarned(account, 'by_game')).map(({ game_id, total_coins }) => [game_id, total_coins]),
  );
const earnedInAll = async (account: Account) => (await askEarned(account, 'summary'))[0]?.total_coins;

/** Resolves once a launcher has written down a message that it could not send, or a streak that still goes on. */
async function untilSaved({ launcher }: Journey, msgId: string): Promise<void> {
  const folder = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const saved = () => readFileSync(join(folder, 'unsent-gifts.json'), 'utf8');
  await expect.poll(saved).toContain(`"${msgId}"`);
}

/** Resolves once the main process knows the account, or that nobody is signed in. */
async function signInAs({ page }: Journey, token: string | null): Promise<void> {
  await page.evaluate((accessToken) => window.desktop?.ipc.send('live:auth', accessToken), token);
  const known = () => page.evaluate(() => window.desktop?.ipc.invoke('game:session-token'));
  await expect.poll(known).toBe(token);
}

/** One more launcher for the same user of the same PC. */
async function openAnother(own: Journey): Promise<Journey> {
  const { launcher, services } = own;
  const another = await startApp(launcher, [resolve('.')], {
    ...services.environment,
    ...ROOM,
    ZANDERLOOP_DEVTOOLS: '0',
  });
  others.push(another);
  const page = await another.app.firstWindow();
  await page.getByPlaceholder('Email').waitFor();
  const token = await fetchAccessToken(services);
  const next = { ...own, launcher: another, page, token };
  await signInAs(next, token);
  return next;
}

test('a launcher that is killed while the service is away takes no gift along, and no streak counts twice', async () => {
  journey = await startJourney({ isPackaged: false, env: ROOM });
  const { control } = journey.services;
  control.addFault({ on: 'POST /api/gifts/ingest', status: 404, times: 1 });
  control.addFault({ on: 'POST /api/gifts/ingest', status: 503, times: 1000 });
  await play(journey, 'cube-meld');
  await goLive(journey);
  await send(
    journey,
    { msgId: 'lion', count: 50, coins: 1000 },
    { msgId: 'r100', count: 100, streak: 'roses' },
  );
  await untilSaved(journey, 'r100');
  journey.launcher.app.process().kill('SIGKILL');

  const next = await openAnother(journey);
  await play(next, 'kite-loop');
  await goLive(next);
  await send(next, { msgId: 'r300', count: 300, streak: 'roses' });
  control.clearFaults();
  await expect.poll(() => earned(next)).toEqual({ 'cube-meld': 50_100, 'kite-loop': 200 });
});

test('two launchers keep all gifts of a long outage, and the next one sends what they leave', async () => {
  journey = await startJourney({ isPackaged: false, env: ROOM });
  const { control } = journey.services;
  control.addFault({ on: 'POST /api/gifts/ingest', status: 503, times: 1000 });
  const second = await openAnother(journey);
  for (const [own, name] of [
    [journey, 'a'],
    [second, 'b'],
  ] as const) {
    await goLive(own);
    await send(own, ...Array.from({ length: 7_200 }, (_, n) => ({ msgId: `${name}${n}` })));
  }
  await untilSaved(journey, 'a7199');
  await untilSaved(second, 'b7199');
  second.launcher.app.process().kill('SIGKILL');
  control.clearFaults();
  // The first launcher may have found what the killed one left by now.
  await expect.poll(() => earnedInAll(second)).toBeGreaterThanOrEqual(7_200);
  const third = await openAnother(journey);
  await expect.poll(() => earnedInAll(third)).toBe(14_400);
});

test('each gift belongs to the game, the account and the stream that it came in', async () => {
  journey = await startJourney({ isPackaged: false, env: ROOM });
  const { services, launcher, page, token } = journey;
  await page.evaluate(() => {
    const claims: unknown[] = [];
    Object.assign(window, { claims });
    window.desktop?.ipc.on('live:claim', (claim) => claims.push(claim));
  });
  const other = await signUp(services, { email: 'friend@example.com', password: 'Rose-5655!' });
  await page.evaluate(() => window.desktop?.ipc.invoke('studio:link-start', {}));
  await play(journey, 'cube-meld');
  await goLive(journey);
  await send(journey, { msgId: 'r400', count: 400, streak: 'roses' });
  await page.evaluate(() => window.desktop?.ipc.send('stop-game'));
  const running = () => page.evaluate(() => window.desktop?.ipc.invoke('get-running-status'));
  await expect.poll(running).toMatchObject({ game: false });
  // Viewers still see the overlay.
  await send(journey, { msgId: 'r500', count: 500, streak: 'roses' });
  await play(journey, 'kite-loop');
  await send(journey, { msgId: 'r510', count: 510, streak: 'roses' });
  await signInAs(journey, null);
  await send(journey, { msgId: 'r513', count: 513, streak: 'roses' });
  await signInAs(journey, other);
  await send(journey, { msgId: 'r520', count: 520, streak: 'roses' });
  // A streak that nobody closes is over after 12 s, and goes to the account with the next parcel.
  await expect.poll(() => earned({ services, token: other })).toEqual({ 'kite-loop': 7 });
  await signInAs(journey, token);
  await expect.poll(() => earned({ services, token })).toEqual({ 'cube-meld': 400, 'kite-loop': 13 });
  expect(await earnedInAll({ services, token })).toBe(513);

  // The service has given the name from one account to the other and back.
  expect(await page.evaluate(() => (window as unknown as { claims: object[] }).claims)).toEqual([]);

  // The computer sleeps, and wakes up the next evening, when somebody sets its clock back.
  const sessions = () =>
    services.control
      .entries('POST /api/gifts/ingest')
      .map(({ body }) => body as { sessionId: string; events: { msgId: string; at: number }[] });
  await launcher.app.evaluate(() => {
    const { room, happen } = globalThis as unknown as Scripted;
    room.id = '2';
    const { now } = Date;
    Date.now = () => now() - 3_600_000;
    happen('disconnected', {});
  });
  await expect.poll(() => statusOf(journey!)).toMatchObject({ roomId: '2' });
  await send(journey, { msgId: 'evening' });
  const sessionOf = (id: string) =>
    sessions().find(({ events }) => events.some(({ msgId }) => msgId === id))?.sessionId;
  await expect.poll(() => sessionOf('evening')).toBeTruthy();
  const at = sessions().at(-1)?.events.at(-1)?.at ?? 0;
  expect(Date.now() - at).toBeGreaterThan(3_600_000);
  expect(new Set(['r513', 'r520', 'evening'].map(sessionOf)).size).toBe(3);
});

test('when the relay leaves the room, the own connection takes over at once, with what was missed', async () => {
  journey = await startJourney({ isPackaged: false, env: ROOM });
  const { services, launcher, page } = journey;
  await launcher.app.evaluate(() => {
    Object.assign(globalThis, { room: { id: '1', last: [], refusal: 'Timed out' } });
  });
  await page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await expect.poll(() => statusOf(journey!)).toMatchObject({ status: 'connected', transport: 'server' });
  const presence = () => page.evaluate(() => window.desktop?.ipc.invoke('live:presence-now'));
  const { startedAt } = (await presence()) as { startedAt: number };
  expect(startedAt).toBeGreaterThan(0);
  services.control.actInRoom({ do: 'gift', gift: 11046, from: 'wei.wei' });
  const { body } = await services.control.until('POST /api/gifts/ingest');
  const relayed = (body as { events: SentGift[] }).events[0]!.msgId;
  const last = [{ msgId: 'before' }, { msgId: relayed, coins: 1000 }, { msgId: 'missed', coins: 5 }];
  await launcher.app.evaluate((_electron, records) => {
    Object.assign((globalThis as unknown as Scripted).room, { last: records, refusal: null });
  }, last.map(recordOf));
  services.control.actInRoom({ do: 'relay', says: 'error' });
  await expect.poll(() => statusOf(journey!)).toMatchObject({ status: 'connected', transport: 'local' });
  await expect.poll(() => earnedInAll(journey!)).toBe(1_005);
  // Told by two clocks, one read after the other.
  expect(await presence()).toMatchObject({ live: true, startedAt: expect.closeTo(startedAt, -2) });
});

test('a stream over two games and two launchers is one in the books, and one recap tells all of it', async () => {
  journey = await startJourney({ isPackaged: false, env: ROOM });
  await signInAsStreamer(journey);
  const { services, launcher, page } = journey;
  await play(journey, 'cube-meld');
  await goLive(journey);
  await send(journey, { msgId: 'first', coins: 100 });
  await page.waitForFunction(() => Object.keys(localStorage).some((key) => key.includes('baseline')));
  services.control.pay('streamer@example.com', { tokens: 7 });
  await page.evaluate(() => window.desktop?.ipc.send('stop-game'));
  await expect.poll(() => statusOf(journey!)).toMatchObject({ status: 'disconnected' });
  await play(journey, 'kite-loop');
  await goLive(journey);
  await send(journey, { msgId: 'second', coins: 20 });
  await untilSaved(journey, 'second');
  launcher.app.process().kill('SIGKILL');

  const env = { ...services.environment, ...ROOM, ZANDERLOOP_DEVTOOLS: '0' };
  const another = await startApp(launcher, [resolve('.')], env);
  others.push(another);
  const next = { ...journey, launcher: another, page: await another.app.firstWindow() };
  await next.page.getByRole('navigation').waitFor();
  await play(next, 'kite-loop');
  await another.app.evaluate(() => {
    const { now } = Date;
    Date.now = () => now() + 37 * 60_000;
  });
  await goLive(next);
  await send(next, { msgId: 'third', coins: 3 });
  await another.app.evaluate(() => (globalThis as unknown as Scripted).happen('streamEnd', {}));

  const recap = next.page.getByRole('dialog');
  for (const figure of ['minutes live37', 'tokens earned+7']) {
    await expect
      .poll(async () => (await recap.locator('dl').innerText()).replaceAll('\n', ''))
      .toContain(figure);
  }
  await recap.getByRole('button', { name: 'Close' }).click();
  const card = next.page.getByRole('region', { name: 'Your last stream' });
  await card.getByText('123', { exact: true }).waitFor();
  await card.getByRole('button', { name: 'Analytics' }).click();
  const rows = next.page.getByRole('table').first().getByRole('row');
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.any(String), expect.stringContaining('123')]);
});
