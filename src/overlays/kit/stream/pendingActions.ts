import type { WidgetFireReply } from '../../../shared/records/actions.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { instanceId, kind } from '../page/identity.ts';

// Remembers pending actions: actions of the game that a widget will request when it has shown its result,
// such as the prize of a wheel. Example:
// 1. A gift starts the wheel. The prize is already decided, so its action is pending.
// 2. The wheel stops at the prize. Only now does the widget request the prize's action from the launcher.
// 3. The launcher replies whether the game has run the action.
//
// A widget may be open on several pages at once: its copies. Each copy plays the same animation, and requests
// the same action. The launcher runs it only once, and replies to all copies. So a copy can get the reply
// before its own wheel stops. This file remembers the pending actions and the launcher's recent replies.

/** How many pending actions are remembered. A show queue holds fewer. */
const MAX_PENDING = 100;
/**
 * How long a reply is remembered, in ms. The launcher remembers an action for the same time. If the action
 * were requested again later, it would run again.
 */
const REPLY_MEMORY_MS = 60_000;

/**
 * The page that replaces this one gets these objects, and may be of a later release: don't rename the fields.
 */
export interface PendingAction {
  /**
   * The action follows from what this page has counted, such as a reached goal, and not from a single gift.
   */
  isCounted: boolean;
  /** The key is unique: no later action will have the same one. */
  isOnce?: boolean;
  /** The gift that has triggered the animation. Removed when the animation has reached its result. */
  gift?: GiftEvent;
  /** The launcher's reply, if another copy of the widget has already requested the action. */
  reply?: WidgetFireReply | undefined;
}

/** By the keys that `getFullActionKey` returns, the oldest first. */
const pendingActions = new Map<string, PendingAction>();

/**
 * Adds the widget to an action's key: "<kind>:<settings id>:<event key>". The launcher uses this key, because
 * one gift may start several widgets. Example: "wheel:1x9k2a:7301#0" is the action that a wheel runs for the
 * gift with the message id 7301.
 *
 * A pending action of the page that this one replaced keeps the key that it had there, although the settings
 * may have changed since: the game may already have run the action under that key.
 */
export const getFullActionKey = (actionKey: string | number): string =>
  pendingActions.has(String(actionKey)) ? String(actionKey) : `${kind}:${instanceId}:${actionKey}`;

/**
 * Call this when an animation starts, if its action is only requested at the end of the animation. In a
 * hidden tab, that can be minutes late. By then, the launcher may have forgotten that the game has already
 * run the action for another copy. The pending action remembers the launcher's reply, so this copy doesn't
 * request the action again.
 */
export const registerPendingAction = (actionKey: string, action: Partial<PendingAction> = {}): void => {
  const fullActionKey = getFullActionKey(actionKey);
  pendingActions.delete(fullActionKey);
  pendingActions.set(fullActionKey, {
    isCounted: false,
    ...action,
    reply: action.reply ?? getRecentActionReply(fullActionKey),
  });
  const [oldestKey] = pendingActions.keys();
  if (pendingActions.size > MAX_PENDING && oldestKey !== undefined) pendingActions.delete(oldestKey);
};

export const getPendingAction = (fullActionKey: string): PendingAction | undefined =>
  pendingActions.get(fullActionKey);

/** Call this when the animation won't be played, for instance because the queue is full. */
export const removePendingAction = (actionKey: string): void =>
  void pendingActions.delete(getFullActionKey(actionKey));

/**
 * Call this when an animation has reached its result. The page that replaces this one won't play it again.
 */
export const markAnimationFinished = (actionKey: string | number): void => {
  delete pendingActions.get(getFullActionKey(actionKey))?.gift;
};

/**
 * Returns the pending actions of all animations that are still running or waiting, with their keys. The page
 * that replaces this one plays these animations from the start.
 */
export const getActionsOfUnfinishedAnimations = (): [fullActionKey: string, action: PendingAction][] =>
  [...pendingActions].filter(([, { gift }]) => gift !== undefined);
export const restorePendingAction = (fullActionKey: string, action: PendingAction): void =>
  void pendingActions.set(fullActionKey, action);

/**
 * The replies for actions that the game has run, by the actions' keys, the oldest first. After a lost
 * connection, a page receives these replies before the gifts that have led to them.
 */
const recentActionReplies = new Map<string, { reply: WidgetFireReply; at: number }>();
const getRecentActionReply = (fullActionKey: string): WidgetFireReply | undefined => {
  const { reply, at } = recentActionReplies.get(fullActionKey) ?? { at: -Infinity };
  return Date.now() - at < REPLY_MEMORY_MS ? reply : undefined;
};

export const getActionReply = (fullActionKey: string): WidgetFireReply | undefined =>
  pendingActions.get(fullActionKey)?.reply ?? getRecentActionReply(fullActionKey);

export const rememberActionReply = (reply: WidgetFireReply, receivedAt = Date.now()): void => {
  const { key } = reply;
  const pendingAction = pendingActions.get(key);
  if (pendingAction) pendingAction.reply = reply;
  if (!reply.ok) return;
  recentActionReplies.delete(key);
  recentActionReplies.set(key, { reply, at: receivedAt });
  for (const oldKey of recentActionReplies.keys()) {
    if (getRecentActionReply(oldKey)) break;
    recentActionReplies.delete(oldKey);
  }
};
export const getRecentActionReplies = (): readonly { reply: WidgetFireReply; at: number }[] => [
  ...recentActionReplies.values(),
];
