import type { Server, Socket } from 'socket.io';
import type { Fields } from '../../../src/shared/fields.ts';
import type { Ground } from '../ground.ts';
import { createBans, type Bans } from './bans.ts';
import { createPeople, type People, type Person } from './people.ts';
import { createTalk, type Talk, type Written } from './talk.ts';
import { createWordFilter, type WordFilter } from './wordFilter.ts';

/** What all requests of the community share. Of each fact there is one record. */
export interface Hall {
  ground: Ground;
  people: People;
  /** The chat's messages. */
  talk: Talk;
  bans: Bans;
  words: WordFilter;
  /** A place is one of `PLACES`, or any other that a connection has joined with `socket.join`. */
  tell(place: string, event: string, payload: object): void;
  /** Who is connected and in this place. */
  idsIn(place: string): string[];
  /** Ends the connections of a place; the code says why. */
  sendAway(place: string, code: string, message?: string): void;
  /** They hear each message that a streamer has written in the chat. */
  listeners: Set<(message: Written) => void>;
}

export const PLACES = {
  everybody: 'everybody',
  admins: 'admins',
  channel: (id: string) => `channel ${id}`,
  person: (id: string) => `person ${id}`,
} as const;

/** Who asks, by which connection. */
export interface Asker extends Person {
  socket: Socket;
}

/** `ok` is true unless the answer says otherwise: see `refuse`. */
export type Reply = Fields;
/** By their names. A file of them has a line in `communityRequests.ts`. */
export type Requests = Readonly<Record<string, Answer>>;
type Answer = (asker: Asker, payload: Fields) => Reply;

export const refuse = (code: string, more: Fields = {}): Reply => ({ ok: false, code, ...more });

export const forAdmins =
  (answer: Answer): Answer =>
  (asker, payload) =>
    asker.admin ? answer(asker, payload) : refuse('forbidden');

export function openHall(io: Server, ground: Ground): Hall {
  const room = io.of('/community');
  const tell: Hall['tell'] = (place, event, payload) => void room.to(place).emit(event, payload);
  return {
    ground,
    people: createPeople(ground),
    talk: createTalk(ground),
    bans: createBans(ground),
    words: createWordFilter(ground.store),
    tell,
    sendAway(place, code, message) {
      tell(place, 'chat:closed', { code, message });
      room.in(place).disconnectSockets(true);
    },
    listeners: new Set(),
    idsIn: (place) => [
      ...new Set(
        [...(room.adapter.rooms.get(place) ?? [])].map((id) => String(room.sockets.get(id)?.data.personId)),
      ),
    ],
  };
}
