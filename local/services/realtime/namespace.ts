import type { Server, Socket } from 'socket.io';
import { asRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';
import { replacesResponse, type FaultInjector } from '../http/faultInjector.ts';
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
  faultInjector: FaultInjector;
  requestLog: RequestLog;
}

/**
 * Opens a socket.io namespace in which tests can provoke faults. `authorizeHandshake` returns data for
 * `onConnected`, or throws a `HandshakeError` to refuse the connection.
 */
export function openNamespace<T>(
  { io, faultInjector, requestLog }: NamespaceDeps,
  namespaceName: string,
  authorizeHandshake: (socket: Socket) => T,
  onConnected: (socket: Socket, data: T) => void,
): void {
  const handshakeData = new WeakMap<Socket, T>();

  io.of(namespaceName).use((socket, next) => {
    const fault = faultInjector.takeFaultFor(`${namespaceName} connect`);
    const applyFault = () => {
      if (fault?.cut) return socket.conn.close();
      if (fault && replacesResponse(fault)) {
        const body = asRecord(fault.body);
        return next(new HandshakeError(toText(body.message) || 'refused', body));
      }
      try {
        handshakeData.set(socket, authorizeHandshake(socket));
        next();
      } catch (error) {
        next(error as Error);
      }
    };
    if (fault?.delayMs) setTimeout(applyFault, fault.delayMs);
    else applyFault();
  });

  io.of(namespaceName).on('connection', (socket) => {
    socket.use((packet, next) => {
      const [event, body] = packet as [string, unknown];
      requestLog.add(`${namespaceName} ${event}`, typeof body === 'function' ? undefined : body);
      const fault = faultInjector.takeFaultFor(`${namespaceName} ${event}`);
      if (!fault) return next();
      const callbackIndex = packet.length - 1;
      const acknowledge = packet[callbackIndex] as unknown;
      const applyFault = () => {
        if (fault.cut === 'request') return socket.conn.close();
        if (replacesResponse(fault)) {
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
