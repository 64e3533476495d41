import { beforeEach, expect, test } from 'vitest';
import type { GiftEvent } from '../../shared/records/live.ts';
import { flushPromises } from '../testClock.ts';
import {
  gift,
  type FakeTikTokLive,
  failAsOffline,
  createFakeTikTokLive,
  rawGift,
  failWithTimeout,
} from './fakeTikTokLive.ts';

let live: FakeTikTokLive;
beforeEach(() => void (live = createFakeTikTokLive()));

test('the relay delivers gifts until a direct connection works and the gifts pause', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  live.eventDistributor.routeGift(gift({ msgId: 'a' }), 'server');
  await live.clock.advanceAsync(59_999);
  expect(live.connections).toHaveLength(1);
  live.connectResult = async () => ({ roomId: '7' });
  await live.clock.advanceAsync(18_001);
  live.eventDistributor.routeGift(gift({ msgId: 'b' }), 'server');
  const directConnection = live.connections.at(-1);
  expect([live.connections.length, live.eventFilter.active]).toEqual([2, 'server']);
  await live.clock.advanceAsync(4_000);
  directConnection?.emit('gift', rawGift('c'));
  directConnection?.emit('gift', rawGift('missed'));
  live.eventDistributor.routeGift(gift({ msgId: 'c' }), 'server');
  live.received = [];
  await live.clock.advanceAsync(5_000);
  expect(live.eventFilter.active).toBe('server');
  await live.clock.advanceAsync(1_000);
  expect([live.eventFilter.active, live.relay.wanted, live.statuses.at(-1)]).toEqual([
    'local',
    null,
    'connected local @streamer',
  ]);
  directConnection?.emit('gift', rawGift('c'));
  directConnection?.emit('gift', rawGift('d'));
  const giftIdsThatFireActions = live.received
    .filter(([receiver]) => receiver === 'game')
    .map(([, , payload]) => (payload as GiftEvent).msgId);
  expect(giftIdsThatFireActions).toEqual(['missed', 'd']);
  directConnection?.emit('disconnected', {});
  expect(live.statuses.at(-1)).toBe('studio: reconnecting @streamer 1');
});

test('without a pause between gifts, the launcher leaves the relay after 90 seconds, and a failed direct connection is tried again after 5 minutes', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  await live.clock.advanceAsync(60_000 + 299_999);
  expect(live.connections).toHaveLength(2);
  live.connectResult = async () => ({ roomId: '7' });
  live.eventDistributor.routeGift(gift({ msgId: 'first' }), 'server');
  await live.clock.advanceAsync(1);
  for (let second = 0; second < 89; second++) {
    await live.clock.advanceAsync(1_000);
    live.eventDistributor.routeGift(gift({ msgId: String(second) }), 'server');
  }
  expect(live.eventFilter.active).toBe('server');
  await live.clock.advanceAsync(1_000);
  expect(live.eventFilter.active).toBe('local');
});

test('the relay stays active while the direct connection is open but silent', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  live.connectResult = async () => ({ roomId: '7' });
  live.isRoomSilent = true;
  await live.clock.advanceAsync(60_000 + 100_000);
  expect([live.connections.length, live.eventFilter.active]).toEqual([2, 'server']);
  live.connections[1]?.emit('silent', {});
  live.isRoomSilent = false;
  await live.clock.advanceAsync(321_000);
  expect([live.connections.length, live.eventFilter.active]).toEqual([3, 'local']);
});

test('if neither connection was in the room when the stream ended, the next attempt to connect directly notices the end', async () => {
  await live.session.connect('streamer');
  live.connectResult = failWithTimeout;
  live.connections[0]?.emit('disconnected', {});
  await live.clock.advanceAsync(2_000 + 4_000);
  live.reportRelayState('error', { error: 'no way' });
  live.connectResult = failAsOffline;
  await live.clock.advanceAsync(60_000);
  expect([live.statuses.at(-1), live.stream.value, live.relay.wanted]).toEqual([
    'disconnected server (stream ended)',
    null,
    null,
  ]);
});

test('when the relay loses the room, a direct connection is tried at once, then after 2, 4, 8, 16 and every 30 seconds', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  live.reportRelayState('reconnecting');
  await flushPromises();
  for (const [index, seconds] of [2, 4, 8, 16, 30, 30].entries()) {
    expect(live.connections).toHaveLength(index + 2);
    await live.clock.advanceAsync(seconds * 1000 - 1);
    expect(live.connections).toHaveLength(index + 2);
    await live.clock.advanceAsync(1);
  }
  // The relay is in the room again, and later loses it once more.
  live.reportRelayState('connected');
  await live.clock.advanceAsync(30_000 + 299_999);
  expect(live.connections).toHaveLength(9);
  live.connectResult = async () => ({ roomId: '7' });
  live.reportRelayState('error', { error: 'no way' });
  await flushPromises();
  expect(live.statuses.at(-1)).toBe('connected local @streamer');
});

test('a stream has not ended if its room is offline for less than 30 seconds', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  live.connectResult = failAsOffline;
  live.reportRelayState('reconnecting');
  await flushPromises();
  await live.clock.advanceAsync(29_999);
  expect(live.stream.value?.username).toBe('streamer');
  await live.clock.advanceAsync(1);
  expect([live.statuses.at(-1), live.stream.value]).toEqual(['disconnected server (stream ended)', null]);
});

const connectAfter =
  (replay: () => void, roomId = '7') =>
  async () => {
    replay();
    return { roomId };
  };
const replay = (...ids: string[]) => {
  const connection = live.connections.at(-1);
  for (const id of ids) connection?.emit('gift', rawGift(id));
  connection?.emit('like', { count: 5 });
  connection?.emit('chat', { content: 'hi' });
};
const getGameGiftIds = () =>
  live.received
    .filter(([receiver]) => receiver === 'game')
    .map(([, , payload]) => (payload as GiftEvent).msgId);

test('when a direct connection replaces the relay, repeated gifts count only after the relay’s last gift', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  live.eventDistributor.routeGift(gift({ msgId: 'relayed' }), 'server');
  live.received = [];
  live.connectResult = connectAfter(() => replay('before', 'relayed', 'missed'));
  live.reportRelayState('reconnecting');
  await flushPromises();
  expect([live.eventFilter.active, getGameGiftIds()]).toEqual(['local', ['missed']]);
});

test('repeated gifts don’t count if the relay had delivered no gift before', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  live.connectResult = connectAfter(() => replay('before'));
  await live.clock.advanceAsync(61_000);
  live.eventDistributor.routeGift(gift({ msgId: 'first' }), 'server');
  await live.clock.advanceAsync(20_000);
  expect([live.eventFilter.active, getGameGiftIds()]).toEqual(['local', []]);
});

test('a new game gets no gifts from the break before it', async () => {
  live.connectResult = failWithTimeout;
  await live.session.connect('streamer');
  live.reportRelayState('connected');
  live.eventDistributor.routeGift(gift({ msgId: 'last' }), 'server');
  live.connectResult = connectAfter(() => {});
  live.reportRelayState('reconnecting');
  await flushPromises();
  live.session.end();
  live.received = [];
  live.connectResult = connectAfter(() => replay('last', 'in the break'));
  await live.session.connect('streamer');
  expect([live.eventFilter.active, getGameGiftIds()]).toEqual(['local', []]);
});

test('a new room is a new stream, and the game gets the gifts that the launcher has missed there', async () => {
  const starts: unknown[] = [];
  live.stream.subscribe((stream) => starts.push(stream && stream.startedAt));
  await live.session.connect('streamer');
  live.connections[0]?.emit('disconnected', {});
  await live.clock.advanceAsync(1_999);
  live.connectResult = connectAfter(() => replay('first'), '8');
  await live.clock.advanceAsync(1);
  expect(getGameGiftIds()).toEqual(['first']);
  expect(starts.slice(-3)).toEqual([0, null, 2_000]);
  live.session.end();
  live.connectResult = connectAfter(() => replay('first', 'before'), '9');
  await live.session.connect('streamer');
  expect(getGameGiftIds()).toEqual(['first']);
});

test('gifts that TikTok repeats after every connect count only if the launcher has missed them', async () => {
  live.connectResult = connectAfter(() => replay('before'));
  await live.session.connect('streamer');
  expect(live.received).toEqual([]);
  live.connections[0]?.emit('gift', rawGift('seen'));
  live.connections[0]?.emit('disconnected', {});
  live.received = [];
  live.connectResult = connectAfter(() => replay('before', 'seen', 'missed'));
  await live.clock.advanceAsync(2_000);
  expect(live.received.map(([receiver, , payload]) => [receiver, (payload as GiftEvent).msgId])).toEqual([
    ['game', 'missed'],
    ['overlay', 'missed'],
  ]);

  // The relay takes over, and then loses the room as well.
  live.connectResult = failWithTimeout;
  live.connections.at(-1)?.emit('disconnected', {});
  await live.clock.advanceAsync(2_000 + 4_000);
  live.reportRelayState('connected');
  live.eventDistributor.routeGift(gift({ msgId: 'relayed' }), 'server');
  live.reportRelayState('reconnecting');
  live.received = [];
  live.connectResult = connectAfter(() => replay('missed', 'relayed', 'missed by both'));
  await live.clock.advanceAsync(60_000);
  expect([live.eventFilter.active, getGameGiftIds()]).toEqual(['local', ['missed by both']]);
});

test('gifts that TikTok repeats late in a long stream don’t count twice', async () => {
  await live.session.connect('streamer');
  for (let n = 0; n < 4_000; n++) live.connections[0]?.emit('gift', rawGift(`early ${n}`));
  live.connections[0]?.emit('gift', rawGift('seen'));
  await live.clock.advanceAsync(11 * 60_000);
  live.connections[0]?.emit('gift', rawGift('late'));
  live.connections[0]?.emit('disconnected', {});
  live.received = [];
  live.connectResult = connectAfter(() => replay('seen', 'late', 'missed'));
  await live.clock.advanceAsync(2_000);
  expect(getGameGiftIds()).toEqual(['missed']);
});
