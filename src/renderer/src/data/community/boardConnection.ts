import type { ChatConnection } from './chatConnection.ts';
import type { AckResult } from './chatProtocol.ts';
import { createListeners } from './createListeners.ts';

/** What the board and the tickets hear; their pages read it. */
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
export type BoardEvent = (typeof BOARD_EVENTS)[number];
type BoardListener = (event: BoardEvent, payload: unknown) => void;

/** What the board and the tickets ask and hear over the chat's connection. */
export function createBoardConnection(line: Pick<ChatConnection, 'request'>) {
  const listeners = createListeners<Parameters<BoardListener>>();
  return {
    forPages: {
      onBoardEvent: listeners.add,
      boardCall: async (name: string, payload: object): Promise<AckResult> =>
        /^(post|ticket):[A-Za-z]+$/.test(name) ? line.request(name, payload) : { ok: false, code: 'invalid' },
    },
    events: Object.fromEntries(
      BOARD_EVENTS.map((event) => [event, (raw: unknown) => listeners.notify(event, raw)]),
    ),
  };
}
