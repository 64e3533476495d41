import { amountOf, fieldsOf, numberOf, recordsOf, textOf } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { writeStoredText } from '../storedText.ts';
import { createAccountRecord, useAccountRecord, type PostResult } from './accountRecord.ts';
import { clearOnAccountChange } from './clearOnAccountChange.ts';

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
  /** Ids of what the streamer owns, and how many of each. */
  ownedCounts: ReadonlyMap<string, number>;
  wornItems: Readonly<Record<EquipSlot, string | null>>;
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
    catalog: recordsOf(catalog).flatMap(readItem),
    ownedCounts: new Map(
      Object.entries(fieldsOf(inventory))
        .map(([id, count]) => [id, numberOf(count)] as const)
        .filter(([, count]) => count > 0),
    ),
    wornItems: {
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
    history: recordsOf(history).map(({ delta, reason }) => ({
      delta: numberOf(delta),
      reason: textOf(reason) ?? '',
    })),
  };
}

const readRewards = (list: unknown): Reward[] =>
  recordsOf(list)
    .map(({ tokens, item }) => ({ tokens: amountOf(tokens), item: textOf(item) }))
    .filter(({ tokens, item }) => tokens > 0 || item !== null);

const rewards = createStore<readonly Reward[]>([]);
clearOnAccountChange(() => rewards.set([]));
const keepRewards = (earned: readonly Reward[]) =>
  earned.length > 0 && rewards.set([...rewards.get(), ...earned]);

/**
 * The launcher and Studio have a wallet each. What changes one, and what it alone is told, passes to the other through
 * local storage, where it never stays.
 */
const NEWS = 'zl-wallet-news';

function tellOtherWindow(earned: readonly Reward[] = []) {
  writeStoredText(NEWS, JSON.stringify(earned));
  writeStoredText(NEWS, null);
}
window.addEventListener('storage', ({ key, newValue }) => {
  if (key !== NEWS || newValue === null) return;
  keepRewards(readRewards(JSON.parse(newValue)));
  if (getWallet()) void record.load(true);
});

/** The web service tells each reward once. */
function hearRewards(reply: unknown) {
  const earned = readRewards(fieldsOf(reply).earned);
  if (earned.length === 0) return;
  keepRewards(earned);
  tellOtherWindow(earned);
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
export function loadWallet(force = false): Promise<boolean> {
  if (force) tellOtherWindow();
  return record.load(force);
}

/** `funds` when there are too few tokens. */
export async function buyItem({ id }: ShopItem): Promise<PostResult> {
  const countIn = (data: Wallet | 'closed' | null) => openWallet(data)?.ownedCounts.get(id) ?? 0;
  const before = countIn(record.get().data);
  const result = await record.post(
    { action: 'buy', item: id },
    { isApplied: (data) => countIn(data) > before },
  );
  if (result.ok) tellOtherWindow();
  return result;
}

/** Null takes off what is worn there. */
export const equipItem = (slot: EquipSlot, itemId: string | null): Promise<PostResult> =>
  record.post(
    { action: 'equip', slot, item: itemId },
    {
      preview: (data) =>
        data === 'closed' ? data : { ...data, wornItems: { ...data.wornItems, [slot]: itemId } },
      isApplied: (data) => openWallet(data)?.wornItems[slot] === itemId,
    },
  );

/** What has been earned and not been shown yet. */
export const useFreshRewards = () => useStore(rewards);

/** Whoever takes them shows them. */
export function takeFreshRewards(): readonly Reward[] {
  const taken = rewards.get();
  if (taken.length > 0) rewards.set([]);
  return taken;
}
