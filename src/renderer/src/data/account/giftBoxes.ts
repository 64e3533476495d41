import { fieldsOf, recordsOf, textOf } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { createAccountRecord, useAccountRecord } from './accountRecord.ts';
import { callWebServiceAsStreamer } from './callWebServiceAsStreamer.ts';
import { clearOnAccountChange } from './clearOnAccountChange.ts';
import { getWallet, loadWallet, type Wallet } from './wallet.ts';
import type { WebServiceResponse } from './webService.ts';

const PATH = '/api/gift-boxes';
const REFRESH_MS = 300_000;

export type GiftBoxReward = { kind: 'tokens'; amount: number } | { kind: 'item'; id: string };

/** A present that waits for the streamer. */
export interface GiftBox {
  id: string;
  /** Both may be empty. */
  title: string;
  message: string;
  /** At least one. */
  rewards: readonly GiftBoxReward[];
}

export type GiftOpenResult =
  | { ok: true; rewards: readonly GiftBoxReward[] }
  | { ok: false; code: 'expired' | 'error' };

/** Only whole tokens count. */
export const normalizeGiftRewards = (list: unknown): GiftBoxReward[] =>
  recordsOf(list).flatMap<GiftBoxReward>(({ kind, amount, id }) => {
    const tokens = kind === 'tokens' && Number.isFinite(amount) ? Math.floor(Number(amount)) : 0;
    if (tokens > 0) return [{ kind: 'tokens', amount: tokens }];
    const item = kind === 'item' ? textOf(id) : null;
    return item === null ? [] : [{ kind: 'item', id: item }];
  });

function readGiftBoxes(reply: unknown): GiftBox[] | null {
  const { ok, boxes } = fieldsOf(reply);
  if (ok !== true || !Array.isArray(boxes)) return null;
  return recordsOf(boxes)
    .map(({ id, title, message, rewards }) => ({
      id: textOf(id) ?? '',
      title: textOf(title) ?? '',
      message: textOf(message) ?? '',
      rewards: normalizeGiftRewards(rewards),
    }))
    .filter(({ id, rewards }) => id !== '' && rewards.length > 0);
}

const record = createAccountRecord<readonly GiftBox[]>({
  path: () => PATH,
  freshMs: 60_000,
  read: (reply, { status }) => (status === 404 ? [] : readGiftBoxes(reply)),
});

interface Tries {
  /** Ids of boxes that are done with, whatever a list says that is still on its way. */
  done: readonly string[];
  /** Nobody knows whether these were opened: the answer was lost. */
  unsure: readonly GiftBox[];
}

const tries = createStore<Tries>({ done: [], unsure: [] });
clearOnAccountChange(() => tries.set({ done: [], unsure: [] }));

/** Those that wait, in their order. One that may have been opened waits until the streamer has seen what was inside. */
export function useGiftBoxes(): readonly GiftBox[] {
  const listed = useAccountRecord(record).data ?? [];
  const { done, unsure } = useStore(tries);
  const unlisted = unsure.filter(({ id }) => !listed.some((box) => box.id === id));
  return [...unlisted, ...listed].filter(({ id }) => !done.includes(id));
}

/** A present also shows while the streamer stays in the launcher. */
export function pollGiftBoxes(): () => void {
  const timer = setInterval(() => void record.load(true), REFRESH_MS);
  return () => clearInterval(timer);
}

/** What answers like this, or not at all, may still have opened the box. */
const isUnclear = (answer: WebServiceResponse | null | undefined) =>
  answer !== null && (answer === undefined || answer.ok || answer.status >= 500);

/** Answers what was inside, which the wallet then has. */
export async function openGiftBox(box: GiftBox): Promise<GiftOpenResult> {
  const before = getWallet();
  const answer = await callWebServiceAsStreamer(PATH, { id: box.id }).catch(() => undefined);
  const { ok, rewards } = fieldsOf(answer?.body);
  const isOpened = answer?.ok === true && ok === true;
  const isGone = answer?.status === 404;
  const isExpired = answer?.status === 410;
  const { done, unsure } = tries.get();
  const others = unsure.filter(({ id }) => id !== box.id);
  if (!isOpened && !isGone && !isExpired) {
    if (isUnclear(answer)) tries.change({ unsure: [...others, box] });
    return { ok: false, code: 'error' };
  }
  tries.set({ done: [...done, box.id], unsure: others });
  if (isExpired) return { ok: false, code: 'expired' };

  const isLoaded = loadWallet(true);
  // Gone after a try without an answer: that try has opened it. The browser may have made such a try by itself, and
  // then only the wallet tells.
  const wasTried = unsure.length > others.length;
  if (isGone && !wasTried && !((await isLoaded) && hasArrived(box.rewards, before))) {
    return { ok: false, code: 'expired' };
  }
  const inside = normalizeGiftRewards(rewards);
  return { ok: true, rewards: inside.length > 0 ? inside : box.rewards };
}

function hasArrived(rewards: readonly GiftBoxReward[], before: Wallet | null): boolean {
  const now = getWallet();
  if (!before || !now) return false;
  const tokens = rewards.reduce((sum, one) => sum + (one.kind === 'tokens' ? one.amount : 0), 0);
  const countIn = ({ ownedCounts }: Wallet, id: string) => ownedCounts.get(id) ?? 0;
  return (
    now.balance - before.balance >= tokens &&
    rewards.every((one) => one.kind === 'tokens' || countIn(now, one.id) > countIn(before, one.id))
  );
}
