import type { WidgetFireReply } from '../../../shared/records/actions.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { instanceId, kind } from '../page/identity.ts';

// Remembers outcomes. An outcome is something that a widget has decided, such as the prize of a wheel,
// together with the game's action that follows from it.
//
// A widget may be open on several pages at once: its copies. Each copy requests the outcome's action from the
// launcher, which runs it only once, and replies to all copies. This file knows
// - the pending outcomes: their shows are still running or waiting, so the action hasn't been requested yet;
// - the launcher's recent replies.

/** How many pending outcomes are remembered. A show queue holds fewer. */
const MAX_PENDING = 100;
/**
 * How long a reply is remembered, in ms. The launcher remembers an outcome for the same time. If the outcome
 * were requested again later, its action would run again.
 */
const REPLY_MEMORY_MS = 60_000;

/**
 * The page that replaces this one gets these objects, and may be of a later release: don't rename the fields.
 */
export interface PendingOutcome {
  /**
   * The outcome follows from what this page has counted, such as a reached goal, and not from a single gift.
   */
  isCounted: boolean;
  /** The key is unique: no later outcome will have the same one. */
  isOnce?: boolean;
  /** The gift that has triggered the show. Removed when the show has reached its result. */
  gift?: GiftEvent;
  /** The launcher's reply, if another copy of the widget has already requested the outcome. */
  reply?: WidgetFireReply | undefined;
}

/** The pending outcomes by their full keys, the oldest first. */
const pendingOutcomes = new Map<string, PendingOutcome>();

/**
 * Returns the key under which the launcher knows an outcome: "<kind>:<settings id>:<event key>". For example,
 * "wheel:1x9k2a:7301#0" is the prize of a wheel for the gift with the message id 7301.
 *
 * A pending outcome of the page that this one replaced keeps the full key that it had there, although the
 * settings may have changed since: the game may already have run it under that key.
 */
export const getFullOutcomeKey = (outcomeKey: string | number): string =>
  pendingOutcomes.has(String(outcomeKey)) ? String(outcomeKey) : `${kind}:${instanceId}:${outcomeKey}`;

/**
 * Call this when a show starts whose action is only requested at its end. In a hidden tab, shows can be
 * minutes late. By then, the launcher may have forgotten that the game has run the outcome for another copy.
 * This page still knows it, and doesn't request the outcome again.
 */
export const registerPendingOutcome = (outcomeKey: string, outcome: Partial<PendingOutcome> = {}): void => {
  const fullKey = getFullOutcomeKey(outcomeKey);
  pendingOutcomes.delete(fullKey);
  pendingOutcomes.set(fullKey, {
    isCounted: false,
    ...outcome,
    reply: outcome.reply ?? getRecentFireReply(fullKey),
  });
  const [oldestKey] = pendingOutcomes.keys();
  if (pendingOutcomes.size > MAX_PENDING && oldestKey !== undefined) pendingOutcomes.delete(oldestKey);
};

export const getPendingOutcome = (fullKey: string): PendingOutcome | undefined =>
  pendingOutcomes.get(fullKey);

/** Call this when the show won't be played, for instance because the queue is full. */
export const dropPendingOutcome = (outcomeKey: string): void => void pendingOutcomes.delete(getFullOutcomeKey(outcomeKey));

/** Call this when a show has reached its result. The page that replaces this one won't play it again. */
export const markShowFinished = (outcomeKey: string | number): void => {
  delete pendingOutcomes.get(getFullOutcomeKey(outcomeKey))?.gift;
};

/**
 * Returns the outcomes whose shows haven't reached their result, by their full keys. The page that replaces
 * this one plays these shows from the start.
 */
export const getOutcomesOfUnfinishedShows = (): [fullKey: string, outcome: PendingOutcome][] =>
  [...pendingOutcomes].filter(([, { gift }]) => gift !== undefined);
export const restorePendingOutcome = (fullKey: string, outcome: PendingOutcome): void =>
  void pendingOutcomes.set(fullKey, outcome);

/**
 * The replies for actions that the game has run, by the outcomes' full keys, the oldest first. After a lost
 * connection, a page receives these replies before the gifts that have led to them.
 */
const recentReplies = new Map<string, { reply: WidgetFireReply; at: number }>();
const getRecentFireReply = (fullKey: string): WidgetFireReply | undefined => {
  const { reply, at } = recentReplies.get(fullKey) ?? { at: -Infinity };
  return Date.now() - at < REPLY_MEMORY_MS ? reply : undefined;
};

export const getFireReply = (fullKey: string): WidgetFireReply | undefined =>
  pendingOutcomes.get(fullKey)?.reply ?? getRecentFireReply(fullKey);

export const rememberFireReply = (reply: WidgetFireReply, receivedAt = Date.now()): void => {
  const { key } = reply;
  const pendingOutcome = pendingOutcomes.get(key);
  if (pendingOutcome) pendingOutcome.reply = reply;
  if (!reply.ok) return;
  recentReplies.delete(key);
  recentReplies.set(key, { reply, at: receivedAt });
  for (const oldKey of recentReplies.keys()) {
    if (getRecentFireReply(oldKey)) break;
    recentReplies.delete(oldKey);
  }
};
export const getRecentFireReplies = (): readonly { reply: WidgetFireReply; at: number }[] => [
  ...recentReplies.values(),
];
