// The streamer's virtual room, which other streamers can visit and like. It isn't a TikTok LIVE room.

import { asNonNegativeInteger, asRecord, isRecord, asText } from '../../../../shared/fields.ts';
import { createAccountDataStore, useAccountData, type PostResult } from './accountDataStore.ts';
import { callWebServiceAsStreamer } from './callWebServiceAsStreamer.ts';

/** The positions for items in a room, in the order in which the editor shows them. */
export const ROOM_SLOTS = ['rug', 'desk', 'pc', 'chair', 'light', 'wall', 'plant', 'plush'] as const;
export type RoomSlot = (typeof ROOM_SLOTS)[number];

/** The id of the item in each position. */
export type RoomLayout = Readonly<Partial<Record<RoomSlot, string>>>;

export const ROOM_LEVELS = ['bedroom', 'studio', 'penthouse'] as const;
export type RoomLevel = (typeof ROOM_LEVELS)[number];

type TikTokName = string;
type Weeks = number;

/** The virtual room of a streamer, as its visitors see it. */
export interface RoomRecord {
  /** The owner's verified TikTok name. Empty if there is none. */
  handle: TikTokName;
  /** Whether the room belongs to the signed-in streamer. */
  mine: boolean;
  /** Whether the room's owner is live on TikTok now. */
  live: boolean;
  /** The owner's weekly streak. */
  streak: Weeks;
  /** Which kind of room it is. The web service gives experienced streamers a better one. */
  level: RoomLevel;
  layout: RoomLayout;
  likes: number;
  /** Whether the signed-in streamer has liked the room today. */
  likedToday: boolean;
}

/** A room in a list of rooms. */
export type RoomListEntry = Pick<RoomRecord, 'handle' | 'level' | 'likes' | 'live' | 'mine'>;
/** Rooms whose owners are live, or those with the most likes. */
export type RoomListName = 'live' | 'top';

const MAX_LISTED_ROOMS = 200;

const readRoomLevel = (raw: unknown): RoomLevel => ROOM_LEVELS.find((level) => level === raw) ?? 'bedroom';

const readRoomListEntry = ({ handle, level, likes, live, mine }: Record<string, unknown>): RoomListEntry => ({
  handle: asText(handle) ?? '',
  level: readRoomLevel(level),
  likes: asNonNegativeInteger(likes),
  live: live === true,
  mine: mine === true,
});

/** Reads the room in the web service's reply. Null if it contains none. */
export function readVirtualRoom(reply: unknown): RoomRecord | null {
  const { ok, room } = asRecord(reply);
  if (ok !== true || !isRecord(room) || typeof room.level !== 'string' || !isRecord(room.layout)) return null;
  const { layout, likedToday, streak } = room;
  const placedItems = ROOM_SLOTS.map((slot) => [slot, asText(layout[slot])] as const);
  return {
    ...readRoomListEntry(room),
    layout: Object.fromEntries(placedItems.filter(([, item]) => item !== null)),
    likedToday: likedToday === true,
    streak: asNonNegativeInteger(streak),
  };
}

export function readRoomList(reply: unknown): readonly RoomListEntry[] | null {
  const { ok, rooms } = asRecord(reply);
  if (ok !== true || !Array.isArray(rooms)) return null;
  // Rooms are opened by their owner's TikTok name, so leave out those without one.
  return rooms
    .slice(0, MAX_LISTED_ROOMS)
    .filter(isRecord)
    .map(readRoomListEntry)
    .filter(({ handle }) => handle !== '');
}

const ownRoomStore = createAccountDataStore<RoomRecord>({
  path: () => '/api/room',
  maxAgeMs: 120_000,
  parseReply: readVirtualRoom,
});

/** The signed-in streamer's room. */
export function useRoom(): { room: RoomRecord | null; isLoading: boolean } {
  const { data: ownRoom, isLoading } = useAccountData(ownRoomStore);
  return { room: ownRoom, isLoading };
}

/**
 * Loads the streamer's room again after something else may have changed it. Does nothing if the room was
 * never loaded.
 */
export const reloadOwnRoom = () => void (ownRoomStore.get().data && ownRoomStore.load(true));

function setLayoutItem(layout: RoomLayout, slot: RoomSlot, item: string | null): RoomLayout {
  const { [slot]: _previous, ...others } = layout;
  return item === null ? others : { ...others, [slot]: item };
}

/** Puts an item into the room. Null leaves the position empty. The change is shown at once. */
export async function placeRoomItem(slot: RoomSlot, item: string | null): Promise<PostResult> {
  const result = await ownRoomStore.post(
    { action: 'place', slot, item },
    {
      preview: (room) => ({ ...room, layout: setLayoutItem(room.layout, slot, item) }),
      isApplied: ({ layout }) => (layout[slot] ?? null) === item,
    },
  );
  // The web service has refused the change, so the room shown here may be outdated.
  if (!result.ok) void ownRoomStore.load(true);
  return result;
}

/** Sends a request and parses the reply. Returns null if there is no response, or one that can't be read. */
async function fetchAndParse<Parsed>(
  readReply: (reply: unknown) => Parsed | null,
  path: string,
  body?: object,
): Promise<Parsed | null> {
  const response = await callWebServiceAsStreamer(path, body).catch(() => null);
  return response && readReply(response.body);
}

export const loadRoomByHandle = (handle: string) =>
  fetchAndParse(readVirtualRoom, `/api/room?handle=${encodeURIComponent(handle)}`);

/** Likes a room and returns it with the new number of likes. */
export const likeRoom = (handle: string) =>
  fetchAndParse(readVirtualRoom, '/api/room', { action: 'like', handle });

export const loadRoomList = (list: RoomListName) => fetchAndParse(readRoomList, `/api/rooms?list=${list}`);
