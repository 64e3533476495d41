import { beforeEach, expect, test } from 'vitest';
import type { ChatEvent, GiftEvent } from '../../shared/records/live.ts';
import type { Clock } from '../clock.ts';
import { createRunningGame, type GameHandle, type RunningGame } from '../games/runningGame.ts';
import type { GiftSteps } from '../gifts/gifts.ts';
import { readServices } from '../services.ts';
import type { Surfaces } from '../windows/surfaces.ts';
import { createAdmissionGate, type AdmissionGate } from './admissionGate.ts';
import type { LiveClient, LiveClientEvents, LiveConnection } from './liveClient.ts';
import { createLiveHandlers } from './liveHandlers.ts';
import { createLiveRouting, type LiveRouting } from './liveRouting.ts';
import { createLiveSession, type LiveSession } from './liveSession.ts';
import type { Stream } from './stream.ts';
import { createWatched, type Watchable } from '../watched.ts';

/** A clock that stands still until a test moves it. */
function createTestClock(): Clock & { pass(ms: number): Promise<void> } {
  let time = 0;
  const waits = new Set<{ at: number; run: () => void }>();
  return {
    now: () => time,
    after(ms, run) {
      const wait = { at: time + ms, run };
      waits.add(wait);
      return () => waits.delete(wait);
    },
    async pass(ms) {
      time += ms;
      for (const wait of waits) {
        if (wait.at > time) continue;
        waits.delete(wait);
        wait.run();
      }
      await settle();
    },
  };
}

/** The launcher's own books are tested beside them. */
const gifts: GiftSteps = {
  matchGift: (event) => event,
  ingestGift() {},
  learnLiveGift() {},
  countLike() {},
  countFollow() {},
  setSessionViewers() {},
};

const settle = () => new Promise((resolve) => setImmediate(resolve));

let clock: ReturnType<typeof createTestClock>;
let gate: AdmissionGate;
let routing: LiveRouting;
let session: LiveSession;
let stream: Watchable<Stream | null>;
let runningGame: string | null;
/** What the game and the overlays were told, in order. */
let heard: unknown[][];
let statuses: string[];
let logged: unknown[][];
/** How the next connects end. */
let outcome: () => Promise<{ roomId: unknown }>;
let connections: {
  username: string;
  isOpen: boolean;
  emit<E extends keyof LiveClientEvents>(event: E, record: LiveClientEvents[E]): void;
}[];

const client: LiveClient = {
  createConnection(username) {
    const handlers = new Map<string, (record: never) => void>();
    const own = {
      username,
      isOpen: true,
      emit: (event: string, record: unknown) => handlers.get(event)?.(record as never),
    };
    connections.push(own);
    return {
      connect: () => outcome(),
      fetchAvailableGifts: async () => [],
      on: (event, handler) => void handlers.set(event, handler),
      removeAllListeners: () => handlers.clear(),
      disconnect: () => void (own.isOpen = false),
    } satisfies LiveConnection;
  },
};

beforeEach(() => {
  clock = createTestClock();
  [heard, statuses, logged, connections] = [[], [], [], []];
  runningGame = 'cube-meld';
  outcome = async () => ({ roomId: '7' });
  gate = createAdmissionGate(clock);
  stream = createWatched<Stream | null>(null);
  routing = createLiveRouting({
    gate,
    gifts,
    game: {
      get id() {
        return runningGame;
      },
      send: (channel: string, ...args: unknown[]) => {
        if (channel !== 'tiktok:status') heard.push(['game', channel, ...args]);
      },
    } as RunningGame,
    surfaces: {
      toOverlays: (...args: unknown[]) => heard.push(['overlay', ...args]),
      toStudio: (_channel: string, status: { status: string; attempt?: number }) =>
        statuses.push([status.status, status.attempt].filter(Boolean).join(' ')),
    } as unknown as Surfaces,
    log: { log: (...line) => logged.push(line), flush: () => {} },
  });
  session = createLiveSession({
    loadClient: async () => client,
    routing,
    gate,
    stream,
    log: { log: (...line) => logged.push(line), flush: () => {} },
    clock,
  });
});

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
  const told = gift({ count: 3, image: 'https://cdn/rose.webp', profilePicture: 'https://cdn/mia.webp' });
  expect(heard).toEqual([
    ['game', 'tiktok:gift', told],
    ['overlay', 'tiktok:gift', told],
  ]);
  connections[0]?.emit('gift', null);
  expect(heard[2]?.[2]).toMatchObject({ giftId: 0, count: 1, sender: '', coins: 0 });
});

test('every source has its say once, and only while it is the active one', async () => {
  gate.setActive('local');
  routing.routeGift(gift(), 'local');
  gate.setActive('server');
  routing.routeGift(gift(), 'server');
  routing.routeGift(gift({ count: 2 }), 'server');
  routing.routeGift(gift({ count: 2, repeatEnd: true }), 'server');
  // The server hands this game its gifts itself; only the overlays still need them.
  expect(heard.map(([who]) => who)).toEqual(['game', 'overlay', 'overlay', 'overlay']);
  await clock.pass(9_000);
  routing.routeGift(gift({ msgId: 'late' }), 'local');
  routing.routeLike({ count: 1, totalLikeCount: 1, sender: 'mia' }, 'local');
  await clock.pass(2_000);
  routing.routeGift(gift({ msgId: 'too late' }), 'local');
  expect(heard.slice(4).map(([who, channel]) => `${String(who)} ${String(channel)}`)).toEqual([
    'game tiktok:gift',
    'overlay tiktok:gift',
  ]);
});

test('a viewer follows once in a stream, and a long message is cut for the game', () => {
  gate.setActive('local');
  const follow = (sender: string) =>
    routing.routeFollow({ sender, nickname: '', profilePicture: '' }, 'local');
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
  routing.routeChat(chat, 'local');
  expect(heard).toEqual([['game', 'tiktok:chat', { ...chat, comment: 'a'.repeat(200) }]]);
});

test('a lost connection is tried again after 2, 4, 8, 16 and four times 30 seconds, then given up', async () => {
  await session.connect('streamer');
  outcome = () => Promise.reject(new Error('socket hang up'));
  statuses = [];
  connections[0]?.emit('disconnected', {});
  const waits = [2, 4, 8, 16, 30, 30, 30, 30];
  for (const [index, seconds] of waits.entries()) {
    await clock.pass(seconds * 1000 - 1);
    expect(connections).toHaveLength(index + 1);
    await clock.pass(1);
    expect(connections).toHaveLength(index + 2);
  }
  expect(statuses.slice(0, 5)).toEqual([
    'disconnected',
    'reconnecting 1',
    'connecting',
    'reconnecting 1',
    'reconnecting 2',
  ]);
  expect(statuses.at(-1)).toBe('error');
  await clock.pass(600_000);
  expect(connections).toHaveLength(9);
  // The Reconnect button has one more try; once it works, the count begins anew.
  outcome = async () => ({ roomId: '7' });
  await session.connect('streamer');
  connections.at(-1)?.emit('disconnected', {});
  expect(statuses.at(-1)).toBe('reconnecting 1');
});

test('a first connect that fails is told and not repeated', async () => {
  outcome = () => Promise.reject(new Error("The requested user isn't online"));
  await session.connect('streamer');
  await clock.pass(600_000);
  expect(statuses).toEqual(['connecting', 'error']);
  expect(logged.find(([event]) => event === 'connect-fail')?.[1]).toMatchObject({ kind: 'offline' });
});

test('a session that ends while it connects stays ended, and the next one need not wait for it', async () => {
  let open = (_room: { roomId: unknown }) => {};
  outcome = () => new Promise((resolve) => (open = resolve));
  const first = session.connect('streamer');
  await settle();
  await session.connect('other');
  expect(connections).toHaveLength(1);
  session.end();
  outcome = async () => ({ roomId: '8' });
  await session.connect('streamer');
  open({ roomId: '7' });
  await first;
  expect(connections.map(({ isOpen }) => isOpen)).toEqual([false, true]);
  expect(statuses).toEqual(['connecting', 'connecting', 'connecting', 'connected']);
});

test('a room that never answers is given up after a minute, and closed should it open after all', async () => {
  await session.connect('streamer');
  let open = (_room: { roomId: unknown }) => {};
  outcome = () => new Promise((resolve) => (open = resolve));
  connections[0]?.emit('disconnected', {});
  await clock.pass(2_000);
  expect(connections).toHaveLength(2);
  await clock.pass(60_000);
  expect(statuses.at(-1)).toBe('reconnecting 2');
  outcome = async () => ({ roomId: '7' });
  await clock.pass(4_000);
  expect(statuses.at(-1)).toBe('connected');
  connections[1]!.isOpen = true;
  open({ roomId: '7' });
  await settle();
  expect(connections.map(({ isOpen }) => isOpen)).toEqual([false, false, true]);
});

test('another streamer starts with a clean slate', async () => {
  await session.connect('streamer');
  routing.routeFollow({ sender: 'mia', nickname: '', profilePicture: '' }, 'local');
  outcome = () => Promise.reject(new Error('socket hang up'));
  connections[0]?.emit('disconnected', {});
  await clock.pass(2_000);
  outcome = () => Promise.reject(new Error("The requested user isn't online"));
  await session.connect('other');
  expect(statuses.at(-1)).toBe('error');
  heard = [];
  routing.routeFollow({ sender: 'mia', nickname: '', profilePicture: '' }, 'local');
  expect(heard).toHaveLength(2);
});

test('who follows the stream sees one start, whatever happens to the connection, until it ends', async () => {
  const seen: unknown[] = [];
  stream.watch((now) => seen.push(now && [now.username, now.at, now.startedAt]));
  await clock.pass(5);
  await session.connect('@mia');
  connections[0]?.emit('disconnected', {});
  await clock.pass(2_000);
  await session.connect('other');
  connections.at(-1)?.emit('streamEnd', {});
  expect(seen).toEqual([
    null,
    ['mia', 'connecting', null],
    ['mia', 'connected', 5],
    ['mia', 'connecting', 5],
    ['mia', 'connecting', 5],
    ['mia', 'connected', 5],
    ['other', 'connecting', null],
    ['other', 'connected', 2_005],
    null,
  ]);
});

test('the end of the stream ends the session', async () => {
  await session.connect('streamer');
  connections[0]?.emit('streamEnd', {});
  await clock.pass(60_000);
  expect(statuses).toEqual(['connecting', 'connected', 'disconnected']);
  expect(connections).toHaveLength(1);
});

test('the stream is connected until its game ends or another begins, and while it moves between processes', async () => {
  const game = createRunningGame();
  const handle = (gameId: string) => ({ gameId, send() {} }) as unknown as GameHandle;
  const handlers = createLiveHandlers(
    {
      game,
      stream,
      services: readServices({}),
      surfaces: {
        toStudio: (_channel: string, status: { status: string }) => statuses.push(status.status),
      } as never,
      log: { log() {}, flush() {} },
    },
    { gifts },
    async () => client,
  );
  const isOpenAfter = async (change: (playing: GameHandle) => void) => {
    const playing = handle('cube-meld');
    game.set(playing);
    handlers['tiktok:connect']({} as never, 'mia');
    await settle();
    change(playing);
    return connections.at(-1)?.isOpen;
  };
  expect(await isOpenAfter(() => game.set(handle('cube-meld')))).toBe(true);
  expect(await isOpenAfter(() => game.set(handle('kite-loop')))).toBe(false);
  expect(await isOpenAfter(game.clear)).toBe(false);
  expect(statuses.at(-1)).toBe('disconnected');
});
