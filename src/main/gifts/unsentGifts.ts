import { randomUUID } from 'node:crypto';
import { type Fields, fieldsOf, listOf, textOf } from '../../shared/fields.ts';
import { type Clock, every, within } from '../clock.ts';
import { isAlive } from '../isAlive.ts';
import type { StandingStreak } from '../live/streakEnds.ts';
import type { Stores } from '../stores/stores.ts';

/** As many as one request takes. */
const PARCEL_SIZE = 500;
const MOST = 100_000;
/** A disk that doesn't answer holds the gifts back no longer than this. */
const DISK_MS = 5_000;
/** What was written of a streak so long ago has been written anew if it still goes on. */
const STREAKS_MS = 60_000;
/** How often to look for a launcher that has ended; what both have written of a streak must still be there. */
const LOOK_MS = 30_000;
/** So long after the end of a launcher, others in its room have written, too, how far they had heard each streak. */
const COMPARED_MS = 10_000;
/** Whatever goes on so long after the end of a launcher is another streak. */
const LEFT_STREAKS_MS = 600_000;
/** Any program may have the number of a launcher that has ended: one that runs notes its gifts anew before that. */
const FREE_MS = 3_600_000;
const NOTED_MS = FREE_MS / 2;
/** What comes after so long a refusal doesn't have to share it. */
const REFUSED_MS = 60_000;

/** As the account keeps it: one gift, or all of a streak that the account doesn't have yet. */
export interface IngestedGift {
  /** Of a streak: its latest message. */
  msgId: string;
  giftId: number;
  giftName: string;
  sender: string;
  count: number;
  /** Of one gift. */
  coins: number;
  /** By the computer's clock, in ms. */
  at: number;
}

/** One game in one stream of one streamer, over whichever transport. */
export interface GiftOrigin {
  /** The ingest session. */
  id: string;
  username: string;
  viewers: number;
  /** The last that ran while gifts came in: a game that ends takes its stream along. */
  gameId: string | null;
  /** Whose gifts these are; null until somebody signs in. */
  userId: string | null;
}

/** How far a streak has been counted. While it is open, with what has come of it, in case nothing else does. */
export type CountedStreak = Omit<StandingStreak, 'end'> & { gift: IngestedGift | null };

interface LeftStreak extends CountedStreak {
  from: GiftOrigin | null;
  /** Nobody goes on with it any more. */
  isLate: boolean;
  /** Another launcher was in the same room, and has counted it as far. */
  isSentByOther: boolean;
}

/** Gifts that wait, or streaks as they stood. */
interface SavedGifts {
  from: GiftOrigin | null;
  gifts: IngestedGift[];
  streaks: CountedStreak[];
  savedAt: number;
}

/** Gifts that go to the account together. */
interface Parcel {
  readonly id: string;
  readonly from: GiftOrigin;
  /** Those that wait. */
  gifts: IngestedGift[];
  /** How many went before them. */
  gone: number;
  /** How many, with those that went, the disk has or has refused: they can be sent. */
  safe: number;
  /** How many the next requests take each, after one that was refused. */
  portions: number[];
  /** When the file last got them as they are. */
  notedAt: number;
  /** How often the service has not taken them, and since when. */
  refusals: number;
  refusedAt: number;
  /** The first token with which they were forbidden. */
  forbiddenWith: string | null;
}

/** Gifts for one request. */
export interface GiftParcel {
  readonly from: GiftOrigin;
  readonly gifts: IngestedGift[];
  /** They are needed no more. */
  remove(): void;
  /** The service doesn't take them now. */
  keep(): void;
  /** It refuses them, perhaps for one alone: they are to go in two requests. */
  halve(): void;
  /** It forbids them. Answers whether a newer token may help: it doesn't where it has not helped before. */
  forbid(token: string): boolean;
}

/** Of an entry. */
const launcherOf = (id: string) => id.slice(0, id.lastIndexOf('-'));

const isGift = (raw: unknown): raw is IngestedGift => textOf(fieldsOf(raw).msgId) !== null;
const isOrigin = (raw: unknown): raw is GiftOrigin => textOf(fieldsOf(raw).id) !== null;

function readStreak(raw: unknown): CountedStreak[] {
  const { streak, count, wasSilent, gift } = fieldsOf(raw);
  if (typeof streak !== 'string' || typeof count !== 'number') return [];
  return [{ streak, count, wasSilent: wasSilent === true, gift: isGift(gift) ? gift : null }];
}

function readSavedGifts(raw: unknown): SavedGifts {
  const { from, gifts, streaks, savedAt } = fieldsOf(raw);
  return {
    from: isOrigin(from) ? from : null,
    gifts: listOf(gifts).filter(isGift),
    streaks: listOf(streaks).flatMap(readStreak),
    savedAt: Number(savedAt) || 0,
  };
}

/**
 * What has not reached the account yet, in entries of one request each, which carry the number of the launcher that
 * they belong to.
 */
export const openUnsentGifts = (stores: Stores) => stores.byGame('unsent-gifts', readSavedGifts);

/** Where launchers before this one kept all of them, each with its origin. */
const OLD_ENTRY = 'waiting';
/** Who was signed in last, in whichever launcher. */
const ACCOUNT_ENTRY = 'account';

/** Who writes here, and who else may be. */
export interface LauncherProcess {
  pid: number;
  isAlive(pid: number): boolean;
  /** The computer's clock, which may be set back. */
  date(): number;
}

export const thisProcess: LauncherProcess = { pid: process.pid, isAlive, date: () => Date.now() };

/** The gifts on their way to the account. They outlive the launcher, however it ends. */
export interface UnsentGifts {
  readonly isEmpty: boolean;
  /** How many wait: the file has all of them. */
  readonly size: number;
  /** Looks at once for what launchers have left that ended since the last look. */
  takeOver(): void;
  /** Others are to know at once that this launcher counts gifts, too. */
  announce(from: GiftOrigin): void;
  /** True when it makes a whole request. */
  add(from: GiftOrigin, gift: IngestedGift): boolean;
  /**
   * Of this account's that can be sent, those that the service has refused least often, and the oldest of them: what it
   * never takes holds up nothing else.
   */
  next(userId: string | null): GiftParcel | null;
  /** The next launcher, too, is to know who was signed in last. */
  noteAccount(userId: string): void;
  /** What came while there was no account is this one's. */
  claim(userId: string): void;
  /** With the streaks that have changed since the last time. Resolves once the disk has it all, or won't take it. */
  save(from: GiftOrigin | null, streaks: CountedStreak[]): Promise<void>;
  /** Before the process ends. */
  saveNow(from: GiftOrigin | null, streaks: CountedStreak[]): void;
  /** Whether another launcher counts gifts in the same room: it takes over from this one within a minute. */
  hasCompany(from: GiftOrigin): boolean;
}

interface SentFrom {
  from: GiftOrigin;
  gift: IngestedGift;
}

/** What launchers before this one kept as one list. */
const readOldList = (raw: unknown): SentFrom[] =>
  listOf(raw).flatMap((entry) => {
    const { from, gift } = fieldsOf(entry);
    return isOrigin(from) && isGift(gift) ? [{ from, gift }] : [];
  });

/** In as few requests as their order allows. */
function pack(gifts: SentFrom[]): Pick<Parcel, 'from' | 'gifts'>[] {
  const packed: Pick<Parcel, 'from' | 'gifts'>[] = [];
  for (const { from, gift } of gifts) {
    const last = packed.at(-1);
    const isSame = last?.from.id === from.id && last.from.gameId === from.gameId;
    if (last && isSame && last.gifts.length < PARCEL_SIZE) last.gifts.push(gift);
    else packed.push({ from, gifts: [gift] });
  }
  return packed;
}

export function createUnsentGifts(
  stores: Stores,
  /**
   * Hears what launchers that have ended have left: how far they had heard each streak, which of them have been sent so
   * far or will be, and for whom.
   */
  onRead: (left: { heard: CountedStreak[]; sent: CountedStreak[]; userId: string | null }) => void,
  clock: Clock,
  { pid, isAlive, date }: LauncherProcess,
): UnsentGifts {
  const store = openUnsentGifts(stores);
  const own = `${pid}-${randomUUID().slice(0, 8)}`;
  let parcels: Parcel[] = [];
  let entriesMade = 0;
  let giftsHeld = 0;
  /** The entries that tell how streaks stood, the oldest first. */
  let streakEntries: { id: string; at: number }[] = [];

  const makeParcel = (from: GiftOrigin, gifts: IngestedGift[]): Parcel => {
    giftsHeld += gifts.length;
    return {
      id: `${own}-${++entriesMade}`,
      from,
      gifts,
      gone: 0,
      safe: 0,
      portions: [],
      notedAt: -Infinity,
      refusals: 0,
      refusedAt: Infinity,
      forbiddenWith: null,
    };
  };
  const remove = (parcel: Parcel, count = parcel.gifts.length) => {
    // The oldest may have given way to new ones meanwhile.
    if (!parcels.includes(parcel)) return;
    giftsHeld -= count;
    parcel.gone += count;
    parcel.gifts = parcel.gifts.slice(count);
    parcel.notedAt = -Infinity;
    if (parcel.gifts.length > 0) return;
    parcels = parcels.filter((other) => other !== parcel);
    store.remove(parcel.id);
  };

  const writeStreaks = (from: GiftOrigin | null, streaks: CountedStreak[]) => {
    const id = `${own}-${++entriesMade}`;
    streakEntries.push({ id, at: clock.now() });
    store.set(id, { from: from && { ...from }, gifts: [], streaks, savedAt: date() });
  };
  const noteStreaks = (from: GiftOrigin | null, streaks: CountedStreak[]) => {
    const now = clock.now();
    for (const { id, at } of streakEntries) if (now - at >= STREAKS_MS) store.remove(id);
    streakEntries = streakEntries.filter(({ at }) => now - at < STREAKS_MS);
    if (streaks.length > 0) writeStreaks(from, streaks);
  };
  const noteGifts = () => {
    const savedAt = date();
    for (const parcel of parcels) {
      if (clock.now() - parcel.notedAt < NOTED_MS) continue;
      parcel.notedAt = clock.now();
      store.set(parcel.id, { from: { ...parcel.from }, gifts: [...parcel.gifts], streaks: [], savedAt });
    }
  };

  const isOthers = (id: string) => /^\d+-/.test(id) && !id.startsWith(own);
  /** The number of a launcher that has ended may be this one's by now. */
  const isLeft = (id: string) => {
    if (!isOthers(id)) return false;
    const owner = parseInt(id, 10);
    return owner === pid || !isAlive(owner) || date() - store.of(id).savedAt >= FREE_MS;
  };
  /** Which launcher has counted each streak of an account furthest, this one among them: it sends all of it. */
  const findFurthest = (content: Fields) => {
    const furthest = new Map<string, { count: number; launcher: string }>();
    for (const id of Object.keys(content)) {
      const { from, streaks } = store.of(id);
      if (!from) continue;
      for (const { streak, count, gift } of streaks) {
        const before = furthest.get(`${from.userId} ${streak}`)?.count ?? 0;
        // Of two that have heard it to its end, one may have closed it already.
        const isFurther = count > before || (count === before && (!gift || !isLeft(id)));
        if (isFurther) furthest.set(`${from.userId} ${streak}`, { count, launcher: launcherOf(id) });
      }
    }
    return furthest;
  };
  /** Entries of others that have been read, and stay there for a while. */
  const known = new Set<string>();
  let isRead = false;
  /** The rooms in which other launchers count: gifts that wait there may have been taken over from any. */
  const findCompany = (content: Fields) => {
    const others = Object.keys(content).filter((id) => isOthers(id) && !isLeft(id));
    const counting = others.map((id) => store.of(id)).filter(({ gifts }) => gifts.length === 0);
    return new Set(counting.map(({ from }) => from?.username));
  };
  /** Launchers whose streaks can't be compared yet with those of another one in their room that goes on. */
  const findEarly = (content: Fields, leftIds: string[]) => {
    const company = findCompany(content);
    const early = leftIds.filter((id) => {
      const { from, savedAt } = store.of(id);
      return from && company.has(from.username) && Math.abs(date() - savedAt) < COMPARED_MS;
    });
    return new Set(early.map(launcherOf));
  };
  /** Two launchers that do so at once send the same messages, which the account counts once. */
  const takeOver = () => {
    if (!isRead) return;
    const content = store.file.latest();
    const found = pack(readOldList(content[OLD_ENTRY]));
    if (OLD_ENTRY in content) store.remove(OLD_ENTRY);
    const leftIds = Object.keys(content).filter(isLeft);
    const isNew = leftIds.some((id) => !known.has(id));
    const furthest: ReturnType<typeof findFurthest> = isNew ? findFurthest(content) : new Map();
    const early = findEarly(content, leftIds);
    if (early.size > 0) clock.after(COMPARED_MS, takeOver);
    /** By launcher and name; what was written last of each is how it stood. */
    const streaks = new Map<string, LeftStreak>();
    for (const id of leftIds) {
      const saved = store.of(id);
      const { from, gifts, savedAt } = saved;
      const isLate = date() - savedAt >= LEFT_STREAKS_MS;
      if (known.has(id)) {
        if (isLate) store.remove(id);
        continue;
      }
      const launcher = launcherOf(id);
      const isEarly = early.has(launcher);
      const left = saved.streaks.map((entry) => {
        const isFurthest = from && furthest.get(`${from.userId} ${entry.streak}`)?.launcher === launcher;
        const isOwn = !from || !entry.gift || (isFurthest && !isEarly);
        return { ...entry, from, isLate, isSentByOther: !isOwn };
      });
      for (const entry of left) streaks.set(`${launcher} ${entry.streak}`, entry);
      if (isEarly && left.length > 0) continue;
      known.add(id);
      if (from && gifts.length > 0) found.push({ from, gifts });
      // How far they were counted stays for others: the next launcher may be the one that goes on with the stream.
      const counted = left
        .filter(({ isSentByOther }) => !isSentByOther)
        .map(({ streak, count, wasSilent }) => ({ streak, count, wasSilent, gift: null }));
      if (isLate || counted.length === 0) store.remove(id);
      else if (from) store.set(id, { from: null, gifts: [], streaks: counted, savedAt });
    }
    const begun = [...streaks.values()];
    const unsent = begun.flatMap(({ from, gift, isSentByOther }) =>
      from && gift && !isSentByOther ? [{ from, gift }] : [],
    );
    found.push(...pack(unsent));
    parcels = [...found.map(({ from, gifts }) => makeParcel({ ...from }, [...gifts])), ...parcels];
    noteGifts();
    const heard = begun.filter(({ isLate }) => !isLate);
    const sent = heard.filter(({ isSentByOther }) => !isSentByOther);
    onRead({ heard, sent, userId: textOf(content[ACCOUNT_ENTRY]) });
  };
  // A virus scanner may hold the file at the start.
  void store.file.whenRead().then(() => {
    isRead = true;
    takeOver();
    every(LOOK_MS, takeOver, clock);
  });

  return {
    get isEmpty() {
      return parcels.length === 0;
    },
    get size() {
      return giftsHeld;
    },
    takeOver,
    announce: (from) => writeStreaks(from, []),
    add(from, gift) {
      let last = parcels.at(-1);
      const isFull = !last || last.gifts.length >= PARCEL_SIZE || clock.now() - last.refusedAt >= REFUSED_MS;
      if (last?.from !== from || isFull) {
        last = makeParcel(from, []);
        parcels.push(last);
      }
      last.gifts.push(gift);
      last.notedAt = -Infinity;
      giftsHeld += 1;
      if (giftsHeld > MOST && parcels[0]) remove(parcels[0]);
      return last.gifts.length === PARCEL_SIZE;
    },
    next(userId) {
      let parcel: Parcel | null = null;
      for (const one of parcels) {
        if (one.from.userId !== userId || one.safe <= one.gone) continue;
        if (!parcel || one.refusals < parcel.refusals) parcel = one;
      }
      if (!parcel) return null;
      const chosen = parcel;
      const [size = PARCEL_SIZE, ...portions] = chosen.portions;
      const gifts = chosen.gifts.slice(0, Math.min(size, chosen.safe - chosen.gone));
      const keep = () => {
        chosen.refusals += 1;
        chosen.refusedAt = Math.min(chosen.refusedAt, clock.now());
      };
      return {
        from: chosen.from,
        gifts,
        remove() {
          chosen.portions = portions;
          remove(chosen, gifts.length);
        },
        keep,
        halve() {
          const half = Math.ceil(gifts.length / 2);
          chosen.portions = [half, gifts.length - half, ...portions];
          keep();
        },
        forbid(token) {
          chosen.forbiddenWith ??= token;
          return chosen.forbiddenWith === token;
        },
      };
    },
    noteAccount: (userId) => store.file.change(ACCOUNT_ENTRY, userId),
    claim(userId) {
      for (const parcel of parcels) {
        if (parcel.from.userId !== null) continue;
        parcel.from.userId = userId;
        parcel.notedAt = -Infinity;
      }
    },
    async save(from, streaks) {
      noteStreaks(from, streaks);
      noteGifts();
      const noted = parcels.map((parcel) => ({ parcel, count: parcel.gone + parcel.gifts.length }));
      if (!store.file.isSaved()) await within(DISK_MS, store.file.saved(), false, clock);
      for (const { parcel, count } of noted) parcel.safe = count;
    },
    saveNow(from, streaks) {
      noteStreaks(from, streaks);
      noteGifts();
      store.file.flush();
    },
    hasCompany: ({ username }) => findCompany(store.file.latest()).has(username),
  };
}
