/*
 * Answers the requests for virtual rooms: reading one, furnishing your own, liking someone else's,
 * and listing them. Each handler first turns a handle or the signed-in account into a `RoomOwner`,
 * and the replies are built from that. Owners with an account are put together anew from names,
 * rank, streams and goals on every request, while those of simulated streamers are built once when
 * the service is created. Saved state is kept in two store maps, layouts and likes, both keyed by
 * owner id, and a change to either has to be followed by `store.save()`.
 */
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import type { Reply } from '../http/route.ts';
import { ROOMS_OF_SIMULATED_STREAMERS } from './furnishedRooms.ts';
import { SHOP_ITEMS, SHOP_ITEMS_BY_ID } from './shopItems.ts';

export type RoomLevel = 'bedroom' | 'studio' | 'penthouse';

/** The items of a room by slot. */
type Layout = Record<string, string>;

/** The likes that a room has received. */
interface RoomLikes {
  /**
   * The total over all days. It can't be derived from `by`, which keeps only the latest day of
   * each visitor.
   */
  count: number;
  /** By account: the day of the visitor's last like. */
  by: Record<string, string>;
}

interface RoomOwner {
  /** The account's id, or the name of a simulated streamer. */
  id: string;
  handle: string;
  level: RoomLevel;
  isLive: boolean;
  streak: number;
  layout: Layout;
  /** The likes that a simulated streamer's room has from the start. */
  likes: number;
}

/**
 * Paid to the room's owner, not to the visitor, for each like that counts.
 */
const LIKE_TOKENS = 2;
const MAX_LISTED = 24;

/**
 * Ids that the shop doesn't know, or that have no slot, are dropped. If two items share a slot,
 * the later one wins: `room:desk-basic` followed by `room:desk-gaming` gives `{ desk:
 * 'room:desk-gaming' }`.
 */
const createLayout = (items: readonly (string | undefined)[]): Layout =>
  Object.fromEntries(
    items.flatMap((id) => {
      const { slot } = SHOP_ITEMS_BY_ID.get(id ?? '') ?? {};
      return id !== undefined && slot !== undefined ? [[slot, id]] : [];
    }),
  );

/** The furniture that every room has from the start. */
const DEFAULT_LAYOUT = createLayout(SHOP_ITEMS.filter(({ isDefault }) => isDefault).map(({ id }) => id));

const NOT_FOUND: Reply = { status: 404, json: { ok: false, code: 'missing' } };
const refuse = (code: string): Reply => ({ json: { ok: false, code } });

/** Each streamer's virtual room. Others visit it by the owner's TikTok name. */
export function createVirtualRoomService({
  requireAccount,
  verifiedNames,
  wallets,
  streams,
  goals,
  store,
}: LocalServicesContext) {
  const layouts = store.getMap<Layout>('room-layouts');
  const likes = store.getMap<RoomLikes>('room-likes');

  // Any rank that isn't named here gets the bedroom. Reading the rank creates a missing wallet
  // along with its welcome tokens, so even listing rooms can write to the store.
  function getRoomLevel(accountId: string): RoomLevel {
    const { id } = wallets.getRank(accountId);
    if (id === 'veteran' || id === 'legend') return 'penthouse';
    return id === 'rising' || id === 'pro' ? 'studio' : 'bedroom';
  }

  // A saved layout replaces the default one completely instead of being merged with it, so
  // `placeItem` has to save all slots. The handle is the account's first verified name, or empty
  // if it has none. `likes` is 0 because an account's likes are all in the saved map.
  const getAccountOwner = (id: string): RoomOwner => ({
    id,
    handle: verifiedNames.listOwnedBy(id)[0] ?? '',
    level: getRoomLevel(id),
    isLive: streams.listLiveStreams().some(({ accountId }) => accountId === id),
    streak: goals.getProgress(id).streak,
    layout: layouts.get(id) ?? DEFAULT_LAYOUT,
    likes: 0,
  });

  // The item names come without the `room:` prefix of shop ids. They are spread over the default
  // layout, so a room that names only a rug still has its desk, computer and chair.
  const simulatedOwners = ROOMS_OF_SIMULATED_STREAMERS.map(({ items, ...furnishedRoom }): RoomOwner => ({
    ...furnishedRoom,
    id: furnishedRoom.handle,
    layout: { ...DEFAULT_LAYOUT, ...createLayout(items.map((name) => `room:${name}`)) },
  }));

  // A verified name takes precedence over a simulated streamer with the same handle.
  function findOwner(handle: string): RoomOwner | undefined {
    const accountId = verifiedNames.findOwner(handle);
    return accountId === undefined
      ? simulatedOwners.find((owner) => owner.handle === handle)
      : getAccountOwner(accountId);
  }

  // Adds saved likes to those from the start: a simulated room that starts with 40 and was liked
  // twice shows 42.
  const countLikes = ({ id, likes: pastLikes }: RoomOwner) => pastLikes + (likes.get(id)?.count ?? 0);

  const createListEntry = (visitor: string, owner: RoomOwner) => ({
    handle: owner.handle,
    level: owner.level,
    likes: countLikes(owner),
    live: owner.isLive,
    mine: owner.id === visitor,
  });

  const createRoomReply = (visitor: string, owner: RoomOwner): Reply => ({
    json: {
      ok: true,
      room: {
        ...createListEntry(visitor, owner),
        layout: owner.layout,
        likedToday: likes.get(owner.id)?.by[visitor] === goals.getToday(),
        streak: owner.streak,
      },
    },
  });

  // Furnishes the account's own room. An unknown slot has no shop items, so both branches refuse
  // it before anything is saved.
  function placeItem(accountId: string, slot: string, item: unknown): Reply {
    const slotItems = SHOP_ITEMS.filter((shopItem) => shopItem.kind === 'room' && shopItem.slot === slot);
    const { [slot]: _former, ...otherItems } = getAccountOwner(accountId).layout;
    if (item === null) {
      // A slot with a default item, such as the desk, can be changed but not emptied. The lamp or
      // the rug can be removed.
      if (slotItems.length === 0 || slotItems.some(({ isDefault }) => isDefault)) return refuse('item');
      layouts.set(accountId, otherItems);
    } else {
      const selectedItem = slotItems.find(({ id }) => id === item);
      if (!selectedItem) return refuse('item');
      // Default furniture is never bought, so it has to be exempt from the ownership check, or
      // nobody could switch back to it.
      if (!selectedItem.isDefault && !wallets.getWallet(accountId).owned[selectedItem.id])
        return refuse('owned');
      layouts.set(accountId, { ...otherItems, [slot]: selectedItem.id });
    }
    store.save();
    return createRoomReply(accountId, getAccountOwner(accountId));
  }

  /** Counts one like a day from each visitor. */
  function likeRoom(visitor: string, owner: RoomOwner): Reply {
    if (owner.id === visitor) return refuse('own');
    const roomLikes = likes.get(owner.id) ?? { count: 0, by: {} };
    // A second like on the same day changes nothing and pays nothing, but still gets the normal
    // reply with `likedToday` set.
    if (roomLikes.by[visitor] !== goals.getToday()) {
      likes.set(owner.id, {
        count: roomLikes.count + 1,
        by: { ...roomLikes.by, [visitor]: goals.getToday() },
      });
      // Comparing by identity works because `findOwner` returns the very objects of this array.
      // Simulated streamers have no wallet to pay into. No key is passed, so the owner is paid for
      // every counted like: five visitors in a day bring 10 tokens.
      if (!simulatedOwners.includes(owner))
        wallets.payRewardOnce(owner.id, 'room-like', { tokens: LIKE_TOKENS });
      store.save();
    }
    return createRoomReply(visitor, owner);
  }

  return {
    siteRoutes: {
      'GET /api/room': requireAccount(({ query }, { id }) => {
        const handle = query.get('handle');
        // Without a handle you get your own room, which works even before you have verified a
        // name.
        const owner = handle === null ? getAccountOwner(id) : findOwner(handle);
        return owner ? createRoomReply(id, owner) : NOT_FOUND;
      }),

      'POST /api/room': requireAccount((request, { id }) => {
        const { action, slot, item, handle } = asRecord(request.json);
        if (action === 'place') return placeItem(id, toText(slot), item);
        if (action !== 'like') return refuse('action');
        const owner = findOwner(toText(handle));
        return owner ? likeRoom(id, owner) : NOT_FOUND;
      }),

      'GET /api/rooms': requireAccount(({ query }, { id }) => {
        const verifiedOwners = verifiedNames.list().map(([, accountId]) => getAccountOwner(accountId));
        const allOwners = [...verifiedOwners, ...simulatedOwners];
        const listedOwners =
          query.get('list') === 'live'
            ? allOwners.filter(({ isLive }) => isLive)
            : allOwners.filter((owner) => countLikes(owner) > 0);
        // Sorting comes before the cut, so the least liked rooms are the ones left out. With equal
        // likes, accounts stay ahead of simulated streamers, because the sort is stable.
        const mostLiked = listedOwners.toSorted((a, b) => countLikes(b) - countLikes(a)).slice(0, MAX_LISTED);
        return { json: { ok: true, rooms: mostLiked.map((owner) => createListEntry(id, owner)) } };
      }),
    },
    launcherFlags: { rooms: true },
  } satisfies ServiceFeature;
}
