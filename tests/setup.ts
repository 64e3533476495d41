import timers from 'node:timers';
import { vi } from 'vitest';
import { WebSocket } from 'ws';

// Node 20 has no WebSocket, but the Supabase client needs one.
globalThis.WebSocket ??= WebSocket as never;

// Use Node's timers also in tests with a simulated page: code of the main process calls `unref()`, which a
// page's timers don't have.
const { setTimeout, clearTimeout, setInterval, clearInterval } = timers;
Object.assign(globalThis, { setTimeout, clearTimeout, setInterval, clearInterval });

const { waitFor } = vi;
/** Waits up to 15 seconds instead of Vitest's one second, because the machine may be busy. */
const waitPatiently: typeof waitFor = (check, options) =>
  waitFor(check, typeof options === 'number' ? options : { timeout: 15_000, ...options });
// Vitest runs this file before each test file of a worker. Replace `waitFor` only once.
if (waitFor.name !== waitPatiently.name) vi.waitFor = waitPatiently;
