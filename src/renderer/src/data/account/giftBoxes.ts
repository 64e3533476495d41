import { asRecord, asRecords, asText } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { createAccountDataStore, useAccountData } from './accountDataStore.ts';
import { callWebServiceAsStreamer } from './callWebServiceAsStreamer.ts';
import { clearOnAccountChange } from './clearOnAccountChange.ts';
import { getWallet, loadWallet, type Wallet } from './wallet.ts';
import type { WebServiceResponse } from './webService.ts';

const PATH = '/api/gift-boxes';
const REFRESH_MS = 300_000;

export type GiftBoxReward = { kind: 'tokens'; amount: number } | { kind: 'item'; id: string };

/** A present from Zanderloop that the streamer can open. */
export interface GiftBox {
  id: string;
  /** `title` and `message` may both be empty. */
  title: string;
  message: string;
  /** Contains at least one reward. */
  rewards: readonly GiftBoxReward[];
}

export type GiftOpenResult =
  | { ok: true; rewards: readonly GiftBoxReward[] }
  | { ok: false; code: 'expired' | 'error' };

/**
 * Reads the rewards of a gift box. Token amounts are rounded down, and rewards without a value are left out.
 */
export const normalizeGiftRewards = (rawRewards: unknown): GiftBoxReward[] =>
  asRecords(rawRewards).flatMap<GiftBoxReward>(({ kind, amount, id }) => {
    const tokens = kind === 'tokens' && Number.isFinite(amount) ? Math.floor(Number(amount)) : 0;
    if (tokens > 0) return [{ kind: 'tokens', amount: tokens }];
    const item = kind === 'item' ? asText(id) : null;
    return item === null ? [] : [{ kind: 'item', id: item }];
  });

function readGiftBoxes(reply: unknown): GiftBox[] | null {
  const { ok, boxes } = asRecord(reply);
  if (ok !== true || !Array.isArray(boxes)) return null;
  return asRecords(boxes)
    .map(({ id, title, message, rewards }) => ({
      id: asText(id) ?? '',
      title: asText(title) ?? '',
      message: asText(message) ?? '',
      rewards: normalizeGiftRewards(rewards),
    }))
    .filter(({ id, rewards }) => id !== '' && rewards.length > 0);
}

const giftBoxesRecord = createAccountDataStore<readonly GiftBox[]>({
  path: () => PATH,
  maxAgeMs: 60_000,
  parseReply: (reply, { status }) => (status === 404 ? [] : readGiftBoxes(reply)),
});

interface OpeningAttempts {
  /**
   * The ids of boxes that were opened or have expired. They are hidden, even if an older list still contains
   * them.
   */
  handledIds: readonly string[];
  /** Boxes that may have been opened: the web service's response was lost. */
  unconfirmedBoxes: readonly GiftBox[];
}

const openingAttempts = createStore<OpeningAttempts>({ handledIds: [], unconfirmedBoxes: [] });
clearOnAccountChange(() => openingAttempts.set({ handledIds: [], unconfirmedBoxes: [] }));

/**
 * The boxes that the streamer can open. This includes boxes that may already have been opened, until the
 * streamer has seen their rewards.
 */
export function useGiftBoxes(): readonly GiftBox[] {
  const listedBoxes = useAccountData(giftBoxesRecord).data ?? [];
  const { handledIds, unconfirmedBoxes } = useStore(openingAttempts);
  const unlistedBoxes = unconfirmedBoxes.filter(({ id }) => !listedBoxes.some((box) => box.id === id));
  return [...unlistedBoxes, ...listedBoxes].filter(({ id }) => !handledIds.includes(id));
}

/** Looks for new gift boxes every 5 minutes. Returns a function that stops this. */
export function pollGiftBoxes(): () => void {
  const timer = setInterval(() => void giftBoxesRecord.load(true), REFRESH_MS);
  return () => clearInterval(timer);
}

/**
 * Whether the web service may have opened the box without our knowing it: there was no response, a server
 * error, or a response that can't be read.
 */
const mayHaveOpenedBox = (response: WebServiceResponse | null | undefined) =>
  response !== null && (response === undefined || response.ok || response.status >= 500);

/** Opens a box and returns its rewards. The web service adds them to the wallet. */
export async function openGiftBox(box: GiftBox): Promise<GiftOpenResult> {
  const walletBefore = getWallet();
  const response = await callWebServiceAsStreamer(PATH, { id: box.id }).catch(() => undefined);
  const { ok, rewards } = asRecord(response?.body);
  const isOpened = response?.ok === true && ok === true;
  const isGone = response?.status === 404;
  const isExpired = response?.status === 410;
  const { handledIds, unconfirmedBoxes } = openingAttempts.get();
  const otherUnconfirmedBoxes = unconfirmedBoxes.filter(({ id }) => id !== box.id);
  if (!isOpened && !isGone && !isExpired) {
    if (mayHaveOpenedBox(response))
      openingAttempts.change({ unconfirmedBoxes: [...otherUnconfirmedBoxes, box] });
    return { ok: false, code: 'error' };
  }
  openingAttempts.set({ handledIds: [...handledIds, box.id], unconfirmedBoxes: otherUnconfirmedBoxes });
  if (isExpired) return { ok: false, code: 'expired' };

  const walletLoading = loadWallet(true);
  // The web service no longer has this box. If an earlier attempt got no response, that attempt has opened
  // it. Otherwise, the browser may have sent this request twice. In that case the rewards are in the wallet.
  const wasTriedBefore = unconfirmedBoxes.length > otherUnconfirmedBoxes.length;
  if (
    isGone &&
    !wasTriedBefore &&
    !((await walletLoading) && areRewardsInWallet(box.rewards, walletBefore))
  ) {
    return { ok: false, code: 'expired' };
  }
  const receivedRewards = normalizeGiftRewards(rewards);
  return { ok: true, rewards: receivedRewards.length > 0 ? receivedRewards : box.rewards };
}

/** Whether the wallet has gained at least these rewards since `walletBefore`. */
function areRewardsInWallet(rewards: readonly GiftBoxReward[], walletBefore: Wallet | null): boolean {
  const walletNow = getWallet();
  if (!walletBefore || !walletNow) return false;
  const tokens = rewards.reduce((sum, reward) => sum + (reward.kind === 'tokens' ? reward.amount : 0), 0);
  const getOwnedCount = ({ ownedCounts }: Wallet, id: string) => ownedCounts.get(id) ?? 0;
  return (
    walletNow.balance - walletBefore.balance >= tokens &&
    rewards.every(
      (reward) =>
        reward.kind === 'tokens' ||
        getOwnedCount(walletNow, reward.id) > getOwnedCount(walletBefore, reward.id),
    )
  );
}
