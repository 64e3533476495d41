/*
 * Checks over a real connection that a request whose client leaves during a fault's delay never
 * reaches its route handler afterwards.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { expect, onTestFinished, test } from 'vitest';
import { loadCertificate } from './certificate.ts';
import { createFaultInjector } from './faultInjector.ts';
import { startHttpServer } from './httpServer.ts';
import { createRequestLog } from './requestLog.ts';

test('a delayed request is dropped if the client closes the connection during the delay', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'zanderloop-http-server-'));
  const faultInjector = createFaultInjector();
  const requestLog = createRequestLog();
  // Records the order of the two outcomes. `push` returns the new length, which the route also
  // uses as its JSON reply.
  const events: string[] = [];
  const { server, port, close } = await startHttpServer({
    port: 0,
    isPortRequired: true,
    certificate: loadCertificate(dataDir),
    services: { '': { 'POST /save': () => ({ json: events.push('processed') }) } },
    faultInjector,
    requestLog,
  });
  onTestFinished(async () => {
    await close();
    rmSync(dataDir, { recursive: true });
  });
  server.once('request', ({ socket }) => socket.once('close', () => events.push('closed')));

  faultInjector.add({ on: 'POST /save', delayMs: 200 });
  const client = new AbortController();
  const response = fetch(`http://127.0.0.1:${port}/save`, { method: 'POST', signal: client.signal });
  // The server logs a request after reading its body and just before the delay, so the abort comes
  // once the fault has been taken, not before the request arrives.
  await requestLog.waitForRequest('POST /save');
  client.abort();
  await expect(response).rejects.toThrow('aborted');
  // Twice the fault's delay, so that a handler that still ran would have added its event by now.
  await wait(400);
  // "processed" may come first: on a stalled machine, the delay can end before the server sees the closed
  // connection.
  expect(events).not.toEqual(['closed', 'processed']);
});
