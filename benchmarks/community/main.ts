import { createCommunityClient } from '../../src/renderer/src/data/community/communityClient.ts';

const CHANNELS = 8;

/** Milliseconds for each `part` of so many messages, which arrive in eight channels while nobody looks. */
async function timeArrivals(count: number, part: number): Promise<number[]> {
  const listeners = new Map<string, (payload: unknown) => void>();
  const say = (event: string, payload?: unknown) => listeners.get(event)?.(payload);
  const client = createCommunityClient({
    serverUrl: 'http://bench.test',
    ackTimeoutMs: 1_000,
    random: Math.random,
    clock: { now: Date.now, after: () => () => {} },
    storage: { read: () => null, write() {} },
    getToken: async () => 'token',
    connect: () => ({
      connected: true,
      active: true,
      on: (event, listener) => void listeners.set(event, listener),
      off() {},
      emit() {},
      connect() {},
      disconnect() {},
    }),
  });
  client.setForeground(false);
  client.start();
  say('chat:hello', {
    me: { id: 'me', name: 'me' },
    proto: 3,
    channels: Array.from({ length: CHANNELS }, (_, index) => ({ id: `c${index}`, last: { id: '0' } })),
  });
  let drawn = 0;
  client.subscribe(() => (drawn += 1));
  const times: number[] = [];
  for (let id = 1; id <= count; id += part) {
    const began = performance.now();
    for (let next = id; next < id + part; next++) {
      say('chat:activity', { channel: `c${next % CHANNELS}`, id: String(next), userId: `u${next % 50}` });
    }
    times.push(performance.now() - began);
    await new Promise((done) => setTimeout(done));
  }
  if (client.unreadTotals().unread !== count || drawn < count) throw new Error('Messages were lost');
  return times;
}

Object.assign(window, { timeArrivals });
