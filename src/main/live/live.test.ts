/*
 * Plays out whole live streams against a fake TikTok client and a fake relay, and checks what the
 * game, the overlays and the studio hear of them. The gate, routing, recent gifts, stores and
 * session are the real modules, wired together afresh before each test and run on one test clock,
 * so waits of minutes pass at once. A test steers by setting `outcome` before the connect that
 * should meet it, emitting on an entry of `connections`, calling `report` for the relay, and
 * letting the clock pass. The results gather in `heard` for events and `statuses` for connection
 * words, which tests empty midway to look only at what follows.
 */
import { beforeEach, expect, test } from 'vitest';
import type { ChatEvent, ConnectionStatus, GiftEvent } from '../../shared/records/live.ts';
import { createMemoryDisk } from '../../../tests/evening/memoryDisk.ts';
import { createRunningGame, type GameHandle, type RunningGame } from '../games/runningGame.ts';
import type { GiftSteps } from '../gifts/gifts.ts';
import { createSession } from '../account/session.ts';
import { createUiLocale } from '../locale/uiLocale.ts';
import { readServices } from '../services.ts';
import { openStores } from '../stores/stores.ts';
import { createTestClock, settle, type TestClock } from '../testClock.ts';
import { createWatched, type Watchable } from '../watched.ts';
import type { Surfaces } from '../windows/surfaces.ts';
import { createAdmissionGate, type AdmissionGate } from './admissionGate.ts';
import type { LiveClient, LiveClientEvents, LiveConnection } from './liveClient.ts';
import { createLiveHandlers } from './liveHandlers.ts';
import { createLiveRouting, type LiveRouting } from './liveRouting.ts';
import { createLiveSession, type LiveSession } from './liveSession.ts';
import { createRecentGifts } from './recentGifts.ts';
import { createRoutePolicy } from './routePolicy.ts';
import { streakOf } from './streakEnds.ts';
import type { LiveRelayState, RelayStateWord, ServerRelay } from './serverRelay.ts';
import type { Stream } from './stream.ts';
import { createStreamRoom, type StreamRoom } from './streamRoom.ts';

/** A launcher has ended, and left these streaks. */
let leave: Parameters<GiftSteps['onStreaksLeft']>[0];

/** The launcher's own books are tested beside them. */
const gifts: GiftSteps = {
  // Hands the event back untouched, so the gifts a test expects differ from the sent ones only by
  // what routing itself does.
  matchGift: (event) => event,
  ingestGift() {},
  // Keeps the listener instead of calling it, so a test can play the end of an earlier launcher by
  // calling `leave` itself.
  onStreaksLeft: (listener) => void (leave = listener),
  learnLiveGift() {},
  countLike() {},
  countFollow() {},
  setSessionViewers() {},
};

let clock: TestClock;
let gate: AdmissionGate;
let routing: LiveRouting;
let session: LiveSession;
let stream: Watchable<Stream | null>;
let streamRoom: StreamRoom;
let runningGame: string | null;
let isLoading: boolean;
/** What the game and the overlays were told, in order. */
let heard: unknown[][];
/** Every status in the order of its telling: who heard it, its word and its fields. */
let statuses: string[];
/** The realtime server's relay, as the session sees it. */
let relay: ServerRelay;
/**
 * Builds the relay's new status and passes it to the session within the same call, so what the
 * session does synchronously is already visible on the next line of a test.
 */
let report: (state: RelayStateWord, fields?: Partial<LiveRelayState>) => void;
/** Another launcher begins, with what the disk has. */
let restart: () => void;
let isFallbackOn: boolean;
let logged: unknown[][];
/** How the next connects end. */
let outcome: () => Promise<{ roomId: unknown }>;
/**
 * Holds one entry per created connection, oldest first and never removed. Its length therefore
 * counts the attempts, and `at(-1)` is the newest connection, even when that one has failed or
 * been closed.
 */
let connections: {
  username: string;
  isOpen: boolean;
  emit<E extends keyof LiveClientEvents>(event: E, record: LiveClientEvents[E]): void;
}[];

const client: LiveClient = {
  createConnection(username) {
    // Holds one handler per event name: a second `on` for the same event replaces the first, and
    // after `removeAllListeners` an emit reaches nobody.
    const handlers = new Map<string, (record: never) => void>();
    const own = {
      username,
      isOpen: true,
      emit: (event: string, record: unknown) => handlers.get(event)?.(record as never),
    };
    connections.push(own);
    return {
      // Reads `outcome` at the moment of the call, not when the connection is made, so a test can
      // change the ending between two attempts.
      connect: () => outcome(),
      fetchAvailableGifts: async () => [],
      on: (event, handler) => void handlers.set(event, handler),
      removeAllListeners: () => handlers.clear(),
      // Only marks the connection as closed and emits nothing. A test that wants a lost connection
      // must emit 'disconnected' itself.
      disconnect: () => void (own.isOpen = false),
    } satisfies LiveConnection;
  },
};

/** "connected local @mia 7" to both; a status for one of them alone says so. */
const wordsOf = ({ status, transport, username, attempt, reason, error }: ConnectionStatus) =>
  [status, transport, username && `@${username}`, attempt, reason && `(${reason})`, error && '!']
    .filter(Boolean)
    .join(' ');

beforeEach(() => {
  clock = createTestClock();
  [heard, statuses, logged, connections] = [[], [], [], []];
  runningGame = 'cube-meld';
  isLoading = false;
  outcome = async () => ({ roomId: '7' });
  isFallbackOn = true;
  const log = { log: (...line: unknown[]) => void logged.push(line), flush() {} };
  // The gate shares the test clock with routing and session. With a clock of its own, its time
  // limits would not move with `clock.pass`.
  gate = createAdmissionGate(clock);
  const recentGifts = createRecentGifts(clock.now);
  routing = createLiveRouting({
    gate,
    gifts,
    recentGifts,
    clock,
    log,
    game: {
      // Getters, so that a test can change the running game or its loading state between two
      // events without wiring routing again.
      get id() {
        return runningGame;
      },
      get value() {
        return { isLoading };
      },
      send(channel: string, payload: unknown) {
        // Statuses are kept apart from other messages, so a test of gifts or follows can compare
        // `heard` without the connection words in between.
        if (channel === 'tiktok:status') statuses.push(`game: ${wordsOf(payload as ConnectionStatus)}`);
        else heard.push(['game', channel, payload]);
      },
    } as RunningGame,
    surfaces: {
      toOverlays: (...args: unknown[]) => heard.push(['overlay', ...args]),
      toStudio(_channel: string, status: ConnectionStatus) {
        const words = wordsOf(status);
        if (statuses.at(-1) === `game: ${words}`) statuses.splice(-1, 1, words);
        else statuses.push(`studio: ${words}`);
      },
    } as unknown as Surfaces,
  });
  let status: LiveRelayState = { state: 'idle', handle: null };
  let wanted: string | null = null;
  report = (state, fields) => {
    // The handle is whatever is wanted at this moment, and `fields` come last, so they can
    // override it. After `stop` the handle is null.
    status = { state, handle: wanted, ...fields };
    session.hearRelay(status);
  };
  relay = {
    start(username) {
      wanted = username.toLowerCase();
      report('connecting');
    },
    stop() {
      // Cleared before the report, so that the 'idle' status the session hears no longer carries a
      // handle.
      wanted = null;
      report('idle');
    },
    authorize: async () => {},
    settingsChanged() {},
    get wanted() {
      return wanted;
    },
    get status() {
      return status;
    },
    get isLive() {
      return status.state === 'connected';
    },
  };
  // Created outside `restart`, so what one launcher stored is there for the next. The stream, the
  // room store and the session are replaced on a restart, while the gate, routing, recent gifts,
  // relay and clock stay as they are.
  const disk = createMemoryDisk();
  restart = () => {
    stream = createWatched<Stream | null>(null);
    streamRoom = createStreamRoom(openStores('', { disk, clock }));
    session = createLiveSession({
      loadClient: async () => client,
      relay,
      policy: createRoutePolicy(),
      // Looks at the flag on each call, so a test can switch the fallback off after the session
      // exists.
      serverFallbackAllowed: async () => isFallbackOn,
      routing,
      gate,
      recentGifts,
      stream,
      streamRoom,
      locale: { value: 'en' },
      log,
      clock,
    });
  };
  restart();
});

/**
 * Without other fields, each call gives the same sender, gift, group and message. `gift()` and
 * `gift({ count: 2 })` are thus two steps of one streak, and a test that wants a separate gift has
 * to pass its own `msgId` or `groupId`.
 */
const gift = (fields: Partial<GiftEvent> = {}): GiftEvent => ({
  giftId: 5655,
  name: 'rose',
  rawName: 'Rose',
  count: 1,
  sender: 'mia',
  nickname: 'Mia',
  profilePicture: '',
  giftType: 1,
  coins: 1,
  repeatEnd: false,
  msgId: '1',
  groupId: 'g',
  image: '',
  ...fields,
});

test("a gift as TikTok sends it reaches the game, then the overlays, in the launcher's words", async () => {
  // Spaces and the leading @ are removed before the client sees the name, but its capitals are
  // kept.
  await session.connect(' @Streamer ');
  expect(connections[0]?.username).toBe('Streamer');
  connections[0]?.emit('gift', {
    common: { msgId: '1' },
    giftId: '5655',
    repeatCount: 3,
    repeatEnd: 0,
    groupId: 'g',
    gift: { name: 'Rose', type: 1, diamondCount: 1, image: { urlList: ['https://cdn/rose.webp'] } },
    user: { displayId: 'mia', nickname: 'Mia', avatarThumb: { urlList: ['https://cdn/mia.webp'] } },
  });
  // The raw record becomes a flat one: the id '5655' turns into a number, `repeatEnd` 0 into
  // false, and each picture is the first address of its list. The overlays get the same gift plus
  // the time it was told, which is 0 because the clock has not moved.
  const told = gift({ count: 3, image: 'https://cdn/rose.webp', profilePicture: 'https://cdn/mia.webp' });
  expect(heard).toEqual([
    ['game', 'tiktok:gift', told],
    ['overlay', 'tiktok:gift', { ...told, at: 0 }],
  ]);
  // Even an empty record must not throw inside the handler. It comes out as a gift with id 0, a
  // count of 1 and no sender.
  connections[0]?.emit('gift', null);
  expect(heard[2]?.[2]).toMatchObject({ giftId: 0, count: 1, sender: '', coins: 0 });
});

test('every source has its say once, and only while it is the active one', async () => {
  gate.setActive('local');
  routing.routeGift(gift(), 'local');
  gate.setActive('server');
  // The same message at the same count as the local one before it. The three server gifts add only
  // two entries, both for the overlays: one for the step to 2 and one for the end of the streak.
  routing.routeGift(gift(), 'server');
  routing.routeGift(gift({ count: 2 }), 'server');
  routing.routeGift(gift({ count: 2, repeatEnd: true }), 'server');
  // The server hands this game its gifts itself; only the overlays still need them.
  expect(heard.map(([who]) => who)).toEqual(['game', 'overlay', 'overlay', 'overlay']);
  // A source that has just been replaced keeps a short grace for gifts. Nine seconds after the
  // switch the local gift still gets through, while the like does not; at eleven seconds the gift
  // is turned away as well.
  await clock.pass(9_000);
  routing.routeGift(gift({ msgId: 'late', groupId: 'h' }), 'local');
  routing.routeLike({ count: 1, totalLikeCount: 1, sender: 'mia' }, 'local');
  await clock.pass(2_000);
  routing.routeGift(gift({ msgId: 'too late' }), 'local');
  expect(heard.slice(4).map(([who, channel]) => `${String(who)} ${String(channel)}`)).toEqual([
    'game tiktok:gift',
    'overlay tiktok:gift',
  ]);
});

test('a game that is still loading gets from the launcher what the server has for it', () => {
  gate.setActive('server');
  isLoading = true;
  // With the server active, a loaded game gets nothing from the launcher. While it loads, the
  // launcher tells it this first gift, so the list begins with 'game'; the second gift goes to the
  // overlays alone.
  routing.routeGift(gift(), 'server');
  isLoading = false;
  routing.routeGift(gift({ count: 2 }), 'server');
  expect(heard.map(([who]) => who)).toEqual(['game', 'overlay', 'overlay']);
});

test('of a streak that the last launcher has heard, game and overlays get the rest', () => {
  gate.setActive('local');
  // The earlier launcher had told 27 of this streak. TikTok counts a streak from its start, so the
  // next message says 61 and the difference, 61 - 27 = 34, is what is still owed.
  leave([{ streak: streakOf(gift()), count: 27, wasSilent: true, gift: null }]);
  routing.routeGift(gift({ count: 61 }), 'local');
  expect(heard.map(([who, , what]) => [who, (what as GiftEvent).count])).toEqual([
    ['game', 34],
    ['overlay', 34],
  ]);
});

test('a viewer follows once in a stream, and a long message is cut for the game', () => {
  gate.setActive('local');
  const follow = (sender: string) =>
    routing.routeFollow({ sender, nickname: '', profilePicture: '' }, 'local');
  // Gives three follows: 'Mia' and 'mia' are one viewer, since case does not matter, while follows
  // without a name can't be told apart and each count.
  for (const sender of ['Mia', 'mia', '', '']) follow(sender);
  expect(heard.filter(([who]) => who === 'game')).toHaveLength(3);
  routing.forgetFollowers();
  follow('mia');
  expect(heard.filter(([who]) => who === 'game')).toHaveLength(4);
  heard = [];
  const chat: ChatEvent = {
    uniqueId: 'mia',
    nickname: '',
    comment: 'a'.repeat(300),
    profilePicture: '',
    msgId: '',
  };
  // Of 300 characters the game gets the first 200. The overlays hear no chat at all, so there is
  // just this one entry.
  routing.routeChat(chat, 'local');
  expect(heard).toEqual([['game', 'tiktok:chat', { ...chat, comment: 'a'.repeat(200) }]]);
});

/**
 * Both failures are plain errors that differ only in their text, and that text decides the way on:
 * a first connect that meets `offline` ends in an error, while one that meets `timedOut` is handed
 * to the relay if that is allowed.
 */
const offline = () => Promise.reject(new Error("The requested user isn't online"));
const timedOut = () => Promise.reject(new Error('Timed out'));

test('a lost connection is tried again after 2, 4, 8, 16 and four times 30 seconds, then given up', async () => {
  await session.connect('streamer');
  outcome = offline;
  statuses = [];
  connections[0]?.emit('disconnected', {});
  const waits = [2, 4, 8, 16, 30, 30, 30, 30];
  for (const [index, seconds] of waits.entries()) {
    // Stops one millisecond short, to show that the attempt comes neither early nor late. Before
    // the first wait there is 1 connection, after it 2, and after all eight waits 9.
    await clock.pass(seconds * 1000 - 1);
    expect(connections).toHaveLength(index + 1);
    await clock.pass(1);
    expect(connections).toHaveLength(index + 2);
  }
  expect(statuses.slice(0, 5)).toEqual([
    'disconnected',
    'studio: reconnecting @streamer 1',
    'connecting @streamer',
    'studio: reconnecting @streamer 1 !',
    'studio: reconnecting @streamer 2',
  ]);
  expect(statuses.at(-1)).toBe('error @streamer !');
  // Ten more minutes bring no tenth connection, so no timer is left running after giving up.
  await clock.pass(600_000);
  expect(connections).toHaveLength(9);
  // The Reconnect button has one more try; once it works, the count begins anew.
  outcome = async () => ({ roomId: '7' });
  await session.connect('streamer');
  connections.at(-1)?.emit('disconnected', {});
  expect(statuses.at(-1)).toBe('studio: reconnecting @streamer 1');
});

test('a session that ends while it connects stays ended, and the next one need not wait for it', async () => {
  let open = (_room: { roomId: unknown }) => {};
  outcome = () => new Promise((resolve) => (open = resolve));
  const first = session.connect('streamer');
  // Lets the client load and the first connection come into being. Its connect then hangs until
  // the test calls `open`.
  await settle();
  // While one connect is still pending, another name is told to the streamer but opens no second
  // connection.
  await session.connect('other');
  expect(connections).toHaveLength(1);
  session.end();
  outcome = async () => ({ roomId: '8' });
  await session.connect('streamer');
  // The first attempt succeeds only now, after its session has ended. It must neither show up as
  // connected nor disturb the second connection, which is why the statuses hold a single
  // 'connected'.
  open({ roomId: '7' });
  await first;
  expect(connections.map(({ isOpen }) => isOpen)).toEqual([false, true]);
  expect(statuses).toEqual([
    'connecting @streamer',
    'connecting @other',
    'connecting @streamer',
    'connected local @streamer',
  ]);
});

test('a session that ends before its client is loaded leaves no failure behind that nobody hears', async () => {
  outcome = timedOut;
  const connecting = session.connect('streamer');
  // Called in the same turn as `connect`, before the promise for the client can resolve. The
  // connection is still made later, and has to end up closed.
  session.end();
  await connecting;
  // An unheard failure would end this test run.
  await settle();
  expect(connections.map(({ isOpen }) => isOpen)).toEqual([false]);
});

test('a room that never answers is given up after a minute, and closed should it open after all', async () => {
  await session.connect('streamer');
  let open = (_room: { roomId: unknown }) => {};
  outcome = () => new Promise((resolve) => (open = resolve));
  connections[0]?.emit('disconnected', {});
  await clock.pass(2_000);
  expect(connections).toHaveLength(2);
  // The second connection has hung for a minute, so it counts as failed and the next try waits 4
  // seconds as attempt 2.
  await clock.pass(60_000);
  expect(statuses.at(-1)).toBe('studio: reconnecting @streamer 2');
  outcome = async () => ({ roomId: '7' });
  await clock.pass(4_000);
  expect(statuses.at(-1)).toBe('connected local @streamer');
  // Giving up has already closed this connection. It is marked open by hand, so that the false at
  // the end can come only from a second close, when the room opens late.
  connections[1]!.isOpen = true;
  open({ roomId: '7' });
  await settle();
  expect(connections.map(({ isOpen }) => isOpen)).toEqual([false, false, true]);
});

test('another streamer starts with a clean slate, and no name at all changes nothing', async () => {
  await session.connect('streamer');
  routing.routeFollow({ sender: 'mia', nickname: '', profilePicture: '' }, 'local');
  statuses = [];
  // Nothing is left of this name once the @ and the spaces are gone. The streamer hears an error
  // and then the standing status again, and the open connection stays.
  await session.connect(' @ ');
  expect(connections[0]?.isOpen).toBe(true);
  expect(statuses).toEqual(['error !', 'connected local @streamer']);
  outcome = offline;
  connections[0]?.emit('disconnected', {});
  await clock.pass(2_000);
  await session.connect('other');
  expect(statuses.at(-1)).toBe('error !');
  heard = [];
  // The same viewer has followed before, in the other stream. Two entries, for game and overlay,
  // show that the new streamer starts with no known followers.
  routing.routeFollow({ sender: 'mia', nickname: '', profilePicture: '' }, 'local');
  expect(heard).toHaveLength(2);
});

test('a stream that only the relay brings begins with its first connection', async () => {
  outcome = timedOut;
  await session.connect('mia');
  await clock.pass(10);
  report('connected');
  outcome = async () => ({ roomId: '7' });
  // Brings the local connection back while the relay serves. The start stays at 10, when the relay
  // connected; it is neither 0, when the name was entered, nor the time of the local connection.
  await clock.pass(60_000);
  expect(stream.value).toMatchObject({ transport: 'local', startedAt: 10 });
});

test('who follows the stream sees one start, whatever happens to the connection, until it ends', async () => {
  const seen: unknown[] = [];
  stream.watch((now) => seen.push(now && [now.username, now.at, now.transport, now.startedAt]));
  await clock.pass(5);
  await session.connect('@mia');
  outcome = timedOut;
  connections[0]?.emit('disconnected', {});
  // Two failed tries, after 2 and then 4 seconds, are what it takes before a lost connection goes
  // over to the relay.
  await clock.pass(2_000 + 4_000);
  report('connected');
  outcome = async () => ({ roomId: '7' });
  // The clock now stands at 5 + 6,000 + 60,000 = 66,005, which is the start of the next streamer's
  // stream below.
  await clock.pass(60_000);
  await session.connect('other');
  connections.at(-1)?.emit('streamEnd', {});
  // Drops steps that repeat the one before them, because only the changes matter here. The first
  // step always stays, as there is nothing before it to equal.
  const steps = seen.filter((step, index) => JSON.stringify(step) !== JSON.stringify(seen[index - 1]));
  expect(steps).toEqual([
    null,
    ['mia', 'connecting', 'local', null],
    ['mia', 'connected', 'local', 5],
    ['mia', 'connecting', 'local', 5],
    ['mia', 'connecting', 'server', 5],
    ['mia', 'connected', 'server', 5],
    ['mia', 'connected', 'local', 5],
    ['other', 'connecting', 'local', null],
    ['other', 'connected', 'local', 66_005],
    null,
  ]);
});

test('a stream in the same room is the same one for the next game and the next launcher, until TikTok ends it', async () => {
  /** Which stream it is and since when, and the room that is known. */
  const seen: unknown[] = [];
  // Reads `first`, which is declared further down, so it may be called only after the first
  // connect.
  const look = () =>
    seen.push([stream.value?.id === first && 'the first', stream.value?.startedAt, streamRoom.value?.roomId]);
  const go = async (transport: 'local' | 'server' = 'local') => {
    // A second passes before each connect, so a stream that began anew would show a different
    // start. The last one does: 65,000 instead of 0.
    await clock.pass(1_000);
    outcome = transport === 'local' ? async () => ({ roomId: '7' }) : timedOut;
    await session.connect('mia');
    if (transport === 'server') report('connected');
    look();
  };
  await session.connect('mia');
  const first = stream.value?.id;
  session.end();
  look();
  await go();
  await clock.pass(1_000);
  restart();
  look();
  await go();
  // This launcher hears first from the relay, which gives no room, so at 4,000 it can only begin a
  // new stream. A minute later the local connection names room 7, and the stream takes back its
  // first id and its start at 0.
  restart();
  // The relay names no room; the own connection knows it again.
  await go('server');
  outcome = async () => ({ roomId: '7' });
  await clock.pass(60_000);
  look();
  connections.at(-1)?.emit('streamEnd', {});
  look();
  await go();
  expect(seen).toEqual([
    [false, undefined, '7'],
    ['the first', 0, '7'],
    [false, undefined, '7'],
    ['the first', 0, '7'],
    [false, 4_000, undefined],
    ['the first', 0, '7'],
    [false, undefined, undefined],
    [false, 65_000, '7'],
  ]);
});

/** What happens to a stream, and what the streamer is told of it from there on. */
test.each<[string, () => unknown, string[]]>([
  ['the end of the stream', () => connections[0]?.emit('streamEnd', {}), ['disconnected (stream ended)']],
  ['another name', () => session.connect('other'), ['connecting @other', 'connected local @other']],
  [
    'a room that is offline',
    () => ((outcome = offline), session.connect('other')),
    ['connecting @other', 'error !'],
  ],
  [
    'a name that no relay can serve',
    () => ((outcome = timedOut), session.connect('x')),
    ['connecting @x', 'error !'],
  ],
  [
    'a relay that is switched off',
    () => ((isFallbackOn = false), (outcome = timedOut), session.connect('other')),
    ['connecting @other', 'error !'],
  ],
  [
    'a time-out, whose stream the relay takes over until it ends',
    async () => {
      // A time-out on the first connect goes to the relay at once, without the two tries that a
      // lost connection gets.
      outcome = timedOut;
      await session.connect('Other');
      report('deferred');
      report('connected', { viewers: 3 });
      // A lost relay is told differently to each side: the game hears 'disconnected', while the
      // studio hears that it is reconnecting, and why.
      report('reconnecting', { reason: 'connection-lost' });
      report('connected');
      report('ended', { reason: 'stream-ended' });
    },
    [
      'connecting @Other',
      'connecting server @Other',
      'studio: connecting server @Other',
      'studio: connecting server @Other',
      'connected server @Other',
      'game: disconnected server',
      'studio: reconnecting server @Other (connection-lost)',
      'connected server @Other',
      'disconnected server (stream ended)',
    ],
  ],
  [
    'a mistyped name, which the relay refuses, too, again and again',
    async () => {
      outcome = () => Promise.reject(new Error('API Error 19881007 (user_not_found), SIGI_STATE'));
      await session.connect('othre');
      // The relay keeps trying and failing, but the streamer is told of the error once. Neither
      // the repeats nor the 'connecting' between them add a status.
      for (let n = 0; n < 3; n++) {
        report('error', { error: 'no-room' });
        report('connecting');
      }
    },
    ['connecting @othre', 'connecting server @othre', 'studio: connecting server @othre', 'error @othre !'],
  ],
  [
    'a relay that tells how it stands before it joins',
    async () => {
      outcome = timedOut;
      await session.connect('other');
      // An idle relay has five seconds to start joining. It does so one millisecond before they
      // end, which calls off the error; the five further seconds below show that no timer is left.
      report('idle');
      await clock.pass(4_999);
      report('connecting');
      await clock.pass(5_000);
      report('connected');
    },
    [
      'connecting @other',
      'connecting server @other',
      'studio: connecting server @other',
      'studio: connecting server @other',
      'connected server @other',
    ],
  ],
  [
    'a relay that finds no room',
    async () => {
      outcome = timedOut;
      await session.connect('other');
      report('idle');
      await clock.pass(4_999);
      // A marker among the statuses. It shows that the error comes with the last millisecond and
      // not before.
      statuses.push('5 seconds later');
      await clock.pass(1);
    },
    [
      'connecting @other',
      'connecting server @other',
      'studio: connecting server @other',
      '5 seconds later',
      'error @other !',
    ],
  ],
])('the streamer is told of %s', async (_, happens, told) => {
  // Each case begins from a working local connection, and the statuses are emptied after it, so
  // `told` lists only what the case itself causes.
  await session.connect('streamer');
  statuses = [];
  await happens();
  expect(statuses).toEqual(told);
});

test('errors are told in the words of the streamer', async () => {
  const errors: unknown[] = [];
  const { publishStatus } = routing;
  // Records the error of each status and then passes the status on. The localized text goes first;
  // a status without an error adds undefined, which the filter below removes.
  routing.publishStatus = (status) => (errors.push(status.localError ?? status.error), publishStatus(status));
  outcome = () =>
    Promise.reject(new TypeError("Cannot read properties of undefined (reading 'retry-after')"));
  await session.connect('mia');
  outcome = offline;
  await session.connect('leo');
  expect(errors.filter(Boolean)).toEqual([
    'Too many connections in a short time. Try again in a few minutes.',
    "@leo isn't live on TikTok yet. Start your stream, then connect.",
  ]);
});

/**
 * The least of a gift in TikTok's own shape, told apart by its message id alone.
 */
const raw = (msgId: string) => ({
  common: { msgId },
  giftId: '5655',
  repeatCount: 1,
  user: { displayId: 'mia' },
});

test('the relay serves until the own connection works again and the gifts pause', async () => {
  outcome = timedOut;
  await session.connect('streamer');
  report('connected');
  routing.routeGift(gift({ msgId: 'a' }), 'server');
  await clock.pass(59_999);
  expect(connections).toHaveLength(1);
  outcome = async () => ({ roomId: '7' });
  routing.routeGift(gift({ msgId: 'b' }), 'server');
  // A minute after the relay took over, the local connection is tried and works. The relay stays
  // the active source all the same, so that no gift is lost or doubled in the handover.
  await clock.pass(1);
  const own = connections.at(-1);
  expect([connections.length, gate.active]).toEqual([2, 'server']);
  await clock.pass(4_000);
  own?.emit('gift', raw('c'));
  // Only the local connection brings this gift. It is held back while the relay is active and told
  // at the handover, whereas 'c', which the relay brought too, is not told again.
  own?.emit('gift', raw('missed'));
  routing.routeGift(gift({ msgId: 'c' }), 'server');
  heard = [];
  // Five seconds after the last relay gift the relay is still active; one second later the local
  // connection takes over and the relay is stopped.
  await clock.pass(5_000);
  expect(gate.active).toBe('server');
  await clock.pass(1_000);
  expect([gate.active, relay.wanted, statuses.at(-1)]).toEqual(['local', null, 'connected local @streamer']);
  own?.emit('gift', raw('c'));
  own?.emit('gift', raw('d'));
  const told = heard.filter(([who]) => who === 'game').map(([, , what]) => (what as GiftEvent).msgId);
  expect(told).toEqual(['missed', 'd']);
  own?.emit('disconnected', {});
  expect(statuses.at(-1)).toBe('studio: reconnecting @streamer 1');
});

test('a relay whose gifts never pause is left after 90 seconds, and a failed probe waits 5 minutes', async () => {
  outcome = timedOut;
  await session.connect('streamer');
  report('connected');
  // The probe after one minute fails, making 2 connections. The next is due 300 seconds later, so
  // this stops one millisecond before it.
  await clock.pass(60_000 + 299_999);
  expect(connections).toHaveLength(2);
  outcome = async () => ({ roomId: '7' });
  routing.routeGift(gift({ msgId: 'first' }), 'server');
  await clock.pass(1);
  // A gift each second leaves no pause to switch in. After 89 seconds the relay is still active,
  // and at 90 the switch comes regardless.
  for (let second = 0; second < 89; second++) {
    await clock.pass(1_000);
    routing.routeGift(gift({ msgId: String(second) }), 'server');
  }
  expect(gate.active).toBe('server');
  await clock.pass(1_000);
  expect(gate.active).toBe('local');
});

test('a stream that ended while neither way was in the room is over at the next look', async () => {
  await session.connect('streamer');
  outcome = timedOut;
  connections[0]?.emit('disconnected', {});
  await clock.pass(2_000 + 4_000);
  report('error', { error: 'no way' });
  outcome = offline;
  // The relay has failed but the stream still counts as running. The next local try finds the
  // streamer offline, and only that ends it, with no stream and no wanted relay left.
  await clock.pass(60_000);
  expect([statuses.at(-1), stream.value, relay.wanted]).toEqual([
    'disconnected server (stream ended)',
    null,
    null,
  ]);
});

test('while the relay is away, the own connection is tried at once, then after 2, 4, 8, 16 and every 30 seconds', async () => {
  outcome = timedOut;
  await session.connect('streamer');
  report('connected');
  report('reconnecting');
  await settle();
  for (const [index, seconds] of [2, 4, 8, 16, 30, 30].entries()) {
    // The try made at once is already the second connection, hence index + 2. Six waits later
    // there are 8.
    expect(connections).toHaveLength(index + 2);
    await clock.pass(seconds * 1000 - 1);
    expect(connections).toHaveLength(index + 2);
    await clock.pass(1);
  }
  // It comes back, and goes once more.
  report('connected');
  // The try that was already due in 30 seconds still takes place and is the ninth. As the relay is
  // back, its failure is followed by the long wait of 5 minutes, which stops here one millisecond
  // short.
  await clock.pass(30_000 + 299_999);
  expect(connections).toHaveLength(9);
  outcome = async () => ({ roomId: '7' });
  report('error', { error: 'no way' });
  await settle();
  expect(statuses.at(-1)).toBe('connected local @streamer');
});

test('a room that is offline for a moment while the relay is away has not ended', async () => {
  outcome = timedOut;
  await session.connect('streamer');
  report('connected');
  outcome = offline;
  report('reconnecting');
  await settle();
  // Waits of 2, 4, 8 and 16 seconds add up to 30. The room may look offline until then; finding it
  // offline at second 30 is what ends the stream.
  await clock.pass(29_999);
  expect(stream.value?.username).toBe('streamer');
  await clock.pass(1);
  expect([statuses.at(-1), stream.value]).toEqual(['disconnected server (stream ended)', null]);
});

const openAfter =
  (replay: () => void, roomId = '7') =>
  async () => {
    // Runs while the connect is still pending, so the messages arrive before the session has
    // learned which room it is in.
    replay();
    return { roomId };
  };
const replay = (...ids: string[]) => {
  const own = connections.at(-1);
  for (const id of ids) own?.emit('gift', raw(id));
  // Rides along to show that old likes and chats are not told either. One that got through would
  // be an extra entry in `played()`.
  own?.emit('like', { count: 5 });
  own?.emit('chat', { content: 'hi' });
};
const played = () => heard.filter(([who]) => who === 'game').map(([, , what]) => (what as GiftEvent).msgId);

test('where only the relay has been, the last messages count from its last gift on', async () => {
  outcome = timedOut;
  await session.connect('streamer');
  report('connected');
  routing.routeGift(gift({ msgId: 'relayed' }), 'server');
  heard = [];
  // Of the three gifts, the one the relay told last marks the place: 'before' lies ahead of it and
  // is dropped, 'relayed' is known, and only 'missed' is new.
  outcome = openAfter(() => replay('before', 'relayed', 'missed'));
  report('reconnecting');
  await settle();
  expect([gate.active, played()]).toEqual(['local', ['missed']]);
});

test('another room is another stream: it begins anew, and nothing from before counts', async () => {
  const starts: unknown[] = [];
  stream.watch((now) => starts.push(now && now.startedAt));
  await session.connect('streamer');
  connections[0]?.emit('disconnected', {});
  await clock.pass(1_999);
  outcome = openAfter(() => replay('before'), '8');
  await clock.pass(1);
  expect(played()).toEqual([]);
  // A null lies between the two starts, so whoever watches sees the old stream end before the new
  // one begins at 2,000.
  expect(starts.slice(-3)).toEqual([0, null, 2_000]);
  connections.at(-1)?.emit('gift', raw('now'));
  expect(played()).toEqual(['now']);
});

test("the room's last messages, which every connect brings again, count once and only for who was there", async () => {
  outcome = openAfter(() => replay('before'));
  await session.connect('streamer');
  // On the first connect nobody was there for the old messages, so they are not told. After the
  // gap below, the same kind of replay does bring the gift that was missed.
  expect(heard).toEqual([]);
  connections[0]?.emit('gift', raw('seen'));
  connections[0]?.emit('disconnected', {});
  heard = [];
  outcome = openAfter(() => replay('before', 'seen', 'missed'));
  await clock.pass(2_000);
  expect(heard.map(([who, , what]) => [who, (what as GiftEvent).msgId])).toEqual([
    ['game', 'missed'],
    ['overlay', 'missed'],
  ]);

  // The relay takes over, and loses the room as well.
  outcome = timedOut;
  connections.at(-1)?.emit('disconnected', {});
  await clock.pass(2_000 + 4_000);
  report('connected');
  routing.routeGift(gift({ msgId: 'relayed' }), 'server');
  report('reconnecting');
  heard = [];
  // Here the marks come from both ways: 'missed' was told by the local connection and 'relayed' by
  // the relay, so just the third gift is new.
  outcome = openAfter(() => replay('missed', 'relayed', 'missed by both'));
  await clock.pass(60_000);
  expect([gate.active, played()]).toEqual(['local', ['missed by both']]);
});

test('the stream stays connected for the next game, while a game moves between processes and after a crash, until the last one is closed', async () => {
  const game = createRunningGame();
  const told: unknown[] = [];
  // Stands in for a game's process. It notes the status if there is one and otherwise the count,
  // so 'kite-loop: 4' is a gift of four.
  const handle = (gameId: string) =>
    ({
      gameId,
      hasCrashed: gameId === 'crashed',
      send: (_channel: string, { status, count }: ConnectionStatus & GiftEvent) =>
        told.push(`${gameId}: ${status ?? count}`),
    }) as unknown as GameHandle;
  const handlers = createLiveHandlers(
    {
      game,
      stream,
      streamRoom,
      locale: createUiLocale(),
      session: createSession(() => {}),
      services: readServices({}),
      flags: async () => ({}),
      surfaces: {
        toStudio: (_channel: string, status: { status: string }) => statuses.push(status.status),
        toOverlays() {},
      } as never,
      log: { log() {}, flush() {} },
    },
    { gifts, gameSettings: { onBindings() {} }, listeners: [] },
    async () => client,
  );
  // Starts a game, connects, makes the change and tells whether the newest connection is still
  // open. The handler does its work without being awaited, so the settling before the change is
  // needed.
  const isOpenAfter = async (change: (playing: GameHandle) => void) => {
    const playing = handle('cube-meld');
    game.set(playing);
    handlers['tiktok:connect']({} as never, 'mia');
    await settle();
    change(playing);
    return connections.at(-1)?.isOpen;
  };
  const give = (repeatCount: number) =>
    connections
      .at(-1)
      ?.emit('gift', { common: { msgId: String(repeatCount) }, repeatCount, gift: { type: 1 } });
  // The same game under a new handle is a move to another process. It gets the streak's full 3,
  // although the old process had already been told 2.
  expect(await isOpenAfter(() => (give(2), game.set(handle('cube-meld'))))).toBe(true);
  // What moves has played nothing yet.
  give(3);
  expect(told.at(-1)).toBe('cube-meld: 3');
  expect(await isOpenAfter(() => game.set(handle('kite-loop')))).toBe(true);
  // The next game needs no "Connect", and a press on it doesn't leave the room.
  expect(told.at(-1)).toBe('kite-loop: connected');
  // A different game gets only what is new: 7 less the 3 that the game before it has played makes
  // 4.
  give(7);
  expect(told.pop()).toBe('kite-loop: 4');
  const before = connections.length;
  handlers['tiktok:connect']({} as never, '@Mia');
  expect([connections.length, told.at(-1)]).toEqual([before, 'kite-loop: connected']);
  const crashed = handle('crashed');
  game.set(crashed);
  // Clearing a crashed game leaves the connection open, while clearing one that closed normally,
  // as in the next check, ends it.
  expect(await isOpenAfter(() => (game.set(crashed), game.clear(crashed)))).toBe(true);
  expect(await isOpenAfter(game.clear)).toBe(false);
  expect(statuses.at(-1)).toBe('disconnected');
});
