/*
 * Lets accounts furnish their room, visit others and like them. Accounts and simulated neighbours
 * are both turned into an Owner, so that showing, liking and listing work the same for both. An
 * account's Owner is computed anew for each request, while the neighbours are built once. Layouts
 * and new likes are kept in the store.
 */
import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { asText } from '../http/asText.ts';
import type { Reply } from '../http/route.ts';
import { NEIGHBOURS } from './neighbours.ts';
import { SHOP_ITEMS, SHOP_ITEMS_BY_ID } from './shopItems.ts';

export type RoomLevel = 'bedroom' | 'studio' | 'penthouse';

/** Slot → item. */
type Layout = Record<string, string>;

/** What visitors have left in a room. */
interface Likes {
  count: number;
  /** Account → the day of its last one. */
  by: Record<string, string>;
}

interface Owner {
  /** The account, or the name of somebody who only lives in this world. */
  id: string;
  handle: string;
  level: RoomLevel;
  isLive: boolean;
  streak: number;
  layout: Layout;
  /** From before this world began. */
  likes: number;
}

const LIKE_TOKENS = 2;
const LISTED = 24;

/**
 * Unknown items and items without a slot are dropped. If two items share a slot, the later one
 * wins.
 */
const layoutOf = (items: readonly (string | undefined)[]): Layout =>
  Object.fromEntries(
    items.flatMap((id) => {
      const { slot } = SHOP_ITEMS_BY_ID.get(id ?? '') ?? {};
      return id !== undefined && slot !== undefined ? [[slot, id]] : [];
    }),
  );

/** What everybody has stands there from the beginning. */
const FIRST_LAYOUT = layoutOf(SHOP_ITEMS.filter(({ isDefault }) => isDefault).map(({ id }) => id));

const missing: Reply = { status: 404, json: { ok: false, code: 'missing' } };
/**
 * Refusals carry a code and set no status, unlike `missing`, which is a 404.
 */
const refuse = (code: string): Reply => ({ json: { ok: false, code } });

/** Everybody's room, which others visit by its owner's TikTok name. */
export function rooms({ signedIn, handles, purses, streams, goals, store }: Ground) {
  const layouts = store.map<Layout>('room-layouts');
  const likes = store.map<Likes>('room-likes');

  // With ranks that follow from live days, 14 days give a bedroom, 15 a studio and 60 a penthouse.
  function levelOf(accountId: string): RoomLevel {
    const { id } = purses.rankOf(accountId);
    if (id === 'veteran' || id === 'legend') return 'penthouse';
    return id === 'rising' || id === 'pro' ? 'studio' : 'bedroom';
  }

  // Until an account changes something, it has the first layout. Its likes start at 0 because all
  // of them are in the store.
  const ofAccount = (id: string): Owner => ({
    id,
    handle: handles.of(id)[0] ?? '',
    level: levelOf(id),
    isLive: streams.liveNow().some(({ accountId }) => accountId === id),
    streak: goals.weeksOf(id).streak,
    layout: layouts.get(id) ?? FIRST_LAYOUT,
    likes: 0,
  });

  // A neighbour has no account, so its handle serves as its id, also as the key of its stored
  // likes. Its own items replace the default ones in the same slots.
  const neighbours = NEIGHBOURS.map(({ items, ...rest }): Owner => ({
    ...rest,
    id: rest.handle,
    layout: { ...FIRST_LAYOUT, ...layoutOf(items.map((name) => `room:${name}`)) },
  }));

  // Accounts come first: one that owns a neighbour's handle hides that neighbour.
  function ownerOf(handle: string): Owner | undefined {
    const accountId = handles.ownerOf(handle);
    return accountId === undefined
      ? neighbours.find((owner) => owner.handle === handle)
      : ofAccount(accountId);
  }

  // A neighbour that starts with 318 likes and has 2 in the store shows 320.
  const likesOf = ({ id, likes: former }: Owner) => former + (likes.get(id)?.count ?? 0);

  const entryFor = (visitor: string, owner: Owner) => ({
    handle: owner.handle,
    level: owner.level,
    likes: likesOf(owner),
    live: owner.isLive,
    mine: owner.id === visitor,
  });

  const show = (visitor: string, owner: Owner): Reply => ({
    json: {
      ok: true,
      room: {
        ...entryFor(visitor, owner),
        layout: owner.layout,
        likedToday: likes.get(owner.id)?.by[visitor] === goals.today(),
        streak: owner.streak,
      },
    },
  });

  function place(accountId: string, slot: string, item: unknown): Reply {
    const inSlot = SHOP_ITEMS.filter((one) => one.kind === 'room' && one.slot === slot);
    // The rest of the layout is copied along, so from the first change on, the account has a
    // complete layout of its own and no longer uses FIRST_LAYOUT.
    const { [slot]: _former, ...others } = ofAccount(accountId).layout;
    if (item === null) {
      // Null empties the slot. That is refused for a slot that no room item fits, and for one with
      // a default item, which can be replaced but not removed.
      if (inSlot.length === 0 || inSlot.some(({ isDefault }) => isDefault)) return refuse('item');
      layouts.set(accountId, others);
    } else {
      const wanted = inSlot.find(({ id }) => id === item);
      if (!wanted) return refuse('item');
      // Default items belong to everybody and aren't recorded in the purse, so they skip the
      // ownership check.
      if (!wanted.isDefault && !purses.of(accountId).owned[wanted.id]) return refuse('owned');
      layouts.set(accountId, { ...others, [slot]: wanted.id });
    }
    store.save();
    return show(accountId, ofAccount(accountId));
  }

  /** One a day; a second one finds the first. */
  function like(visitor: string, owner: Owner): Reply {
    if (owner.id === visitor) return refuse('own');
    const left = likes.get(owner.id) ?? { count: 0, by: {} };
    // Only the day of a visitor's last like is kept. A second like on the same day changes and
    // pays nothing, but still gets the normal reply.
    if (left.by[visitor] !== goals.today()) {
      likes.set(owner.id, { count: left.count + 1, by: { ...left.by, [visitor]: goals.today() } });
      // The comparison by identity works because ownerOf() returns the very objects of this list.
      // Paying a neighbour would create a purse under its handle.
      if (!neighbours.includes(owner)) purses.pay(owner.id, 'room-like', { tokens: LIKE_TOKENS });
      store.save();
    }
    return show(visitor, owner);
  }

  return {
    site: {
      'GET /api/room': signedIn(({ query }, { id }) => {
        const handle = query.get('handle');
        // Without a handle in the query, visitors see their own room.
        const owner = handle === null ? ofAccount(id) : ownerOf(handle);
        return owner ? show(id, owner) : missing;
      }),

      'POST /api/room': signedIn((call, { id }) => {
        const { action, slot, item, handle } = fieldsOf(call.json);
        if (action === 'place') return place(id, asText(slot), item);
        if (action !== 'like') return refuse('action');
        const owner = ownerOf(asText(handle));
        return owner ? like(id, owner) : missing;
      }),

      'GET /api/rooms': signedIn(({ query }, { id }) => {
        const verified = handles.all().map(([, accountId]) => ofAccount(accountId));
        const all = [...verified, ...neighbours];
        const listed =
          query.get('list') === 'live'
            ? all.filter(({ isLive }) => isLive)
            : all.filter((owner) => likesOf(owner) > 0);
        // The sort is stable, so with equal likes accounts stay ahead of neighbours.
        const best = listed.toSorted((one, other) => likesOf(other) - likesOf(one)).slice(0, LISTED);
        return { json: { ok: true, rooms: best.map((owner) => entryFor(id, owner)) } };
      }),
    },
    flags: { rooms: true },
  } satisfies Subject;
}
