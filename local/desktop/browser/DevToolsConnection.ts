import type { Readable, Writable } from 'node:stream';
import { runWithDeferredErrors } from '../application/events.ts';
import type { Protocol } from './protocol.ts';

type Method = keyof Protocol.CommandParameters;
type EventName = keyof Protocol.Events;
type Listener = (params: never) => void;

interface ProtocolMessage {
  id?: number;
  sessionId?: string;
  method?: string;
  params?: unknown;
  result?: unknown;
  error?: { message: string };
}

/** A command failed because its page has closed. This is normal while a window closes. */
export class PageClosedError extends Error {
  override name = 'PageClosedError';
}

/**
 * A session of the debugging protocol. It controls the browser itself, a page, or a frame that runs in a
 * process of its own.
 */
export class DevToolsSession {
  readonly id: string;
  hasEnded = false;
  #pipe: DevToolsConnection;
  #listeners = new Map<string, Listener[]>();

  constructor(pipe: DevToolsConnection, id: string) {
    this.#pipe = pipe;
    this.id = id;
    this.on('Target.detachedFromTarget', ({ sessionId }) => pipe.endSession(pipe.getSession(sessionId)));
  }

  send<M extends Method>(
    method: M,
    params?: Protocol.CommandParameters[M],
  ): Promise<Protocol.CommandReturnValues[M]> {
    return this.#pipe.send(this, method, params);
  }

  /** Sends a command without waiting for its result. Errors are ignored, e.g. if the page has closed. */
  post<M extends Method>(method: M, params?: Protocol.CommandParameters[M]): void {
    this.#pipe.post(this, method, params);
  }

  on<E extends EventName>(event: E, listener: (params: Protocol.Events[E]) => void): void {
    const listeners = this.#listeners.get(event) ?? [];
    listeners.push(listener);
    this.#listeners.set(event, listeners);
  }

  /** Returns the session whose id this session has reported in `Target.attachedToTarget`. */
  getChildSession(id: string): DevToolsSession {
    return this.#pipe.getSession(id);
  }

  emit(event: string, params: unknown): void {
    for (const listener of this.#listeners.get(event) ?? [])
      runWithDeferredErrors(() => listener(params as never));
  }
}

interface PendingCommand {
  session: DevToolsSession;
  resolve(result: never): void;
  reject(error: Error): void;
}

/**
 * Exchanges messages with the browser over two pipes. Each message is a JSON text that ends with a zero byte.
 */
export class DevToolsConnection {
  readonly rootSession = new DevToolsSession(this, '');
  #sessions = new Map<string, DevToolsSession>([['', this.rootSession]]);
  #pendingCommands = new Map<number, PendingCommand>();
  #nextId = 1;
  #incompleteMessage: Buffer[] = [];
  #commandStream: Writable;

  constructor(commandStream: Writable, messageStream: Readable) {
    this.#commandStream = commandStream;
    // Ignore errors of the pipes. They mean that the browser has exited, and then this process exits, too
    // (see `startElectronReplacement`). The commands that were still pending stay unanswered: if they failed,
    // the app would report errors that it didn't cause.
    commandStream.on('error', () => {});
    messageStream.on('error', () => {});
    messageStream.on('data', (chunk: Buffer) => this.#readChunk(chunk));
  }

  getSession(id: string): DevToolsSession {
    const session = this.#sessions.get(id) ?? new DevToolsSession(this, id);
    this.#sessions.set(id, session);
    return session;
  }

  endSession(session: DevToolsSession): void {
    session.hasEnded = true;
    this.#sessions.delete(session.id);
    for (const [id, pendingCommand] of this.#pendingCommands) {
      if (pendingCommand.session !== session) continue;
      this.#pendingCommands.delete(id);
      pendingCommand.reject(new PageClosedError('The page has closed.'));
    }
  }

  send<M extends Method>(
    session: DevToolsSession,
    method: M,
    params?: Protocol.CommandParameters[M],
  ): Promise<Protocol.CommandReturnValues[M]> {
    return new Promise((resolve, reject) => {
      if (session.hasEnded) return reject(new PageClosedError(`${method}: the page has closed.`));
      this.#pendingCommands.set(this.#write(session, method, params), { session, resolve, reject });
    });
  }

  post(session: DevToolsSession, method: Method, params?: unknown): void {
    if (!session.hasEnded) this.#write(session, method, params);
  }

  #write(session: DevToolsSession, method: string, params: unknown): number {
    const id = this.#nextId++;
    const message = JSON.stringify({ id, method, params, sessionId: session.id || undefined });
    if (this.#commandStream.writable) this.#commandStream.write(`${message}\0`);
    return id;
  }

  #readChunk(chunk: Buffer): void {
    let start = 0;
    for (let end = chunk.indexOf(0); end !== -1; end = chunk.indexOf(0, start)) {
      this.#incompleteMessage.push(chunk.subarray(start, end));
      const text =
        this.#incompleteMessage.length === 1
          ? this.#incompleteMessage[0]!
          : Buffer.concat(this.#incompleteMessage);
      this.#incompleteMessage = [];
      start = end + 1;
      this.#handleMessage(JSON.parse(text.toString('utf8')) as ProtocolMessage);
    }
    if (start < chunk.length) this.#incompleteMessage.push(chunk.subarray(start));
  }

  #handleMessage(message: ProtocolMessage): void {
    if (message.id === undefined) {
      this.#sessions.get(message.sessionId ?? '')?.emit(message.method!, message.params);
      return;
    }
    const pendingCommand = this.#pendingCommands.get(message.id);
    if (!pendingCommand) return;
    this.#pendingCommands.delete(message.id);
    if (message.error) pendingCommand.reject(new Error(message.error.message));
    else pendingCommand.resolve(message.result as never);
  }
}
