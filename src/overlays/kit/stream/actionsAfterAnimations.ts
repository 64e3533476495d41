import type { WidgetFireReply } from '../../../shared/records/actions.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { instanceId, kind } from '../page/identity.ts';

// Remembers actions after animations: actions of the game that a widget will only request when its animation
// has shown the result, such as the prize of a wheel. Example:
// 1. A gift starts the wheel. The prize is already decided, and its action is registered here.
// 2. The wheel stops at the prize. Only now does the widget request the prize's action from the launcher.
// 3. The launcher replies whether the game has run the action.
//
// A widget may be open on several pages at once: its copies. Each copy plays the same animation, and requests
// the same action. The launcher runs it only once, and replies to all copies. So a copy can get the reply
// before its own wheel stops. This file remembers the registered actions and the launcher's recent replies.

/** How many of these actions are remembered. A show queue holds fewer. */
const MAX_REMEMBERED_ACTIONS = 100;
/**
 * How long a reply is remembered, in ms, so that this page doesn't request an action again that has already
 * run. The launcher remembers its actions for the same time.
 */
const REPLY_MEMORY_MS = 60_000;

type GiftOfUnfinishedAnimation = GiftEvent;
/** The action follows from what this page has counted, such as a reached goal, and not from a single gift. */
type FollowsFromWidgetTotals = boolean;
/** No later action will have the same key. */
type HasUniqueKey = boolean;

/**
 * When the widget's page is reloaded, perhaps in a newer version, it gets these objects. So never rename
 * their fields.
 */
export interface ActionAfterAnimation {
  /** The gift that has triggered the animation. Removed when the animation has reached its result. */
  gift?: GiftOfUnfinishedAnimation;
  /** The launcher's reply, if another copy of the widget has already requested the action. */
  reply?: WidgetFireReply | undefined;
  isCounted: FollowsFromWidgetTotals;
  isOnce?: HasUniqueKey;
}

/** By the keys that `getFullActionKey` returns, the oldest first. */
const actionsAfterAnimations = new Map<string, ActionAfterAnimation>();

/**
 * Adds the widget to an action's key: "<kind>:<settings id>:<event key>". The launcher uses this key, because
 * one gift may start several widgets. Example: "wheel:1x9k2a:7301#0" is the action that a wheel runs for the
 * gift with the message id 7301.
 *
 * An action that was registered by the page that this one replaced keeps the key that it had there, although
 * the settings may have changed since: the game may already have run the action under that key.
 */
export const getFullActionKey = (actionKey: string | number): string =>
  actionsAfterAnimations.has(String(actionKey)) ? String(actionKey) : `${kind}:${instanceId}:${actionKey}`;

/**
 * Call this when an animation starts whose action is only requested at its end. If the game meanwhile runs
 * the action for another copy of the widget, the launcher's reply is stored with the registered action. So
 * this copy doesn't request the action again, even if its animation ends minutes later, as in a hidden tab.
 */
export const registerActionAfterAnimation = (
  actionKey: string,
  action: Partial<ActionAfterAnimation> = {},
): void => {
  const fullActionKey = getFullActionKey(actionKey);
  actionsAfterAnimations.delete(fullActionKey);
  actionsAfterAnimations.set(fullActionKey, {
    isCounted: false,
    ...action,
    reply: action.reply ?? getRecentActionReply(fullActionKey),
  });
  const [oldestKey] = actionsAfterAnimations.keys();
  if (actionsAfterAnimations.size > MAX_REMEMBERED_ACTIONS && oldestKey !== undefined)
    actionsAfterAnimations.delete(oldestKey);
};

export const getActionAfterAnimation = (fullActionKey: string): ActionAfterAnimation | undefined =>
  actionsAfterAnimations.get(fullActionKey);

/** Call this when the animation won't be played, for instance because the queue is full. */
export const removeActionAfterAnimation = (actionKey: string): void =>
  void actionsAfterAnimations.delete(getFullActionKey(actionKey));

/**
 * Call this when an animation has reached its result. If another page replaces this one afterwards, it
 * doesn't play the animation again.
 */
export const markAnimationFinished = (actionKey: string | number): void => {
  delete actionsAfterAnimations.get(getFullActionKey(actionKey))?.gift;
};

/**
 * Returns the actions of all animations that are still running or waiting, with their keys. The page
 * that replaces this one plays these animations from the start.
 */
export const getActionsOfUnfinishedAnimations = (): [fullActionKey: string, action: ActionAfterAnimation][] =>
  [...actionsAfterAnimations].filter(
    ([, { gift: giftOfUnfinishedAnimation }]) => giftOfUnfinishedAnimation !== undefined,
  );
export const restoreActionAfterAnimation = (fullActionKey: string, action: ActionAfterAnimation): void =>
  void actionsAfterAnimations.set(fullActionKey, action);

/**
 * The replies of the last minute for actions that the game has run, by the actions' keys, the oldest first.
 * After a lost connection, a reply may arrive before its gift. The page then finds the reply here, and
 * doesn't request the action again.
 */
const recentActionReplies = new Map<string, { reply: WidgetFireReply; at: number }>();
const getRecentActionReply = (fullActionKey: string): WidgetFireReply | undefined => {
  const { reply, at } = recentActionReplies.get(fullActionKey) ?? { at: -Infinity };
  return Date.now() - at < REPLY_MEMORY_MS ? reply : undefined;
};

export const getActionReplyFromLauncher = (fullActionKey: string): WidgetFireReply | undefined =>
  actionsAfterAnimations.get(fullActionKey)?.reply ?? getRecentActionReply(fullActionKey);

export const rememberActionReplyFromLauncher = (reply: WidgetFireReply, receivedAt = Date.now()): void => {
  const { key } = reply;
  const actionAfterAnimation = actionsAfterAnimations.get(key);
  if (actionAfterAnimation) actionAfterAnimation.reply = reply;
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
