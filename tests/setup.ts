import { afterAll, vi } from 'vitest';
import { WebSocket } from 'ws';

// Node 20 has no WebSocket of its own; the accounts client refuses to start without one.
globalThis.WebSocket ??= WebSocket as never;

// The next file of this worker may talk to a real server before its first test begins.
afterAll(() => void vi.unstubAllGlobals());
