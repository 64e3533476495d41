/*
 * Runs the local services end to end, over HTTP and socket.io as a launcher, a game or an overlay
 * page would use them. Before each test, fresh services start on a new temporary directory, and
 * afterwards sockets, services and directory are cleared away in that order. A test usually
 * creates an account for its token, changes the simulated world through `testControls`, and then
 * checks what the services reply or send. The helpers read the shared `services` variable when
 * they are called, so they work with the instance of the current test.
 */
import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { io, type Socket } from 'socket.io-client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createTestControlsClient, startLocalServices, type LocalServices } from './index.ts';

let dataDir: string;
/**
 * The port test replaces this instance within the test. `afterEach` closes the one that is
 * assigned last.
 */
let services: LocalServices;
/** The services' current time in ms. Undefined for the real time. */
let time: number | undefined;
/**
 * Filled by `connect`, so that a test doesn't have to disconnect its own sockets, even if it fails
 * halfway.
 */
const sockets: Socket[] = [];

beforeEach(async () => {
  // The same directory also serves as `packagesDir`, so a test can provide a game package by
  // writing a file there.
  dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-world-'));
  // `now` reads `time` at each call. A test can therefore move the clock while the services are
  // running.
  services = await startLocalServices({ dataDir, packagesDir: dataDir, now: () => time ?? Date.now() });
});

afterEach(async () => {
  // Without this reset, the simulated date of one test would also apply to the tests after it.
  time = undefined;
  // `splice(0)` empties the array and returns what was in it, so the next test starts with an
  // empty list.
  for (const socket of sockets.splice(0)) socket.disconnect();
  await services.close();
  rmSync(dataDir, { recursive: true });
});

const getServiceUrl = (name: 'SITE' | 'REALTIME' | 'ACCOUNTS') =>
  services.launcherEnvironment[`ZANDERLOOP_${name}_URL`] ?? '';

/**
 * Signs up and then signs in with the same password. The reply to the sign-up isn't checked; the
 * token comes from the sign-in. A test that needs a second account has to pass another email
 * address.
 */
async function createAccessToken(email = 'mia@example.com'): Promise<string> {
  const post = async (path: string) => {
    const response = await fetch(`${getServiceUrl('ACCOUNTS')}/auth/v1/${path}`, {
      method: 'POST',
      body: JSON.stringify({ email, password: 'secret-1' }),
    });
    return (await response.json()) as { access_token: string };
  };
  await post('signup');
  return (await post('token?grant_type=password')).access_token;
}

/**
 * Sends a GET request, or a POST request as soon as a body is given. Only `undefined` counts as no
 * body.
 */
const requestSite = (path: string, token: string, body?: unknown) =>
  fetch(`${getServiceUrl('SITE')}${path}`, {
    headers: { authorization: `Bearer ${token}` },
    ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
  });

/**
 * `forceNew` gives each socket a connection of its own, where socket.io could otherwise share one
 * between namespaces. Without reconnection, a socket that a test closes or that is refused stays
 * closed.
 */
function connect(namespace: string, auth: object, query = {}): Socket {
  const socket = io(`${getServiceUrl('REALTIME')}${namespace}`, {
    auth,
    query,
    reconnection: false,
    forceNew: true,
    // Launchers, too, use only websockets. With another transport first, the socket would have to switch,
    // which fails while a test uses fake timers.
    transports: ['websocket'],
  });
  sockets.push(socket);
  return socket;
}

/**
 * Resolves with the first argument of the next such event. Earlier events aren't kept, so call
 * this before the step that causes the event, and await the promise after it.
 */
const waitForEvent = (socket: Socket, event: string) =>
  new Promise<unknown>((resolve) => {
    socket.once(event, resolve);
  });

test('returns a signed download address for a game package, and a descriptor with its size and hash', async () => {
  // These are 8 bytes, which is the size expected in the descriptor below.
  const content = Buffer.from('the game');
  writeFileSync(join(dataDir, 'kite-loop.enc'), content);
  const token = await createAccessToken();
  // Takes two steps: the token is needed to ask for the address, but the address itself is then
  // fetched without any header.
  const fetchSigned = async (file: string) => {
    const signed = (await (await requestSite(`/api/games/download-url?file=${file}`, token)).json()) as {
      url: string;
    };
    return { url: signed.url, answer: await fetch(signed.url) };
  };

  // The package is downloaded first and must arrive byte for byte. The descriptor must then give
  // the hash and size of the same bytes.
  const game = await fetchSigned('kite-loop.enc');
  expect(game.answer.headers.get('content-length')).toBe(String(content.length));
  expect(Buffer.from(await game.answer.arrayBuffer())).toEqual(content);
  const descriptor = await (await fetchSigned('kite-loop-latest.yml')).answer.text();
  expect(descriptor).toContain(`sha512: ${createHash('sha512').update(content).digest('base64')}`);
  expect(descriptor).toMatch(/^version: \d+\.\d+\.\d+$/m);
  expect(descriptor).toMatch(/^size: 8$/m);

  // The signature belongs to one file: the same address with another game's name is refused.
  expect((await fetch(game.url.replace('kite-loop', 'wire-snip'))).status).toBe(403);
  // The name decodes to "../services.json", which is outside the packages and gets the same 404 as
  // an unknown file.
  expect((await requestSite('/api/games/download-url?file=..%2Fservices.json', token)).status).toBe(404);
  expect((await requestSite('/api/games/download-url?file=kite-loop.enc', 'nobody')).status).toBe(401);
});

test('counts a gift batch only once if the launcher repeats it because the reply was lost', async () => {
  const token = await createAccessToken();
  const batch = {
    sessionId: 'a-stream',
    tiktokUsername: 'mia.plays',
    gameId: 'kite-loop',
    viewers: 12,
    events: [
      { msgId: '1', giftId: 5655, giftName: 'Rose', sender: 'leon', count: 7, coins: 1, at: Date.now() },
    ],
  };
  // Cuts off the answer but not the request, so the batch is counted although the launcher sees an
  // error. The fault applies to one request, and the repeated one gets its reply.
  services.testControls.addFault({ on: 'POST /api/gifts/ingest', cut: 'answer' });
  await expect(requestSite('/api/gifts/ingest', token, batch)).rejects.toThrow();
  expect((await requestSite('/api/gifts/ingest', token, batch)).status).toBe(200);

  const summary = await fetch(`${getServiceUrl('ACCOUNTS')}/rest/v1/rpc/gift_earnings_summary`, {
    method: 'POST',
    headers: { authorization: `Bearer ${token}` },
    body: '{"p_since":null}',
  });
  // One event of 7 roses at 1 coin makes 7 coins. If the repeated batch were counted too, both
  // sums would be 14.
  expect(await summary.json()).toMatchObject([{ total_coins: 7, gift_count: 7, unique_gifters: 1 }]);
});

test('refuses a second account that reports a stream under the same TikTok name', async () => {
  // Both accounts send this same heartbeat, so the token is the only difference between the
  // accepted and the refused one.
  const beat = { live: true, tiktokUsername: 'Mia.Plays', gameId: null, viewers: 3, sessionId: null };
  expect((await requestSite('/api/live/heartbeat', await createAccessToken(), beat)).status).toBe(200);
  const secondReply = await requestSite(
    '/api/live/heartbeat',
    await createAccessToken('leon@example.com'),
    beat,
  );
  expect([secondReply.status, await secondReply.json()]).toEqual([409, { code: 'handle-taken' }]);
});

test('verifies the TikTok name of an account whose code appears in the chat', async () => {
  const [mia, leon] = [await createAccessToken(), await createAccessToken('leon@example.com')];
  // Starts a verification if a body is given, and otherwise reads the current state.
  const requestVerification = async (token: string, body?: unknown) => {
    const response = await fetch(`${getServiceUrl('REALTIME')}/tiktok/verify`, {
      headers: { authorization: `Bearer ${token}` },
      ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
    });
    return (await response.json()) as {
      pending: { code: string; state: string } | null;
      verified: unknown[];
    };
  };
  const verification = await requestVerification(mia, { handle: 'mia.plays' });
  expect(verification).toMatchObject({ verified: [], pending: { state: 'listening' } });
  // The code may stand anywhere in the message. Only the chat is used here: no further request
  // from the account confirms the code.
  services.testControls.actInRoom({ do: 'chat', text: `my code: ${verification.pending?.code}` });
  expect(await requestVerification(mia)).toMatchObject({
    verified: [{ handle: 'mia.plays' }],
    pending: { state: 'verified' },
  });

  // Mia hasn't sent a heartbeat in this test. The refusal therefore comes from her verified name,
  // and its code differs from the "handle-taken" of an unverified name.
  const beat = { live: true, tiktokUsername: 'mia.plays' };
  expect(await (await requestSite('/api/live/heartbeat', leon, beat)).json()).toEqual({
    code: 'handle-verified',
  });
});

test('pays a live day only once, and sells items for the earned tokens', async () => {
  const token = await createAccessToken();
  const fetchWallet = async () => (await (await requestSite('/api/wallet', token)).json()) as object;
  // The first look at the wallet pays the 50 welcome tokens. `earned` lists just what is newly
  // paid, so it is empty at the next look.
  expect(await fetchWallet()).toMatchObject({ balance: 50, earned: [{ tokens: 50 }] });
  // 19 minutes are one too few for a live day, and the 20 minutes below are just enough.
  services.testControls.addStream('mia@example.com', {
    minutes: 19,
    startedAt: Date.parse('2026-03-02T12:00:00Z'),
  });
  expect(await fetchWallet()).toMatchObject({ balance: 50, earned: [] });
  services.testControls.addStream('mia@example.com', {
    minutes: 20,
    startedAt: Date.parse('2026-03-03T12:00:00Z'),
  });
  // This request collects the payment. The next one shows that looking again doesn't pay the day a
  // second time.
  await fetchWallet();
  const reasons = ['day', 'first-stream', 'welcome'];
  // The live day and the first stream together add 120 to the 50 welcome tokens. The history has
  // the newest entry first.
  expect(await fetchWallet()).toMatchObject({ balance: 170, history: reasons.map((reason) => ({ reason })) });

  const changeWallet = async (body: object) =>
    (await (await requestSite('/api/wallet', token, body)).json()) as object;
  const purchase = { action: 'buy', item: 'theme:plum' };
  // Equipping is tried before the purchase, to show that an item must be owned first. The same
  // request succeeds at the end.
  expect(await changeWallet({ action: 'equip', slot: 'theme', item: 'theme:plum' })).toEqual({
    ok: false,
    code: 'item',
  });
  // The theme costs 150, so 20 of the 170 tokens remain. That is too little for the next item,
  // "name:sky".
  expect(await changeWallet(purchase)).toMatchObject({ balance: 20, inventory: { 'theme:plum': 1 } });
  expect(await changeWallet(purchase)).toEqual({ ok: false, code: 'owned' });
  expect(await changeWallet({ ...purchase, item: 'name:sky' })).toEqual({ ok: false, code: 'funds' });
  expect(await changeWallet({ action: 'equip', slot: 'theme', item: 'theme:plum' })).toMatchObject({
    equipped: { theme: 'theme:plum' },
  });
});

test('a gift box can be opened once, only by its owner, and not after it has expired', async () => {
  const [mia, leon] = [await createAccessToken(), await createAccessToken('leon@example.com')];
  const sendBox = () =>
    services.testControls.sendGiftBox('mia@example.com', { rewards: [{ kind: 'item', id: 'skin:gold' }] });
  // Two equal boxes are needed, as an opened box couldn't show what happens when one expires.
  const [box, expiringBox] = [sendBox(), sendBox()];
  const openBox = async (token: string, id: string) =>
    (await requestSite('/api/gift-boxes', token, { id })).status;
  // Has to come before Mia opens the box. Afterwards, the 404 could also mean that the box is
  // already open.
  expect(await openBox(leon, box)).toBe(404);
  // The calls run one after the other, so the first one opens the box and the second finds it
  // gone.
  expect([await openBox(mia, box), await openBox(mia, box)]).toEqual([200, 404]);
  services.testControls.expireGiftBox(expiringBox);
  expect(await openBox(mia, expiringBox)).toBe(410);
  const wallet = await (await requestSite('/api/wallet', mia)).json();
  // The item is there once although the box was requested twice. `earned` has only the welcome
  // tokens, since the box held no tokens.
  expect(wallet).toMatchObject({ inventory: { 'skin:gold': 1 }, earned: [{ tokens: 50 }] });
  expect(await (await requestSite('/api/gift-boxes', mia)).json()).toEqual({ ok: true, boxes: [] });
});

test('a simulated past year gives the streamer a streak, five more minutes complete today, and the league pays tokens at the end of its week', async () => {
  const token = await createAccessToken();
  const email = 'mia@example.com';
  // A Friday
  time = new Date(2026, 2, 6, 15).getTime();
  // The month counts from 0, so the date above is 6 March 2026, at 15:00 local time.
  const fetchJson = async (path: string, body?: object) => (await requestSite(path, token, body)).json();
  services.testControls.addPastYear(email);
  // The past year ends with 15 minutes today. That isn't a live day yet, so today counts neither
  // for the streak nor for the week.
  expect(await fetchJson('/api/streak')).toMatchObject({
    streak: 11,
    best: 22,
    savers: 2,
    week: { days: 2, todayMinutes: 15, liveToday: false },
  });
  // Read before the next stream, so that the later comparison covers just what these five minutes
  // earn.
  const { balance } = (await fetchJson('/api/wallet')) as { balance: number };

  // Moves the clock to 16:00, which is still the same day.
  time += 3_600_000;
  // 15 and 5 minutes make the 20 that a live day needs. The streak grows from 11 to 12 and the
  // week from 2 to 3 days, which meets the weekly goal.
  services.testControls.addStream(email, { minutes: 5 });
  expect(await fetchJson('/api/streak')).toMatchObject({
    streak: 12,
    week: { days: 3, met: true, liveToday: true },
  });
  const laterWallet = (await fetchJson('/api/wallet')) as { balance: number };
  // 20 tokens for the live day, and 50 for the weekly goal.
  expect(laterWallet.balance).toBe(balance + 70);

  // An account without a verified TikTok name gets no league group. After the verification, the
  // same request joins it.
  expect(await fetchJson('/api/league')).toMatchObject({ status: 'unverified', group: null });
  services.testControls.verifyHandle(email, 'mia.plays');
  expect(await fetchJson('/api/league')).toMatchObject({ status: 'joined', last: null });
  services.testControls.closeLeagueWeek();
  const closedLeague = (await fetchJson('/api/league')) as { last: { tokens: number; tier: number } };
  expect(closedLeague).toMatchObject({ status: 'not-yet', last: { tier: 0 } });
  // The prize is taken from the league's own reply, so the test doesn't depend on the rank that
  // the account reaches.
  expect(await fetchJson('/api/wallet')).toMatchObject({
    balance: laterWallet.balance + closedLeague.last.tokens,
  });
});

test('setFlag changes a single feature flag, and the Playground listing leaves out removed games', async () => {
  services.testControls.setFlag('rooms', true);
  // A second flag is switched on to show that changing "rooms" again leaves it as it is.
  services.testControls.setFlag('coach', true);
  services.testControls.setFlag('rooms', false);
  const status = await (await fetch(`${getServiceUrl('SITE')}/api/launcher/status`)).json();
  expect(status).toMatchObject({ config: { flags: { rooms: false, coach: true } } });

  const token = await createAccessToken();
  const listGames = async (list = 'community') => {
    const headers = { authorization: `Bearer ${token}` };
    const response = await fetch(`${getServiceUrl('REALTIME')}/playground/${list}`, { headers });
    return ((await response.json()) as { games: { id: string }[] }).games.map(({ id }) => id);
  };
  expect(await listGames('games')).toEqual([]);
  // Remembers the first two games: once the first is taken down, the second must move to its
  // place.
  const [firstGame = '', secondGame] = await listGames();
  expect(services.testControls.takeDownGame(firstGame)).toBe(true);
  expect((await listGames())[0]).toBe(secondGame);
});

test('sends the relay’s gifts to the running game, and fires actions for likes as the streamer has bound them', async () => {
  const token = await createAccessToken();
  const game = connect('/', { token }, { gameId: 'cube-meld' });
  // The game has to be connected before anything happens in the room, or it would miss the events.
  await waitForEvent(game, 'stateUpdate');
  const launcher = connect('/web-live', { token });
  await launcher.emitWithAck('live:connect', { handle: 'mia.plays' });
  const headers = { authorization: `Bearer ${token}` };
  const streams = await fetch(`${getServiceUrl('ACCOUNTS')}/rest/v1/stream_sessions`, { headers });
  // The session is already listed here, before the first gift is sent.
  expect(await streams.json(), 'a stream without gifts counts').toMatchObject([{ handle: 'mia.plays' }]);
  const gift = waitForEvent(game, 'tiktok:gift');
  // The gift is sent under the id 900901, and the game gets it as a "Rose" whose family also
  // contains the id 5655.
  services.testControls.actInRoom({ do: 'gift', gift: 900_901 });
  expect(await gift).toMatchObject({ rawName: 'Rose', giftFamily: [5655, 900_901] });
  const firedAction = waitForEvent(game, 'actions:test-fire');
  // The test hasn't bound anything yet, so 20 likes fire "cheer" without a setting of the
  // streamer.
  services.testControls.actInRoom({ do: 'like', count: 20 });
  expect(await firedAction).toEqual({ actionId: 'cheer' });

  // The streamer binds the action "rose" to five likes.
  const value = { 'cube-meld': { rose: { type: 'likesUser', threshold: 5 } } };
  // Awaited so that the new binding is stored before the next likes arrive.
  await fetch(`${getServiceUrl('ACCOUNTS')}/rest/v1/user_settings`, {
    method: 'POST',
    headers,
    body: JSON.stringify({ key: 'gift-bindings', value }),
  });
  const newlyFiredAction = waitForEvent(game, 'actions:test-fire');
  // Five likes from a single viewer reach the threshold of 5 exactly.
  services.testControls.actInRoom({ do: 'like', count: 5, from: 'leonthefox' });
  expect(await newlyFiredAction).toEqual({ actionId: 'rose' });
});

test('tests can provoke faults and read the logged requests, in the same process and over HTTP', async () => {
  // Reaches the same services over HTTP, so faults and logged requests are shared with
  // `services.testControls`.
  const remote = createTestControlsClient(services.testControlsUrl);
  const name = 'GET /api/launcher/status';
  // Both faults fit the status request, one by its exact name and one by a pattern. They are used
  // up in the order in which they were added: the first request gets the 503, the second is cut
  // off, and the third gets a normal reply.
  services.testControls.addFault({ on: name, status: 503, body: { error: 'closed' } });
  await remote.addFault({ on: 'GET /api/*', cut: 'request' });
  const fetchStatus = () => fetch(`${getServiceUrl('SITE')}/api/launcher/status`);

  const refusedResponse = await fetchStatus();
  expect([refusedResponse.status, await refusedResponse.json()]).toEqual([503, { error: 'closed' }]);
  await expect(fetchStatus()).rejects.toThrow();
  await remote.setLauncherStatus({ games: { inkwell: { status: 'maintenance' } } });
  expect(await (await fetchStatus()).json()).toMatchObject({
    games: { inkwell: { status: 'maintenance' } },
    banner: null,
  });
  // The refused request and the one that was cut off are logged too, which makes three with the
  // successful one.
  expect(await remote.listRequests(name)).toHaveLength(3);

  // Not awaited yet, because the request it waits for is sent further down. The order isn't
  // critical, since a request that is already in the log is found as well.
  const awaitedRequest = remote.waitForRequest('POST /api/gifts/catalog', { source: 'event' });
  const token = await createAccessToken();
  // Has the right name but another `source`, so it must not end the wait.
  await requestSite('/api/gifts/catalog', token, { gifts: [], source: 'list' });
  await requestSite('/api/gifts/catalog', token, { gifts: [], source: 'event' });
  expect(await awaitedRequest).toMatchObject({ body: { source: 'event' } });
});

test('replies to pages opened from disk, and refuses requests for another host name or from other web sites', async () => {
  // Browsers send the origin "null" for a page that is opened from a file.
  const preflight = await fetch(`${getServiceUrl('SITE')}/api/games/list`, {
    method: 'OPTIONS',
    headers: { origin: 'null', 'access-control-request-headers': 'authorization' },
  });
  expect(preflight.headers.get('access-control-allow-origin')).toBe('*');
  expect(preflight.headers.get('access-control-allow-headers')).toBe('authorization');

  // Uses `request` from node:http to set the host header by hand. `resume` discards the body, so
  // that the response can end.
  const foreignStatus = await new Promise((resolve, reject) => {
    const options = { headers: { host: 'evil.example' } };
    request(`${getServiceUrl('SITE')}/api/launcher/status`, options, (response) =>
      resolve(response.resume().statusCode),
    )
      .on('error', reject)
      .end();
  });
  expect(foreignStatus).toBe(403);
  const foreignRequest = { method: 'POST', headers: { origin: 'https://evil.example' }, body: '[]' };
  expect((await fetch(`${services.testControlsUrl}/endSessions`, foreignRequest)).status).toBe(403);
});

test('uses the same port at each start, unless the port is taken', async () => {
  // Kept before the restart, because `services` is replaced below.
  const { practiceRoomUrl: roomUrl } = services;
  await services.close();
  // Starts with the same data directory after the first instance has released its port.
  services = await startLocalServices({ dataDir });
  expect(services.practiceRoomUrl).toBe(roomUrl);
  // The port is now in use by `services`, so a second instance with the same data has to take
  // another one.
  const secondServices = await startLocalServices({ dataDir });
  expect(secondServices.practiceRoomUrl).not.toBe(roomUrl);
  // `afterEach` closes just the instance in `services`, so this one has to be closed here.
  await secondServices.close();
});

test('forwards the room’s events to a launcher that uses the relay', async () => {
  const unauthorizedSocket = connect('/web-live', { token: '' });
  expect(await waitForEvent(unauthorizedSocket, 'connect_error')).toMatchObject({ data: { code: 'auth' } });

  const socket = connect('/web-live', { token: await createAccessToken() });
  // The fault replaces the acknowledgement of a single event. The launcher's second attempt
  // therefore connects normally.
  services.testControls.addFault({ on: '/web-live live:connect', body: { ok: false, error: 'busy' } });
  expect(await socket.emitWithAck('live:connect', { handle: 'mia.plays' })).toEqual({
    ok: false,
    error: 'busy',
  });
  expect(await socket.emitWithAck('live:connect', { handle: 'mia.plays' })).toMatchObject({
    ok: true,
    status: { status: 'connected', handle: 'mia.plays' },
  });

  const gift = waitForEvent(socket, 'tiktok:gift');
  services.testControls.actInRoom({ do: 'gift', gift: 5655, from: 'leonthefox' });
  expect(await gift).toMatchObject({
    giftId: 5655,
    name: 'rose',
    sender: 'leonthefox',
    count: 1,
    giftType: 1,
  });
  // Listens only now, after the connection is made, so the next status is the one that the end of
  // the stream causes.
  const streamEnded = waitForEvent(socket, 'live:status');
  services.testControls.actInRoom({ do: 'end' });
  expect(await streamEnded).toMatchObject({ reason: 'stream-ended' });
});

test('sends a published scene to pages with the right key, and sends their messages to the launcher', async () => {
  const publisher = connect('/overlay', { token: await createAccessToken() }, { role: 'publish' });
  const { key } = (await waitForEvent(publisher, 'ready')) as { key: string };
  const firstPage = connect('/overlay', {}, { k: key });
  await waitForEvent(firstPage, 'connect');
  // Waits for the last of the three messages sent below. Messages of one connection keep their
  // order, so when it arrives, the services have already handled the scene and the viewer count.
  const allReceived = new Promise<void>((resolve) => {
    firstPage.on('forward', ({ channel }: { channel: string }) => channel === 'audio:sfxVolume' && resolve());
  });
  publisher.emit('scene', { items: [1] });
  publisher.emit('forward', { channel: 'tiktok:viewers', args: [{ viewers: 3 }] });
  publisher.emit('forward', { channel: 'audio:sfxVolume', args: [0.4] });
  await allReceived;
  const strangerSocket = connect('/overlay', {}, { k: 'guessed' });
  expect(await waitForEvent(strangerSocket, 'connect_error')).toMatchObject({ data: { code: 'key' } });

  // This page joins late and still gets the scene and the volume. Its first forwarded message is
  // the volume, although the viewer count was sent before it: that one isn't repeated for late
  // pages.
  const page = connect('/overlay', {}, { k: key });
  // Both listeners are added before the connection is up, because the stored messages may follow
  // right after it.
  const forward = waitForEvent(page, 'forward');
  expect(await waitForEvent(page, 'scene')).toEqual({ items: [1] });
  expect(await forward).toEqual({ channel: 'audio:sfxVolume', args: [0.4] });
  const upstream = waitForEvent(publisher, 'upstream');
  page.emit('upstream', { channel: 'wheel:fire', args: [] });
  expect(await upstream).toEqual({ channel: 'wheel:fire', args: [] });

  // The page's first scene has already arrived, so this waits for the next one. A publisher that
  // disconnects on purpose leaves an empty scene.
  const emptyScene = waitForEvent(page, 'scene');
  publisher.disconnect();
  expect(await emptyScene).toEqual({ items: [] });
});

test('pages keep the scene even if the launcher loses its connection twice', async () => {
  const token = await createAccessToken();
  const openPublisher = async () => {
    const publisher = connect('/overlay', { token }, { role: 'publish' });
    return { publisher, ready: (await waitForEvent(publisher, 'ready')) as { key: string } };
  };
  // Both publishers use the same token, as a launcher does that connects again before its old
  // connection is noticed as lost.
  const [firstPublisher, secondPublisher] = [await openPublisher(), await openPublisher()];
  firstPublisher.publisher.emit('scene', { items: [1] });
  const page = connect('/overlay', {}, { k: firstPublisher.ready.key });
  // Collects each scene the page receives, so that an empty one in between would show up at the
  // end.
  const scenes: unknown[] = [];
  page.on('scene', (scene) => scenes.push(scene));
  await waitForEvent(page, 'scene');

  // The services run in this process, so their timers are faked too. `setImmediate` stays real,
  // since the loop below needs it to let network events through.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Replace setTimeout by hand instead of with `vi.spyOn`. At the end of the file, Vitest would restore what
  // the spy has replaced: the fake timer.
  const nativeSetTimeout = globalThis.setTimeout;
  // Fake timers are already on, so `nativeSetTimeout` holds the fake function. Timers set through
  // the replacement therefore still move with `advanceTimersByTime`.
  let waitingTimers = 0;
  globalThis.setTimeout = ((callback: () => void, ms?: number) => {
    // Counts only timers of more than a minute, to notice when the services have started to wait
    // for a lost publisher.
    if (Number(ms) > 60_000) waitingTimers++;
    return nativeSetTimeout(callback, ms);
  }) as typeof setTimeout;
  // The index is also the number of long timers before each loss: the first round waits until the
  // count is no longer 0, the second until it is no longer 1.
  for (const [previousTimers, { publisher }] of [firstPublisher, secondPublisher].entries()) {
    // Closes the transport without saying goodbye, so the services see a lost connection and not a
    // deliberate `disconnect`.
    publisher.io.engine.close();
    while (waitingTimers === previousTimers) await new Promise(setImmediate);
    // Must come after the timer is set, or it wouldn't move that timer. After both rounds, the
    // first loss is 220 seconds old and the second 110, and the scene must still be there.
    vi.advanceTimersByTime(110_000);
  }
  // Puts the fake function back first, and `useRealTimers` then restores the real one. In the
  // reverse order, the fake one would stay in place.
  globalThis.setTimeout = nativeSetTimeout;
  vi.useRealTimers();
  const { publisher } = await openPublisher();
  // Serves as an end mark: an empty scene sent before it would reach the page earlier, so `scenes`
  // is complete once it arrives.
  publisher.emit('forward', { channel: 'tiktok:viewers', args: [] });
  await waitForEvent(page, 'forward');
  expect(scenes).toEqual([{ items: [1] }]);
});
