import { asRecord, asRecords, asText } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { createAccountDataStore, useAccountData } from './accountDataStore.ts';
import { callWebServiceAsStreamer } from './callWebServiceAsStreamer.ts';
import { clearOnAccountChange } from './clearOnAccountChange.ts';
import { getWallet, loadWallet, type WalletAndShop } from './wallet.ts';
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
  openedOrExpiredIds: readonly string[];
  /** Boxes that may have been opened: the web service's response was lost. */
  boxesWithUnknownResult: readonly GiftBox[];
}

const openingAttempts = createStore<OpeningAttempts>({ openedOrExpiredIds: [], boxesWithUnknownResult: [] });
clearOnAccountChange(() => openingAttempts.set({ openedOrExpiredIds: [], boxesWithUnknownResult: [] }));

/**
 * The boxes that the streamer can open. This includes boxes that may already have been opened, until the
 * streamer has seen their rewards.
 */
export function useGiftBoxes(): readonly GiftBox[] {
  const listedBoxes = useAccountData(giftBoxesRecord).data ?? [];
  const { openedOrExpiredIds, boxesWithUnknownResult } = useStore(openingAttempts);
  const boxesMissingInList = boxesWithUnknownResult.filter(
    ({ id }) => !listedBoxes.some((box) => box.id === id),
  );
  return [...boxesMissingInList, ...listedBoxes].filter(({ id }) => !openedOrExpiredIds.includes(id));
}

/** Looks for new gift boxes every 5 minutes. Returns a function that stops this. */
export function pollGiftBoxes(): () => void {
  const timer = setInterval(() => void giftBoxesRecord.load(true), REFRESH_MS);
  return () => clearInterval(timer);
}

/**
 * Whether the web service may have opened the box although the launcher got no rewards. This is possible if
 * there was no response (undefined), a server error, or a response that can't be read. It is impossible if the
 * request wasn't sent, because nobody is signed in (null).
 */
const couldServerHaveOpenedBox = (response: WebServiceResponse | null | undefined) =>
  response !== null && (response === undefined || response.ok || response.status >= 500);

/** Opens a box and returns its rewards. The web service adds them to the wallet. */
export async function openGiftBox(box: GiftBox): Promise<GiftOpenResult> {
  const walletBefore = getWallet();
  const response = await callWebServiceAsStreamer(PATH, { id: box.id }).catch(() => undefined);
  const { ok, rewards } = asRecord(response?.body);
  const isOpened = response?.ok === true && ok === true;
  const isGone = response?.status === 404;
  const isExpired = response?.status === 410;
  const { openedOrExpiredIds, boxesWithUnknownResult } = openingAttempts.get();
  const otherBoxesWithUnknownResult = boxesWithUnknownResult.filter(({ id }) => id !== box.id);
  if (!isOpened && !isGone && !isExpired) {
    if (couldServerHaveOpenedBox(response))
      openingAttempts.change({ boxesWithUnknownResult: [...otherBoxesWithUnknownResult, box] });
    return { ok: false, code: 'error' };
  }
  openingAttempts.set({
    openedOrExpiredIds: [...openedOrExpiredIds, box.id],
    boxesWithUnknownResult: otherBoxesWithUnknownResult,
  });
  if (isExpired) return { ok: false, code: 'expired' };

  const walletLoading = loadWallet(true);
  // The web service no longer has this box. Streamers still get its rewards if they have opened it
  // themselves: with an earlier attempt that got no response, or because the browser has sent this request
  // twice. In the second case, the rewards are already in the wallet.
  const wasTriedBefore = boxesWithUnknownResult.length > otherBoxesWithUnknownResult.length;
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
function areRewardsInWallet(rewards: readonly GiftBoxReward[], walletBefore: WalletAndShop | null): boolean {
  const walletNow = getWallet();
  if (!walletBefore || !walletNow) return false;
  const tokens = rewards.reduce((sum, reward) => sum + (reward.kind === 'tokens' ? reward.amount : 0), 0);
  const getOwnedCount = ({ ownedCounts }: WalletAndShop, id: string) => ownedCounts.get(id) ?? 0;
  return (
    walletNow.balance - walletBefore.balance >= tokens &&
    rewards.every(
      (reward) =>
        reward.kind === 'tokens' ||
        getOwnedCount(walletNow, reward.id) > getOwnedCount(walletBefore, reward.id),
    )
  );
}
