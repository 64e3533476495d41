import { createCommunityClient } from '../../src/renderer/src/data/community/communityClient.ts';

const CHANNELS = 8;

/**
 * Receives `count` messages in eight channels while the page is in the background, in portions of `part`
 * messages. Returns how long each portion took, in ms.
 */
async function measureMessages(count: number, part: number): Promise<number[]> {
  const listeners = new Map<string, (payload: unknown) => void>();
  const sendMessage = (event: string, payload?: unknown) => listeners.get(event)?.(payload);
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
  sendMessage('chat:hello', {
    me: { id: 'me', name: 'me' },
    proto: 3,
    channels: Array.from({ length: CHANNELS }, (_, index) => ({ id: `c${index}`, last: { id: '0' } })),
  });
  let updateCount = 0;
  client.subscribe(() => (updateCount += 1));
  const times: number[] = [];
  for (let id = 1; id <= count; id += part) {
    const startedAt = performance.now();
    for (let messageId = id; messageId < id + part; messageId++) {
      sendMessage('chat:activity', {
        channel: `c${messageId % CHANNELS}`,
        id: String(messageId),
        userId: `u${messageId % 50}`,
      });
    }
    times.push(performance.now() - startedAt);
    await new Promise((done) => setTimeout(done));
  }
  if (client.unreadTotals().unread !== count || updateCount < count) throw new Error('Messages were lost');
  return times;
}

Object.assign(window, { measureMessages });
