import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { io, type Socket } from 'socket.io-client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createRemoteControl, startLocalServices, type LocalServices } from './index.ts';

let dataDir: string;
let services: LocalServices;
/** The world's own time, while a test sets it. */
let time: number | undefined;
const sockets: Socket[] = [];

beforeEach(async () => {
  dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-world-'));
  services = await startLocalServices({ dataDir, packagesDir: dataDir, now: () => time ?? Date.now() });
});

afterEach(async () => {
  time = undefined;
  for (const socket of sockets.splice(0)) socket.disconnect();
  await services.close();
  rmSync(dataDir, { recursive: true });
});

const address = (name: 'SITE' | 'REALTIME' | 'ACCOUNTS') =>
  services.environment[`ZANDERLOOP_${name}_URL`] ?? '';

async function newToken(email = 'mia@example.com'): Promise<string> {
  const post = async (path: string) => {
    const answer = await fetch(`${address('ACCOUNTS')}/auth/v1/${path}`, {
      method: 'POST',
      body: JSON.stringify({ email, password: 'secret-1' }),
    });
    return (await answer.json()) as { access_token: string };
  };
  await post('signup');
  return (await post('token?grant_type=password')).access_token;
}

const site = (path: string, token: string, body?: unknown) =>
  fetch(`${address('SITE')}${path}`, {
    headers: { authorization: `Bearer ${token}` },
    ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
  });

function connect(namespace: string, auth: object, query = {}): Socket {
  const socket = io(`${address('REALTIME')}${namespace}`, {
    auth,
    query,
    reconnection: false,
    forceNew: true,
    // As launchers do: otherwise the line moves to another one while a test stops the time.
    transports: ['websocket'],
  });
  sockets.push(socket);
  return socket;
}

const heard = (socket: Socket, event: string) =>
  new Promise<unknown>((resolve) => {
    socket.once(event, resolve);
  });

test('hands out a game package by a signed address, with a descriptor that fits it', async () => {
  const content = Buffer.from('the game');
  writeFileSync(join(dataDir, 'kite-loop.enc'), content);
  const token = await newToken();
  const fetchSigned = async (file: string) => {
    const signed = (await (await site(`/api/games/download-url?file=${file}`, token)).json()) as {
      url: string;
    };
    return { url: signed.url, answer: await fetch(signed.url) };
  };

  const game = await fetchSigned('kite-loop.enc');
  expect(game.answer.headers.get('content-length')).toBe(String(content.length));
  expect(Buffer.from(await game.answer.arrayBuffer())).toEqual(content);
  const descriptor = await (await fetchSigned('kite-loop-latest.yml')).answer.text();
  expect(descriptor).toContain(`sha512: ${createHash('sha512').update(content).digest('base64')}`);
  expect(descriptor).toMatch(/^version: \d+\.\d+\.\d+$/m);
  expect(descriptor).toMatch(/^size: 8$/m);

  expect((await fetch(game.url.replace('kite-loop', 'wire-snip'))).status).toBe(403);
  expect((await site('/api/games/download-url?file=..%2Fservices.json', token)).status).toBe(404);
  expect((await site('/api/games/download-url?file=kite-loop.enc', 'nobody')).status).toBe(401);
});

test('counts a gift batch once, also when its answer was lost', async () => {
  const token = await newToken();
  const batch = {
    sessionId: 'a-stream',
    tiktokUsername: 'mia.plays',
    gameId: 'kite-loop',
    viewers: 12,
    events: [
      { msgId: '1', giftId: 5655, giftName: 'Rose', sender: 'leon', count: 7, coins: 1, at: Date.now() },
    ],
  };
  services.control.addFault({ on: 'POST /api/gifts/ingest', cut: 'answer' });
  await expect(site('/api/gifts/ingest', token, batch)).rejects.toThrow();
  expect((await site('/api/gifts/ingest', token, batch)).status).toBe(200);

  const summary = await fetch(`${address('ACCOUNTS')}/rest/v1/rpc/gift_earnings_summary`, {
    method: 'POST',
    headers: { authorization: `Bearer ${token}` },
    body: '{"p_since":null}',
  });
  expect(await summary.json()).toMatchObject([{ total_coins: 7, gift_count: 7, unique_gifters: 1 }]);
});

test('refuses the heartbeat of a second account that streams under the same name', async () => {
  const beat = { live: true, tiktokUsername: 'Mia.Plays', gameId: null, viewers: 3, sessionId: null };
  expect((await site('/api/live/heartbeat', await newToken(), beat)).status).toBe(200);
  const second = await site('/api/live/heartbeat', await newToken('leon@example.com'), beat);
  expect([second.status, await second.json()]).toEqual([409, { code: 'handle-taken' }]);
});

test('gives a TikTok name to the account that typed its code into the chat', async () => {
  const [mia, leon] = [await newToken(), await newToken('leon@example.com')];
  const verify = async (token: string, body?: unknown) => {
    const answer = await fetch(`${address('REALTIME')}/tiktok/verify`, {
      headers: { authorization: `Bearer ${token}` },
      ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
    });
    return (await answer.json()) as { pending: { code: string; state: string } | null; verified: unknown[] };
  };
  const asked = await verify(mia, { handle: 'mia.plays' });
  expect(asked).toMatchObject({ verified: [], pending: { state: 'listening' } });
  services.control.actInRoom({ do: 'chat', text: `my code: ${asked.pending?.code}` });
  expect(await verify(mia)).toMatchObject({
    verified: [{ handle: 'mia.plays' }],
    pending: { state: 'verified' },
  });

  const beat = { live: true, tiktokUsername: 'mia.plays' };
  expect(await (await site('/api/live/heartbeat', leon, beat)).json()).toEqual({ code: 'handle-verified' });
});

test('pays a streaming day once, and sells for what it has paid', async () => {
  const token = await newToken();
  const open = async () => (await (await site('/api/wallet', token)).json()) as object;
  expect(await open()).toMatchObject({ balance: 50, earned: [{ tokens: 50 }] });
  services.control.addStream('mia@example.com', {
    minutes: 19,
    startedAt: Date.parse('2026-03-02T12:00:00Z'),
  });
  expect(await open()).toMatchObject({ balance: 50, earned: [] });
  services.control.addStream('mia@example.com', {
    minutes: 20,
    startedAt: Date.parse('2026-03-03T12:00:00Z'),
  });
  await open();
  const reasons = ['day', 'first-stream', 'welcome'];
  expect(await open()).toMatchObject({ balance: 170, history: reasons.map((reason) => ({ reason })) });

  const change = async (body: object) => (await (await site('/api/wallet', token, body)).json()) as object;
  const buy = { action: 'buy', item: 'theme:plum' };
  expect(await change({ action: 'equip', slot: 'theme', item: 'theme:plum' })).toEqual({
    ok: false,
    code: 'item',
  });
  expect(await change(buy)).toMatchObject({ balance: 20, inventory: { 'theme:plum': 1 } });
  expect(await change(buy)).toEqual({ ok: false, code: 'owned' });
  expect(await change({ ...buy, item: 'name:sky' })).toEqual({ ok: false, code: 'funds' });
  expect(await change({ action: 'equip', slot: 'theme', item: 'theme:plum' })).toMatchObject({
    equipped: { theme: 'theme:plum' },
  });
});

test("a gift box pays once, and not at all when it has expired or is somebody else's", async () => {
  const [mia, leon] = [await newToken(), await newToken('leon@example.com')];
  const send = () =>
    services.control.sendGiftBox('mia@example.com', { rewards: [{ kind: 'item', id: 'skin:gold' }] });
  const [box, late] = [send(), send()];
  const open = async (token: string, id: string) => (await site('/api/gift-boxes', token, { id })).status;
  expect(await open(leon, box)).toBe(404);
  expect([await open(mia, box), await open(mia, box)]).toEqual([200, 404]);
  services.control.expireGiftBox(late);
  expect(await open(mia, late)).toBe(410);
  const wallet = await (await site('/api/wallet', mia)).json();
  expect(wallet).toMatchObject({ inventory: { 'skin:gold': 1 }, earned: [{ tokens: 50 }] });
  expect(await (await site('/api/gift-boxes', mia)).json()).toEqual({ ok: true, boxes: [] });
});

test('a year of streams makes a streak, five more minutes make today count, and the league pays its week', async () => {
  const token = await newToken();
  const email = 'mia@example.com';
  // A Friday.
  time = new Date(2026, 2, 6, 15).getTime();
  const ask = async (path: string, body?: object) => (await site(path, token, body)).json();
  services.control.addYear(email);
  expect(await ask('/api/streak')).toMatchObject({
    streak: 11,
    best: 22,
    savers: 2,
    week: { days: 2, todayMinutes: 15, liveToday: false },
  });
  const { balance } = (await ask('/api/wallet')) as { balance: number };

  time += 3_600_000;
  services.control.addStream(email, { minutes: 5 });
  expect(await ask('/api/streak')).toMatchObject({
    streak: 12,
    week: { days: 3, met: true, liveToday: true },
  });
  const after = (await ask('/api/wallet')) as { balance: number };
  // The day, and the week's goal with it.
  expect(after.balance).toBe(balance + 70);

  expect(await ask('/api/league')).toMatchObject({ status: 'unverified', group: null });
  services.control.proveHandle(email, 'mia.plays');
  expect(await ask('/api/league')).toMatchObject({ status: 'joined', last: null });
  services.control.closeLeagueWeek();
  const closed = (await ask('/api/league')) as { last: { tokens: number; tier: number } };
  expect(closed).toMatchObject({ status: 'not-yet', last: { tier: 0 } });
  expect(await ask('/api/wallet')).toMatchObject({ balance: after.balance + closed.last.tokens });
});

test("switches one flag, lists no game that was taken down, and a streamer's own games apart", async () => {
  services.control.setFlag('rooms', true);
  services.control.setFlag('coach', true);
  services.control.setFlag('rooms', false);
  const status = await (await fetch(`${address('SITE')}/api/launcher/status`)).json();
  expect(status).toMatchObject({ config: { flags: { rooms: false, coach: true } } });

  const token = await newToken();
  const listed = async (list = 'community') => {
    const headers = { authorization: `Bearer ${token}` };
    const answer = await fetch(`${address('REALTIME')}/playground/${list}`, { headers });
    return ((await answer.json()) as { games: { id: string }[] }).games.map(({ id }) => id);
  };
  expect(await listed('games')).toEqual([]);
  const [first = '', second] = await listed();
  expect(services.control.takeDownGame(first)).toBe(true);
  expect((await listed())[0]).toBe(second);
});

test('feeds a running game with what the relay brings, and counts its likes as the streamer has set', async () => {
  const token = await newToken();
  const game = connect('/', { token }, { gameId: 'cube-meld' });
  await heard(game, 'stateUpdate');
  const launcher = connect('/web-live', { token });
  await launcher.emitWithAck('live:connect', { handle: 'mia.plays' });
  const headers = { authorization: `Bearer ${token}` };
  const streams = await fetch(`${address('ACCOUNTS')}/rest/v1/stream_sessions`, { headers });
  expect(await streams.json(), 'a stream without gifts counts').toMatchObject([{ handle: 'mia.plays' }]);
  const gift = heard(game, 'tiktok:gift');
  services.control.actInRoom({ do: 'gift', gift: 900_901 });
  expect(await gift).toMatchObject({ rawName: 'Rose', giftFamily: [5655, 900_901] });
  const fired = heard(game, 'actions:test-fire');
  services.control.actInRoom({ do: 'like', count: 20 });
  expect(await fired).toEqual({ actionId: 'cheer' });

  // As the streamer has bound it since.
  const value = { 'cube-meld': { rose: { type: 'likesUser', threshold: 5 } } };
  await fetch(`${address('ACCOUNTS')}/rest/v1/user_settings`, {
    method: 'POST',
    headers,
    body: JSON.stringify({ key: 'gift-bindings', value }),
  });
  const bound = heard(game, 'actions:test-fire');
  services.control.actInRoom({ do: 'like', count: 5, from: 'leonthefox' });
  expect(await bound).toEqual({ actionId: 'rose' });
});

test('fails as told, in this process and over the loopback address, and tells what was asked', async () => {
  const remote = createRemoteControl(services.controlUrl);
  const name = 'GET /api/launcher/status';
  services.control.addFault({ on: name, status: 503, body: { error: 'closed' } });
  await remote.addFault({ on: 'GET /api/*', cut: 'request' });
  const ask = () => fetch(`${address('SITE')}/api/launcher/status`);

  const refused = await ask();
  expect([refused.status, await refused.json()]).toEqual([503, { error: 'closed' }]);
  await expect(ask()).rejects.toThrow();
  await remote.setLauncherStatus({ games: { inkwell: { status: 'maintenance' } } });
  expect(await (await ask()).json()).toMatchObject({
    games: { inkwell: { status: 'maintenance' } },
    banner: null,
  });
  expect(await remote.entries(name)).toHaveLength(3);

  const awaited = remote.until('POST /api/gifts/catalog', { source: 'event' });
  const token = await newToken();
  await site('/api/gifts/catalog', token, { gifts: [], source: 'list' });
  await site('/api/gifts/catalog', token, { gifts: [], source: 'event' });
  expect(await awaited).toMatchObject({ body: { source: 'event' } });
});

test('answers pages opened from disk, and nobody who reached it under another name', async () => {
  const preflight = await fetch(`${address('SITE')}/api/games/list`, {
    method: 'OPTIONS',
    headers: { origin: 'null', 'access-control-request-headers': 'authorization' },
  });
  expect(preflight.headers.get('access-control-allow-origin')).toBe('*');
  expect(preflight.headers.get('access-control-allow-headers')).toBe('authorization');

  const foreign = await new Promise((resolve, reject) => {
    const options = { headers: { host: 'evil.example' } };
    request(`${address('SITE')}/api/launcher/status`, options, (answer) =>
      resolve(answer.resume().statusCode),
    )
      .on('error', reject)
      .end();
  });
  expect(foreign).toBe(403);
  const control = { method: 'POST', headers: { origin: 'https://evil.example' }, body: '[]' };
  expect((await fetch(`${services.controlUrl}/endSessions`, control)).status).toBe(403);
});

test('keeps its address between starts, unless another program has taken it', async () => {
  const { roomUrl } = services;
  await services.close();
  services = await startLocalServices({ dataDir });
  expect(services.roomUrl).toBe(roomUrl);
  const second = await startLocalServices({ dataDir });
  expect(second.roomUrl).not.toBe(roomUrl);
  await second.close();
});

test('relays the room to a launcher whose own connection fails', async () => {
  const refused = connect('/web-live', { token: '' });
  expect(await heard(refused, 'connect_error')).toMatchObject({ data: { code: 'auth' } });

  const socket = connect('/web-live', { token: await newToken() });
  services.control.addFault({ on: '/web-live live:connect', body: { ok: false, error: 'busy' } });
  expect(await socket.emitWithAck('live:connect', { handle: 'mia.plays' })).toEqual({
    ok: false,
    error: 'busy',
  });
  expect(await socket.emitWithAck('live:connect', { handle: 'mia.plays' })).toMatchObject({
    ok: true,
    status: { status: 'connected', handle: 'mia.plays' },
  });

  const gift = heard(socket, 'tiktok:gift');
  services.control.actInRoom({ do: 'gift', gift: 5655, from: 'leonthefox' });
  expect(await gift).toMatchObject({
    giftId: 5655,
    name: 'rose',
    sender: 'leonthefox',
    count: 1,
    giftType: 1,
  });
  const ended = heard(socket, 'live:status');
  services.control.actInRoom({ do: 'end' });
  expect(await ended).toMatchObject({ reason: 'stream-ended' });
});

test('passes a published scene on to the pages that hold its key, and their messages back', async () => {
  const publisher = connect('/overlay', { token: await newToken() }, { role: 'publish' });
  const { key } = (await heard(publisher, 'ready')) as { key: string };
  const first = connect('/overlay', {}, { k: key });
  await heard(first, 'connect');
  const hasAll = new Promise<void>((done) => {
    first.on('forward', ({ channel }: { channel: string }) => channel === 'audio:sfxVolume' && done());
  });
  publisher.emit('scene', { items: [1] });
  publisher.emit('forward', { channel: 'tiktok:viewers', args: [{ viewers: 3 }] });
  publisher.emit('forward', { channel: 'audio:sfxVolume', args: [0.4] });
  await hasAll;
  const stranger = connect('/overlay', {}, { k: 'guessed' });
  expect(await heard(stranger, 'connect_error')).toMatchObject({ data: { code: 'key' } });

  const page = connect('/overlay', {}, { k: key });
  const forward = heard(page, 'forward');
  expect(await heard(page, 'scene')).toEqual({ items: [1] });
  expect(await forward).toEqual({ channel: 'audio:sfxVolume', args: [0.4] });
  const upstream = heard(publisher, 'upstream');
  page.emit('upstream', { channel: 'wheel:fire', args: [] });
  expect(await upstream).toEqual({ channel: 'wheel:fire', args: [] });

  const emptied = heard(page, 'scene');
  publisher.disconnect();
  expect(await emptied).toEqual({ items: [] });
});

test('pages keep the scene of a launcher that loses its line a second time', async () => {
  const token = await newToken();
  const open = async () => {
    const publisher = connect('/overlay', { token }, { role: 'publish' });
    return { publisher, ready: (await heard(publisher, 'ready')) as { key: string } };
  };
  const [first, second] = [await open(), await open()];
  first.publisher.emit('scene', { items: [1] });
  const page = connect('/overlay', {}, { k: first.ready.key });
  const scenes: unknown[] = [];
  page.on('scene', (scene) => scenes.push(scene));
  await heard(page, 'scene');

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // No spy: Vitest would bring back this clock once more when the file has ended.
  const wait = globalThis.setTimeout;
  let patient = 0;
  globalThis.setTimeout = ((step: () => void, ms?: number) => {
    if (Number(ms) > 60_000) patient++;
    return wait(step, ms);
  }) as typeof setTimeout;
  for (const [before, { publisher }] of [first, second].entries()) {
    publisher.io.engine.close();
    while (patient === before) await new Promise(setImmediate);
    vi.advanceTimersByTime(110_000);
  }
  globalThis.setTimeout = wait;
  vi.useRealTimers();
  const { publisher } = await open();
  publisher.emit('forward', { channel: 'tiktok:viewers', args: [] });
  await heard(page, 'forward');
  expect(scenes).toEqual([{ items: [1] }]);
});
