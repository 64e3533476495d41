import { fieldsOf, isRecord, textOf } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { createAccountRecord, useAccountRecord, type PostResult } from './accountRecord.ts';
import { forgetWithAccount } from './forgetWithAccount.ts';

export type ItemKind = 'name' | 'title' | 'frame' | 'theme' | 'skin' | 'room';

/** What tokens can buy, or streaming can earn. */
export interface ShopItem {
  /** Its kind, a colon and its name. */
  id: string;
  kind: ItemKind;
  /** In tokens. */
  price: number;
  /** Can be bought again. */
  consumable: boolean;
  /** Not for sale. */
  earnedOnly: boolean;
  /** Of a room's item: where in the room it stands. */
  slot?: string;
  /** Of a room's item: everybody has it. */
  isDefault: boolean;
}

/** Where a cosmetic is worn. Skins are chosen for each widget, and room items stand in the room. */
export const EQUIP_SLOTS = { name: 'nameColor', title: 'title', frame: 'frame', theme: 'theme' } as const;
export type EquipSlot = (typeof EQUIP_SLOTS)[keyof typeof EQUIP_SLOTS];

/** The streamer's tokens, and what became of them. */
export interface Wallet {
  balance: number;
  /** In the shop's order. */
  catalog: readonly ShopItem[];
  /** Ids of what the streamer owns. */
  owned: ReadonlySet<string>;
  worn: Readonly<Record<EquipSlot, string | null>>;
  /** What streaming brings, in tokens. */
  earn: { day: number; week: number; firstStream: number; goalSet: number };
  /** Newest first: tokens that came and went, and a code for the reason. */
  history: readonly { delta: number; reason: string }[];
}

/** Earned since the web service last told: tokens, an item or both. */
export interface Reward {
  tokens: number;
  item: string | null;
}

const KINDS: readonly string[] = ['name', 'title', 'frame', 'theme', 'skin', 'room'] satisfies ItemKind[];
const isKind = (kind: unknown): kind is ItemKind => typeof kind === 'string' && KINDS.includes(kind);
const numberOf = (raw: unknown, otherwise = 0) =>
  typeof raw === 'number' && Number.isFinite(raw) ? raw : otherwise;
const entriesOf = (list: unknown) => (Array.isArray(list) ? list.filter(isRecord) : []);

function readItem(raw: Record<string, unknown>): ShopItem[] {
  const { id, kind, price, consumable, earnedOnly, slot, isDefault } = raw;
  if (typeof id !== 'string' || !isKind(kind)) return [];
  return [
    {
      id,
      kind,
      price: numberOf(price),
      consumable: consumable === true,
      earnedOnly: earnedOnly === true,
      ...(typeof slot === 'string' && { slot }),
      isDefault: isDefault === true,
    },
  ];
}

/** Null is no wallet at all. While the shop is closed, nobody is told what is in theirs. */
export function readWallet(reply: unknown): Wallet | 'closed' | null {
  const { ok, enabled, balance, catalog, inventory, equipped, earn, history } = fieldsOf(reply);
  if (ok !== true) return null;
  if (enabled === false) return 'closed';
  if (enabled !== true || typeof balance !== 'number' || !Array.isArray(catalog)) return null;
  const { nameColor, title, frame, theme } = fieldsOf(equipped);
  const { day, week, firstStream, goalSet } = fieldsOf(earn);
  return {
    balance,
    catalog: entriesOf(catalog).flatMap(readItem),
    owned: new Set(
      Object.entries(fieldsOf(inventory))
        .filter(([, count]) => numberOf(count) > 0)
        .map(([id]) => id),
    ),
    worn: {
      nameColor: textOf(nameColor),
      title: textOf(title),
      frame: textOf(frame),
      theme: textOf(theme),
    },
    earn: {
      day: numberOf(day, 20),
      week: numberOf(week, 50),
      firstStream: numberOf(firstStream, 100),
      goalSet: numberOf(goalSet, 25),
    },
    history: entriesOf(history).map(({ delta, reason }) => ({
      delta: numberOf(delta),
      reason: textOf(reason) ?? '',
    })),
  };
}

const rewards = createStore<readonly Reward[]>([]);
forgetWithAccount(() => rewards.set([]));

/** The web service tells each reward once. */
function hearRewards(reply: unknown) {
  const earned = entriesOf(fieldsOf(reply).earned)
    .map(({ tokens, item }) => ({ tokens: Math.max(0, numberOf(tokens)), item: textOf(item) }))
    .filter(({ tokens, item }) => tokens > 0 || item !== null);
  if (earned.length > 0) rewards.set([...rewards.get(), ...earned]);
}

const record = createAccountRecord({
  path: () => '/api/wallet',
  freshMs: 120_000,
  read: readWallet,
  onReply: hearRewards,
});

const openWallet = (data: Wallet | 'closed' | null) => (data === 'closed' ? null : data);

/** What the streamer has; no wallet while the shop is closed, and until it has come. */
export function useWallet(): { wallet: Wallet | null; isClosed: boolean; isLoading: boolean } {
  const { data, isLoading } = useAccountRecord(record);
  return { wallet: openWallet(data), isClosed: data === 'closed', isLoading };
}

export const getWallet = () => openWallet(record.get().data);

/** Forced when something has just changed it: a gift box, the end of a stream. */
export const loadWallet = record.load;

/** `funds` when there are too few tokens. */
export const buyItem = (item: ShopItem): Promise<PostResult> =>
  record.post(
    { action: 'buy', item: item.id },
    { isDone: (data) => !item.consumable && openWallet(data)?.owned.has(item.id) === true },
  );

/** Null takes off what is worn there. */
export const equipItem = (slot: EquipSlot, itemId: string | null): Promise<PostResult> =>
  record.post(
    { action: 'equip', slot, item: itemId },
    { isDone: (data) => openWallet(data)?.worn[slot] === itemId },
  );

/** What has been earned and not been shown yet. */
export const useFreshRewards = () => useStore(rewards);

/** Whoever takes them shows them. */
export function takeFreshRewards(): readonly Reward[] {
  const taken = rewards.get();
  if (taken.length > 0) rewards.set([]);
  return taken;
}
