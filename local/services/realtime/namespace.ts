import type { Server, Socket } from 'socket.io';
import { asRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';
import { hasOwnResponse, type Faults } from '../http/faults.ts';
import type { RequestLog } from '../http/requestLog.ts';

/** Refuses a connection. The client receives `data` together with the message. */
export class HandshakeError extends Error {
  readonly data: Record<string, unknown>;
  constructor(message: string, data: Record<string, unknown> = {}) {
    super(message);
    this.data = data;
  }
}

export interface NamespaceDeps {
  io: Server;
  faults: Faults;
  requestLog: RequestLog;
}

/**
 * Opens a socket.io namespace in which tests can provoke faults. `authorize` checks the handshake: it returns
 * data for `onConnected`, or throws a `HandshakeError`.
 */
export function openNamespace<T>(
  { io, faults, requestLog }: NamespaceDeps,
  name: string,
  authorize: (socket: Socket) => T,
  onConnected: (socket: Socket, data: T) => void,
): void {
  const handshakeData = new WeakMap<Socket, T>();

  io.of(name).use((socket, next) => {
    const fault = faults.takeNext(`${name} connect`);
    const applyFault = () => {
      if (fault?.cut) return socket.conn.close();
      if (fault && hasOwnResponse(fault)) {
        const body = asRecord(fault.body);
        return next(new HandshakeError(toText(body.message) || 'refused', body));
      }
      try {
        handshakeData.set(socket, authorize(socket));
        next();
      } catch (error) {
        next(error as Error);
      }
    };
    if (fault?.delayMs) setTimeout(applyFault, fault.delayMs);
    else applyFault();
  });

  io.of(name).on('connection', (socket) => {
    socket.use((packet, next) => {
      const [event, body] = packet as [string, unknown];
      requestLog.add(`${name} ${event}`, typeof body === 'function' ? undefined : body);
      const fault = faults.takeNext(`${name} ${event}`);
      if (!fault) return next();
      const callbackIndex = packet.length - 1;
      const acknowledge = packet[callbackIndex] as unknown;
      const applyFault = () => {
        if (fault.cut === 'request') return socket.conn.close();
        if (hasOwnResponse(fault)) {
          if (typeof acknowledge === 'function') acknowledge(fault.body);
          return;
        }
        if (fault.cut === 'answer') packet[callbackIndex] = () => socket.conn.close();
        next();
      };
      if (fault.delayMs) setTimeout(applyFault, fault.delayMs);
      else applyFault();
    });
    onConnected(socket, handshakeData.get(socket) as T);
  });
}
