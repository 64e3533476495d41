import { countOf, fieldsOf, isRecord, textOf } from '../../../../shared/fields.ts';
import { createAccountRecord, useAccountRecord, type PostResult } from './accountRecord.ts';
import { callWebServiceAsStreamer } from './callWebServiceAsStreamer.ts';

/** The places in a room, in the editor's order. */
export const ROOM_SLOTS = ['rug', 'desk', 'pc', 'chair', 'light', 'wall', 'plant', 'plush'] as const;
export type RoomSlot = (typeof ROOM_SLOTS)[number];

/** By the slot: the id of what stands there. */
export type RoomLayout = Readonly<Partial<Record<RoomSlot, string>>>;

export const ROOM_LEVELS = ['bedroom', 'studio', 'penthouse'] as const;
export type RoomLevel = (typeof ROOM_LEVELS)[number];

/** A streamer's room, as its visitors find it. */
export interface RoomRecord {
  level: RoomLevel;
  layout: RoomLayout;
  /** Its owner streams now. */
  live: boolean;
  likes: number;
  /** By whoever looks at it. */
  likedToday: boolean;
  mine: boolean;
  /** The owner's proved TikTok name; empty without one. */
  handle: string;
  /** In weeks. */
  streak: number;
}

/** A room among others. */
export type RoomListEntry = Pick<RoomRecord, 'handle' | 'level' | 'likes' | 'live' | 'mine'>;
export type RoomListName = 'live' | 'top';

const MOST_LISTED = 200;

const levelOf = (raw: unknown): RoomLevel => ROOM_LEVELS.find((level) => level === raw) ?? 'bedroom';

const readEntry = ({ handle, level, likes, live, mine }: Record<string, unknown>): RoomListEntry => ({
  handle: textOf(handle) ?? '',
  level: levelOf(level),
  likes: countOf(likes),
  live: live === true,
  mine: mine === true,
});

/** Null for what is no room. */
export function readRoom(reply: unknown): RoomRecord | null {
  const { ok, room } = fieldsOf(reply);
  if (ok !== true || !isRecord(room) || typeof room.level !== 'string' || !isRecord(room.layout)) return null;
  const { layout, likedToday, streak } = room;
  const placed = ROOM_SLOTS.map((slot) => [slot, textOf(layout[slot])] as const);
  return {
    ...readEntry(room),
    layout: Object.fromEntries(placed.filter(([, item]) => item !== null)),
    likedToday: likedToday === true,
    streak: countOf(streak),
  };
}

export function readRoomList(reply: unknown): readonly RoomListEntry[] | null {
  const { ok, rooms } = fieldsOf(reply);
  if (ok !== true || !Array.isArray(rooms)) return null;
  // A room without a name can't be visited.
  return rooms
    .slice(0, MOST_LISTED)
    .filter(isRecord)
    .map(readEntry)
    .filter(({ handle }) => handle !== '');
}

const own = createAccountRecord<RoomRecord>({ path: () => '/api/room', freshMs: 120_000, read: readRoom });

/** The streamer's own. */
export function useRoom(): { room: RoomRecord | null; isLoading: boolean } {
  const { data, isLoading } = useAccountRecord(own);
  return { room: data, isLoading };
}

/** Something else has changed it. Nobody waits for one that nobody has seen. */
export const reloadRoom = () => void (own.get().data && own.load(true));

function withItem(layout: RoomLayout, slot: RoomSlot, item: string | null): RoomLayout {
  const { [slot]: _former, ...others } = layout;
  return item === null ? others : { ...others, [slot]: item };
}

/** Shown at once. Null leaves the place empty. */
export async function placeRoomItem(slot: RoomSlot, item: string | null): Promise<PostResult> {
  const result = await own.post(
    { action: 'place', slot, item },
    {
      preview: (room) => ({ ...room, layout: withItem(room.layout, slot, item) }),
      isApplied: ({ layout }) => (layout[slot] ?? null) === item,
    },
  );
  // Whoever refuses knows another room than the one that is shown.
  if (!result.ok) void own.load(true);
  return result;
}

/** Null as well when no answer comes. */
async function ask<Answer>(
  read: (reply: unknown) => Answer | null,
  path: string,
  body?: object,
): Promise<Answer | null> {
  const answer = await callWebServiceAsStreamer(path, body).catch(() => null);
  return answer && read(answer.body);
}

export const loadRoomByHandle = (handle: string) =>
  ask(readRoom, `/api/room?handle=${encodeURIComponent(handle)}`);

/** Answers the room with the like. */
export const likeRoom = (handle: string) => ask(readRoom, '/api/room', { action: 'like', handle });

export const loadRoomList = (list: RoomListName) => ask(readRoomList, `/api/rooms?list=${list}`);
