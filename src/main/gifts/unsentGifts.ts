import { randomUUID } from 'node:crypto';
import { fieldsOf, textOf } from '../../shared/fields.ts';
import { type Clock, within } from '../clock.ts';
import { isAlive } from '../isAlive.ts';
import type { StreakCount } from '../live/streakEnds.ts';
import type { Stores } from '../stores/stores.ts';

/** As many as one request takes. */
const PARCEL_SIZE = 500;
const MOST = 100_000;
/** A disk that doesn't answer holds the gifts back no longer than this. */
const DISK_MS = 5_000;
/** Whatever goes on for so long after the last save is another streak. */
const STREAKS_MS = 600_000;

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

/** Streaks as they stand. */
export interface StandingStreaks {
  /** What has come of them, in case nothing else does. */
  gifts: IngestedGift[];
  from: GiftOrigin | null;
  counts: StreakCount[];
}

interface SavedGifts extends StandingStreaks {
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
  isNoted: boolean;
}

const listOf = (raw: unknown): unknown[] => (Array.isArray(raw) ? raw : []);
const isGift = (raw: unknown): raw is IngestedGift => textOf(fieldsOf(raw).msgId) !== null;
const isOrigin = (raw: unknown): raw is GiftOrigin => textOf(fieldsOf(raw).id) !== null;
const isCount = (raw: unknown): raw is StreakCount =>
  textOf(fieldsOf(raw).streak) !== null && typeof fieldsOf(raw).count === 'number';

function readSavedGifts(raw: unknown): SavedGifts {
  const { from, gifts, counts, savedAt } = fieldsOf(raw);
  return {
    from: isOrigin(from) ? from : null,
    gifts: listOf(gifts).filter(isGift),
    counts: listOf(counts).filter(isCount),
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
  /** True when it makes a whole request. */
  add(from: GiftOrigin, gift: IngestedGift): boolean;
  /** The oldest of this account's that can be sent. `remove` says that they need it no more. */
  next(userId: string | null): { from: GiftOrigin; gifts: IngestedGift[]; remove(): void } | null;
  /** This account is the last that was signed in. What came before there was any is its own, too. */
  claim(userId: string): void;
  /** Resolves once the disk has all of it, or won't take it. */
  save(streaks?: StandingStreaks): Promise<void>;
  /** Before the process ends. */
  saveNow(streaks: StandingStreaks): void;
}

/** What launchers before this one kept as one list, in requests of one origin each. */
function readOldList(raw: unknown): { from: GiftOrigin; gifts: IngestedGift[] }[] {
  const found: { from: GiftOrigin; gifts: IngestedGift[] }[] = [];
  for (const entry of listOf(raw)) {
    const { from, gift } = fieldsOf(entry);
    if (!isOrigin(from) || !isGift(gift)) continue;
    const last = found.at(-1);
    const isSame = last?.from.id === from.id && last.from.gameId === from.gameId;
    if (last && isSame && last.gifts.length < PARCEL_SIZE) last.gifts.push(gift);
    else found.push({ from, gifts: [gift] });
  }
  return found;
}

export function createUnsentGifts(
  stores: Stores,
  /** Hears what launchers that have ended have left: how far they had counted each streak, and for whom. */
  onRead: (left: { counts: StreakCount[]; userId: string | null }) => void,
  clock: Clock,
  { pid, isAlive, date }: LauncherProcess,
): UnsentGifts {
  const store = openUnsentGifts(stores);
  const own = `${pid}-${randomUUID().slice(0, 8)}`;
  let parcels: Parcel[] = [];
  let parcelsMade = 0;
  let giftsHeld = 0;

  const makeParcel = (from: GiftOrigin, gifts: IngestedGift[]): Parcel => {
    giftsHeld += gifts.length;
    return { id: `${own}-${++parcelsMade}`, from, gifts, gone: 0, safe: 0, isNoted: false };
  };
  const remove = (parcel: Parcel, count = parcel.gifts.length) => {
    // The oldest may have given way to new ones meanwhile.
    if (!parcels.includes(parcel)) return;
    giftsHeld -= count;
    parcel.gone += count;
    parcel.gifts = parcel.gifts.slice(count);
    parcel.isNoted = false;
    if (parcel.gifts.length > 0) return;
    parcels = parcels.filter((other) => other !== parcel);
    store.remove(parcel.id);
  };

  const note = (streaks?: StandingStreaks) => {
    const savedAt = date();
    for (const parcel of parcels) {
      if (parcel.isNoted) continue;
      parcel.isNoted = true;
      store.set(parcel.id, { from: { ...parcel.from }, gifts: [...parcel.gifts], counts: [], savedAt });
    }
    if (streaks?.counts.length) store.set(`${own}-streaks`, { ...streaks, savedAt });
    else if (streaks) store.remove(`${own}-streaks`);
  };

  /** The number of a launcher that has ended may be this one's by now. */
  const isLeft = (id: string) => {
    const owner = Number(/^(\d+)-/.exec(id)?.[1]);
    return owner > 0 && !id.startsWith(own) && (owner === pid || !isAlive(owner));
  };
  /** Two launchers that do so at once send the same messages, which the account counts once. */
  const takeOver = () => {
    const content = store.file.latest();
    const found = readOldList(content[OLD_ENTRY]);
    const left: StreakCount[] = [];
    if (OLD_ENTRY in content) store.remove(OLD_ENTRY);
    for (const id of Object.keys(content).filter(isLeft)) {
      const { from, gifts, counts, savedAt } = store.of(id);
      if (from && gifts.length > 0) found.push({ from, gifts });
      // It stays for others: the next launcher may be the one that goes on with the stream.
      const isLate = counts.length === 0 || date() - savedAt >= STREAKS_MS;
      if (isLate) store.remove(id);
      else if (gifts.length > 0) store.set(id, { from: null, gifts: [], counts, savedAt });
      if (!isLate) left.push(...counts);
    }
    parcels = [...found.map(({ from, gifts }) => makeParcel({ ...from }, [...gifts])), ...parcels];
    note();
    onRead({ counts: left, userId: textOf(content[ACCOUNT_ENTRY]) });
  };
  // A virus scanner may hold the file at the start.
  void store.file.whenRead().then(takeOver);

  return {
    get isEmpty() {
      return parcels.length === 0;
    },
    add(from, gift) {
      let last = parcels.at(-1);
      if (last?.from !== from || last.gifts.length >= PARCEL_SIZE) {
        last = makeParcel(from, []);
        parcels.push(last);
      }
      last.gifts.push(gift);
      last.isNoted = false;
      giftsHeld += 1;
      if (giftsHeld > MOST && parcels[0]) remove(parcels[0]);
      return last.gifts.length === PARCEL_SIZE;
    },
    next(userId) {
      const parcel = parcels.find(({ from, gone, safe }) => from.userId === userId && safe > gone);
      if (!parcel) return null;
      const gifts = parcel.gifts.slice(0, parcel.safe - parcel.gone);
      return { from: parcel.from, gifts, remove: () => remove(parcel, gifts.length) };
    },
    claim(userId) {
      if (store.file.content()[ACCOUNT_ENTRY] !== userId) store.file.change(ACCOUNT_ENTRY, userId);
      for (const parcel of parcels) {
        if (parcel.from.userId !== null) continue;
        parcel.from.userId = userId;
        parcel.isNoted = false;
      }
    },
    async save(streaks) {
      note(streaks);
      const noted = parcels.map((parcel) => ({ parcel, count: parcel.gone + parcel.gifts.length }));
      if (!store.file.isSaved()) await within(DISK_MS, store.file.saved(), false, clock);
      for (const { parcel, count } of noted) parcel.safe = count;
    },
    saveNow(streaks) {
      note(streaks);
      store.file.flush();
    },
  };
}
