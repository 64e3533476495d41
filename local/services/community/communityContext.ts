import type { Server, Socket } from 'socket.io';
import type { UnknownRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext } from '../serviceContext.ts';
import { createBanList, type BanList } from './bans.ts';
import { createPeopleDirectory, type PeopleDirectory, type Person } from './peopleDirectory.ts';
import { createChatLog, type ChatLog, type ChatMessage } from './chatLog.ts';
import { createWordFilter, type WordFilter } from './wordFilter.ts';

/** What the handlers of all community requests share. */
export interface CommunityContext {
  serviceContext: LocalServicesContext;
  people: PeopleDirectory;
  chatLog: ChatLog;
  bans: BanList;
  wordFilter: WordFilter;
  /** Sends an event to a socket.io room: one of `SOCKET_ROOMS`, or any other that a socket has joined. */
  send(room: string, event: string, payload: object): void;
  /** Returns the ids of the people whose launchers are in this socket.io room. */
  listPeopleIn(room: string): string[];
  /** Closes the connections in a socket.io room. `code` tells the launcher why. */
  disconnect(room: string, code: string, message?: string): void;
  /** Called with each message that a streamer has written. */
  messageListeners: Set<(message: ChatMessage) => void>;
}

export const SOCKET_ROOMS = {
  everybody: 'everybody',
  admins: 'admins',
  channel: (id: string) => `channel ${id}`,
  person: (id: string) => `person ${id}`,
} as const;

/** The person who sends a request, with the socket that it came through. */
export interface Client extends Person {
  socket: Socket;
}

/** The reply to a request. `ok` is true unless `createRefusal` created the reply. */
export type RequestResult = UnknownRecord;
/**
 * Request handlers by the request's name, such as "chat:send". The functions that create them are exported
 * from `communityHandlers.ts`.
 */
export type RequestHandlers = Readonly<Record<string, RequestHandler>>;
type RequestHandler = (client: Client, payload: UnknownRecord) => RequestResult;

export const createRefusal = (code: string, details: UnknownRecord = {}): RequestResult => ({
  ok: false,
  code,
  ...details,
});

export const requireAdmin =
  (handler: RequestHandler): RequestHandler =>
  (client, payload) =>
    client.admin ? handler(client, payload) : createRefusal('forbidden');

export function createCommunityContext(io: Server, context: LocalServicesContext): CommunityContext {
  const namespace = io.of('/community');
  const send: CommunityContext['send'] = (room, event, payload) =>
    void namespace.to(room).emit(event, payload);
  return {
    serviceContext: context,
    people: createPeopleDirectory(context),
    chatLog: createChatLog(context),
    bans: createBanList(context),
    wordFilter: createWordFilter(context.store),
    send,
    disconnect(room, code, message) {
      send(room, 'chat:closed', { code, message });
      namespace.in(room).disconnectSockets(true);
    },
    messageListeners: new Set(),
    listPeopleIn: (room) => [
      ...new Set(
        [...(namespace.adapter.rooms.get(room) ?? [])].map((id) =>
          String(namespace.sockets.get(id)?.data.personId),
        ),
      ),
    ],
  };
}
