import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server } from 'socket.io';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const account = vi.hoisted(() => ({ session: null as { access_token: string } | null }));
vi.mock('../account/supabaseClient.ts', () => ({
  supabaseClient: { auth: { getSession: () => Promise.resolve({ data: account }) } },
}));
const { connectToGameServer } = await import('./gameServer.ts');

const http = createServer();
let realtime: Server;
let log: string[];
beforeEach(async () => {
  log = [];
  realtime = new Server(http);
  realtime.use((socket, next) => {
    const { auth, query } = socket.handshake;
    log.push(`${String(query.gameId)} with ${auth.token}`);
    next(query.gameId === 'closed' ? new Error('Game is closed') : undefined);
  });
  realtime.on('connection', (socket) => {
    const { gameId } = socket.handshake.query;
    socket.on('disconnect', () => log.push(`${String(gameId)} left`));
  });
  http.listen(0, '127.0.0.1');
  await once(http, 'listening');
  const { port } = http.address() as AddressInfo;
  vi.stubGlobal('window', { desktop: { services: { realtimeUrl: `http://127.0.0.1:${port}` } } });
  account.session = { access_token: 'mia' };
});
afterEach(() => realtime.close());

const logStatus = (status: string) => log.push(status);
const waitForLog = (line: string) => expect.poll(() => log).toContain(line);

test("connects with the account's token, and reports no status after disconnecting", async () => {
  const disconnect = connectToGameServer('snip', logStatus);
  await waitForLog('Connected');
  disconnect();
  await waitForLog('snip left');
  expect(log).toEqual(['Connecting...', 'snip with mia', 'Connected', 'snip left']);
  connectToGameServer('kite', logStatus)();
  const disconnectFromClosed = connectToGameServer('closed', logStatus);
  await waitForLog('Connection Error: Game is closed');
  disconnectFromClosed();
  expect(log).not.toContain('kite with mia');
});

test('does not connect while nobody is signed in', async () => {
  account.session = null;
  const disconnect = connectToGameServer('snip', logStatus);
  await waitForLog('No Auth Session');
  disconnect();
  expect(log).toEqual(['No Auth Session']);
});
