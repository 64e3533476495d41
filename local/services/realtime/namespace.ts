import type { Server, Socket } from 'socket.io';
import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import { isRefusal, type Faults } from '../http/faults.ts';
import type { Journal } from '../http/journal.ts';

/** What a refused handshake tells the client beside its message. */
export class Refused extends Error {
  readonly data: Record<string, unknown>;
  constructor(message: string, data: Record<string, unknown> = {}) {
    super(message);
    this.data = data;
  }
}

export interface NamespaceDeps {
  io: Server;
  faults: Faults;
  journal: Journal;
}

/**
 * A namespace whose handshake and events can be made to fail. `admit` answers what the connection is to
 * know, or throws `Refused`.
 */
export function openNamespace<T>(
  { io, faults, journal }: NamespaceDeps,
  name: string,
  admit: (socket: Socket) => T,
  connected: (socket: Socket, admitted: T) => void,
): void {
  const admitted = new WeakMap<Socket, T>();

  io.of(name).use((socket, next) => {
    const fault = faults.take(`${name} connect`);
    const decide = () => {
      if (fault?.cut) return socket.conn.close();
      if (fault && isRefusal(fault)) {
        const body = fieldsOf(fault.body);
        return next(new Refused(asText(body.message) || 'refused', body));
      }
      try {
        admitted.set(socket, admit(socket));
        next();
      } catch (error) {
        next(error as Error);
      }
    };
    if (fault?.delayMs) setTimeout(decide, fault.delayMs);
    else decide();
  });

  io.of(name).on('connection', (socket) => {
    socket.use((packet, next) => {
      const [event, body] = packet as [string, unknown];
      journal.write(`${name} ${event}`, typeof body === 'function' ? undefined : body);
      const fault = faults.take(`${name} ${event}`);
      if (!fault) return next();
      const last = packet.length - 1;
      const acknowledge = packet[last] as unknown;
      const decide = () => {
        if (fault.cut === 'request') return socket.conn.close();
        if (isRefusal(fault)) {
          if (typeof acknowledge === 'function') acknowledge(fault.body);
          return;
        }
        if (fault.cut === 'answer') packet[last] = () => socket.conn.close();
        next();
      };
      if (fault.delayMs) setTimeout(decide, fault.delayMs);
      else decide();
    });
    connected(socket, admitted.get(socket) as T);
  });
}
