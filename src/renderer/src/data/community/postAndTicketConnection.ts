import type { ChatConnection } from './chatConnection.ts';
import type { AckResult } from './chatProtocol.ts';
import { createListeners } from './createListeners.ts';

/** The server's messages about the board and support tickets. */
const BOARD_EVENTS = [
  'post:new',
  'post:updated',
  'post:reply',
  'post:removed',
  'post:replyRemoved',
  'post:notify',
  'ticket:updated',
  'ticket:message',
  'ticket:count',
] as const;
export type PostOrTicketEvent = (typeof BOARD_EVENTS)[number];
type PostOrTicketListener = (event: PostOrTicketEvent, payload: unknown) => void;

/**
 * Sends the requests of the board and the support tickets, and passes on the server's messages about them.
 * Uses the chat's connection.
 */
export function createPostAndTicketConnection(connection: Pick<ChatConnection, 'request'>) {
  const listeners = createListeners<Parameters<PostOrTicketListener>>();
  return {
    pageApi: {
      onBoardEvent: listeners.add,
      boardCall: async (name: string, payload: object): Promise<AckResult> =>
        /^(post|ticket):[A-Za-z]+$/.test(name)
          ? connection.request(name, payload)
          : { ok: false, code: 'invalid' },
    },
    events: Object.fromEntries(
      BOARD_EVENTS.map((event) => [event, (raw: unknown) => listeners.notify(event, raw)]),
    ),
  };
}
