import { EventEmitter } from 'node:events';
import { io, type Socket } from 'socket.io-client';
import type { LiveClientEvents, LiveConnection } from '../../src/main/live/liveClient.ts';
import { createConnectError } from './connectErrors.ts';
import type { TikTokMessage } from './tikTokMessages.ts';
import { CONNECT_FAILURES, type ConnectFailure } from './roomEvents.ts';

/**
 * Connects to the practice room. The launcher uses this client instead of the one that connects to TikTok.
 */
export class PracticeTikTokRoomConnection implements LiveConnection {
  readonly #events = new EventEmitter();
  readonly #socket: Socket;

  constructor(roomUrl: string, username: string) {
    this.#socket = io(roomUrl, {
      auth: { role: 'launcher', handle: username },
      transports: ['websocket'],
      autoConnect: false,
      // Don't reconnect, because the real client doesn't either: the launcher creates a new client.
      reconnection: false,
      forceNew: true,
    });
    this.#socket.on('raw', ({ event, record }: TikTokMessage) => this.#events.emit(event, record));
  }

  async connect(): Promise<{ roomId: unknown }> {
    try {
      const roomId = await new Promise((resolve, reject) => {
        this.#socket.once('entered', resolve);
        this.#socket.once('connect_error', (error) => reject(createConnectError(getConnectFailure(error))));
        this.#socket.connect();
      });
      this.#socket.once('disconnect', (reason) => this.#events.emit('disconnected', { code: 1006, reason }));
      return { roomId };
    } catch (exception) {
      this.#emitError({ info: 'Error while connecting', exception });
      throw exception;
    }
  }

  fetchAvailableGifts(): Promise<unknown> {
    return this.#socket.timeout(10_000).emitWithAck('gift-list');
  }

  on<E extends keyof LiveClientEvents>(event: E, handler: (record: LiveClientEvents[E]) => void): void {
    this.#events.on(event, handler);
  }

  removeAllListeners(): void {
    this.#events.removeAllListeners();
  }

  disconnect(): void {
    this.#socket.disconnect();
  }

  /** Only emits the error if somebody listens. Otherwise, the event emitter would throw it. */
  #emitError(error: LiveClientEvents['error']): void {
    if (this.#events.listenerCount('error') > 0) this.#events.emit('error', error);
  }
}

/**
 * Returns why the connection has failed. If the error contains no reason from the room, the room couldn't be
 * reached.
 */
function getConnectFailure(error: Error): ConnectFailure {
  const { failure } = (error as Error & { data?: { failure?: unknown } }).data ?? {};
  return CONNECT_FAILURES.find((kind) => kind === failure) ?? 'network';
}
