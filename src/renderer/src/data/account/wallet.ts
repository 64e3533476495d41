import { asNonNegativeNumber, asRecord, asNumber, asRecords, asText } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { writeStoredText } from '../storedText.ts';
import { createAccountDataStore, useAccountData, type PostResult } from './accountDataStore.ts';
import { clearOnAccountChange } from './clearOnAccountChange.ts';

export type ItemKind = 'name' | 'title' | 'frame' | 'theme' | 'skin' | 'room';

/** An item that can be bought for tokens or earned by streaming. */
export interface ShopItem {
  /** The item's kind and name, such as `frame:gold`. */
  id: string;
  kind: ItemKind;
  /** In tokens. */
  price: number;
  /** Whether the item can be bought more than once. */
  consumable: boolean;
  /** Whether the item can't be bought, only earned. */
  earnedOnly: boolean;
  /** The item's position, if it belongs in the streamer's room. */
  slot?: string;
  /** Whether the item is in every streamer's room from the start. */
  isDefault: boolean;
}

/**
 * The kinds of items that a streamer wears, and the web service's name for each. Skins and room items are
 * missing here: a skin belongs to a widget, and a room item to the streamer's room.
 */
export const EQUIP_SLOTS = { name: 'nameColor', title: 'title', frame: 'frame', theme: 'theme' } as const;
export type EquipSlot = (typeof EQUIP_SLOTS)[keyof typeof EQUIP_SLOTS];

/** The streamer's tokens and items. */
export interface WalletAndShop {
  balance: number;
  /** All items of the shop, in the order in which it shows them. */
  catalog: readonly ShopItem[];
  /** How many of each item the streamer owns, by the item's id. */
  ownedCounts: ReadonlyMap<string, number>;
  /** The id of the item that is worn in each slot. */
  wornItems: Readonly<Record<EquipSlot, string | null>>;
  /**
   * How many tokens the streamer gets for a live day, for reaching the weekly goal, for the first stream and
   * for setting a goal.
   */
  tokenRewards: { day: number; week: number; firstStream: number; goalSet: number };
  /**
   * The latest transactions, newest first. `delta` is the number of tokens, negative if they were spent.
   * `reason` is a code.
   */
  transactions: readonly { delta: number; reason: string }[];
}

/** A reward that the streamer has earned: tokens, an item or both. */
export interface Reward {
  tokens: number;
  item: string | null;
}

const ITEM_KINDS: readonly string[] = [
  'name',
  'title',
  'frame',
  'theme',
  'skin',
  'room',
] satisfies ItemKind[];
const isItemKind = (kind: unknown): kind is ItemKind => typeof kind === 'string' && ITEM_KINDS.includes(kind);

function readItem(raw: Record<string, unknown>): ShopItem[] {
  const { id, kind, price, consumable, earnedOnly, slot, isDefault } = raw;
  if (typeof id !== 'string' || !isItemKind(kind)) return [];
  return [
    {
      id,
      kind,
      price: asNumber(price),
      consumable: consumable === true,
      earnedOnly: earnedOnly === true,
      ...(typeof slot === 'string' && { slot }),
      isDefault: isDefault === true,
    },
  ];
}

/** Takes the place of the wallet while the shop is closed: the web service then sends no wallet. */
type ShopClosed = 'closed';

/** Reads the wallet in the web service's reply. Null if the reply can't be read. */
export function readWalletAndShop(reply: unknown): WalletAndShop | ShopClosed | null {
  const { ok, enabled: isShopOpen, balance, catalog, inventory, equipped, earn, history } = asRecord(reply);
  if (ok !== true) return null;
  if (isShopOpen === false) return 'closed';
  if (isShopOpen !== true || typeof balance !== 'number' || !Array.isArray(catalog)) return null;
  const { nameColor, title, frame, theme } = asRecord(equipped);
  const { day, week, firstStream, goalSet } = asRecord(earn);
  return {
    balance,
    catalog: asRecords(catalog).flatMap(readItem),
    ownedCounts: new Map(
      Object.entries(asRecord(inventory))
        .map(([id, count]) => [id, asNumber(count)] as const)
        .filter(([, count]) => count > 0),
    ),
    wornItems: {
      nameColor: asText(nameColor),
      title: asText(title),
      frame: asText(frame),
      theme: asText(theme),
    },
    tokenRewards: {
      day: asNumber(day, 20),
      week: asNumber(week, 50),
      firstStream: asNumber(firstStream, 100),
      goalSet: asNumber(goalSet, 25),
    },
    transactions: asRecords(history).map(({ delta, reason }) => ({
      delta: asNumber(delta),
      reason: asText(reason) ?? '',
    })),
  };
}

const readRewards = (list: unknown): Reward[] =>
  asRecords(list)
    .map(({ tokens, item }) => ({ tokens: asNonNegativeNumber(tokens), item: asText(item) }))
    .filter(({ tokens, item }) => tokens > 0 || item !== null);

/** Rewards that the streamer hasn't been shown yet. */
const freshRewards = createStore<readonly Reward[]>([]);
clearOnAccountChange(() => freshRewards.set([]));
const addRewards = (earned: readonly Reward[]) =>
  earned.length > 0 && freshRewards.set([...freshRewards.get(), ...earned]);

/**
 * The launcher and Studio are two windows, each with its own copy of the wallet. When a window changes the
 * wallet or receives rewards, it notifies the other window: it writes the rewards to this local storage key,
 * and removes them at once. The other window still receives the event.
 */
const UPDATE_KEY = 'zl-wallet-news';

function notifyOtherWindow(earned: readonly Reward[] = []) {
  writeStoredText(UPDATE_KEY, JSON.stringify(earned));
  writeStoredText(UPDATE_KEY, null);
}
window.addEventListener('storage', ({ key, newValue }) => {
  if (key !== UPDATE_KEY || newValue === null) return;
  addRewards(readRewards(JSON.parse(newValue)));
  if (getWallet()) void walletStore.load(true);
});

/**
 * The web service reports each reward only once, to the window that asks first. So share it with the other
 * window.
 */
function handleEarnedRewards(reply: unknown) {
  const earned = readRewards(asRecord(reply).earned);
  if (earned.length === 0) return;
  addRewards(earned);
  notifyOtherWindow(earned);
}

const walletStore = createAccountDataStore({
  path: () => '/api/wallet',
  maxAgeMs: 120_000,
  parseReply: readWalletAndShop,
  onParsedReply: handleEarnedRewards,
});

const getOpenShopWallet = (data: WalletAndShop | ShopClosed | null) => (data === 'closed' ? null : data);

/** `wallet` is null while the shop is closed, and until the wallet has been loaded. */
export function useWallet(): { wallet: WalletAndShop | null; isShopClosed: boolean; isLoading: boolean } {
  const { data, isLoading } = useAccountData(walletStore);
  return { wallet: getOpenShopWallet(data), isShopClosed: data === 'closed', isLoading };
}

export const getWallet = () => getOpenShopWallet(walletStore.get().data);

/**
 * Loads the wallet if it is too old. With `force`, it is loaded in any case, in all windows. Use this after
 * something has changed it, such as a gift box.
 */
export function loadWallet(force = false): Promise<boolean> {
  if (force) notifyOtherWindow();
  return walletStore.load(force);
}

/** Buys an item. The error code is "funds" if the streamer has too few tokens. */
export async function buyItem({ id }: ShopItem): Promise<PostResult> {
  const getOwnedCount = (data: WalletAndShop | ShopClosed | null) =>
    getOpenShopWallet(data)?.ownedCounts.get(id) ?? 0;
  const countBefore = getOwnedCount(walletStore.get().data);
  const result = await walletStore.post(
    { action: 'buy', item: id },
    { isApplied: (data) => getOwnedCount(data) > countBefore },
  );
  if (result.ok) notifyOtherWindow();
  return result;
}

/** Puts an item on. Null takes off the item in this slot. */
export const equipItem = (slot: EquipSlot, itemId: string | null): Promise<PostResult> =>
  walletStore.post(
    { action: 'equip', slot, item: itemId },
    {
      preview: (data) =>
        data === 'closed' ? data : { ...data, wornItems: { ...data.wornItems, [slot]: itemId } },
      isApplied: (data) => getOpenShopWallet(data)?.wornItems[slot] === itemId,
    },
  );

export const useFreshRewards = () => useStore(freshRewards);

/**
 * Returns the rewards that haven't been shown yet, and removes them from the list. The caller must show them.
 */
export function takeFreshRewards(): readonly Reward[] {
  const unseenRewards = freshRewards.get();
  if (unseenRewards.length > 0) freshRewards.set([]);
  return unseenRewards;
}
