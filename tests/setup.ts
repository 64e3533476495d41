import { WebSocket } from 'ws';

// Node 20 has no WebSocket of its own; the accounts client refuses to start without one.
globalThis.WebSocket ??= WebSocket as never;
