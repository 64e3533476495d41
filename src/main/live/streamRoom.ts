import { fieldsOf, textOf } from '../../shared/fields.ts';
import type { Store, Stores } from '../stores/stores.ts';
import { createWatched, type Watched } from '../watched.ts';
import type { Stream } from './stream.ts';

/** A stream in a TikTok room that the launcher itself has been in. */
export interface RoomStream {
  /** Tells streams apart, as TikTok's own number doesn't: the next stream may have the same room. */
  id: string;
  username: string;
  /** TikTok's number of the room. */
  roomId: string;
  /** In ms. */
  startedAt: number;
}

/**
 * Whose room the launcher is in, or was in last: `launcher.streamRoom`. It outlives closed games and the launcher, until
 * TikTok says that the stream has ended or the launcher comes into another room. Null also while the relay serves a
 * stream whose room it alone has seen: it names none. Changes right before `launcher.stream` is connected.
 */
export interface StreamRoom extends Watched<RoomStream | null> {
  /** The launcher is in the room. Answers what goes on there: this stream, unless another launcher has begun it. */
  enter(begun: RoomStream): Pick<Stream, 'id' | 'startedAt'>;
  /** The relay is in a room. */
  enterUnknown(): void;
  /** TikTok says that the stream is over. */
  end(): void;
}

function readRoomStream(raw: unknown): { last: RoomStream | null } {
  const { startedAt, ...texts } = fieldsOf(fieldsOf(raw).last);
  const [id, username, roomId] = [texts.id, texts.username, texts.roomId].map(textOf);
  const isWhole = id && username && roomId && typeof startedAt === 'number';
  return { last: isWhole ? { id, username, roomId, startedAt } : null };
}

export const openStreamRoom = (stores: Stores): Store<{ last: RoomStream | null }> =>
  stores.one('stream-room', readRoomStream);

export function createStreamRoom(stores: Stores): StreamRoom {
  const store = openStreamRoom(stores);
  const current = createWatched(store.value().last);
  // A virus scanner may hold the file at the start.
  void store.file.whenRead().then(() => current.value ?? current.set(store.value().last));

  return {
    get value() {
      return current.value;
    },
    watch: current.watch,
    enter(begun) {
      const { last } = store.value();
      const isKnown =
        last?.roomId === begun.roomId && last.username.toLowerCase() === begun.username.toLowerCase();
      const now = isKnown ? last : begun;
      if (!isKnown) store.change(() => ({ last: now }));
      if (current.value?.id !== now.id) current.set(now);
      // The computer's clock may have been set back since.
      return { id: now.id, startedAt: Math.min(now.startedAt, begun.startedAt) };
    },
    enterUnknown: () => current.set(null),
    end() {
      store.change(() => ({ last: null }));
      current.set(null);
    },
  };
}
