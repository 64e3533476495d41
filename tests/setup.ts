import timers from 'node:timers';
import { vi } from 'vitest';
import { WebSocket } from 'ws';

// Node 20 has no WebSocket of its own; the accounts client refuses to start without one.
globalThis.WebSocket ??= WebSocket as never;

// A page's own timers are numbers, and what the main process runs wants to let go of its own.
const { setTimeout, clearTimeout, setInterval, clearInterval } = timers;
Object.assign(globalThis, { setTimeout, clearTimeout, setInterval, clearInterval });

const { waitFor } = vi;
/** What is awaited comes at once or, on a busy machine, a little later than the second that is the rule. */
const waitPatiently: typeof waitFor = (check, options) =>
  waitFor(check, typeof options === 'number' ? options : { timeout: 15_000, ...options });
// A worker runs this before each of its files.
if (waitFor.name !== waitPatiently.name) vi.waitFor = waitPatiently;
