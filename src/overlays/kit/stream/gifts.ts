import type { GiftEvent } from '../../../shared/records/live.ts';

/**
 * Returns the value of `giftCount` gifts like this one, in diamonds. The event's `coins` is the value of a
 * single gift.
 */
export const coinsOf = (gift: Pick<GiftEvent, 'coins'> | null | undefined, giftCount = 1): number =>
  Math.max(0, Number(gift?.coins) || 0) * giftCount;

/**
 * Returns the gift's name as TikTok writes it. If TikTok sent none, returns "": show `t('common.aGift')`
 * instead.
 */
export const giftName = (gift: Partial<Pick<GiftEvent, 'rawName' | 'name'>> | null | undefined): string =>
  gift?.rawName || gift?.name || '';

/**
 * Returns whether the event is for the gift with this id. Don't compare ids yourself: TikTok sends the same
 * gift under several ids, and `giftFamily` lists them.
 */
export const giftIs = (
  gift: Pick<GiftEvent, 'giftId' | 'giftFamily'> | null | undefined,
  id: number | string,
): boolean => {
  const wantedId = Number(id);
  if (!gift || !wantedId) return false;
  return (
    Number(gift.giftId) === wantedId ||
    (Array.isArray(gift.giftFamily) && gift.giftFamily.some((member) => Number(member) === wantedId))
  );
};

/**
 * Returns the key for an action that follows from a gift, such as the action of a prize. All copies of a
 * widget get the same key, so the launcher can run the action only once. If one gift leads to several
 * actions, give each its own `actionName`, a number or a word. Example: "7301#0" is action 0 of the gift with
 * the message id 7301.
 */
export const eventKey = (
  gift?: Partial<Pick<GiftEvent, 'msgId' | 'sender' | 'giftId' | 'count'>> | null,
  actionName?: number | string | null,
): string => {
  const giftKey = gift
    ? gift.msgId || `${gift.sender ?? ''}:${gift.giftId || 0}:${gift.count || 1}`
    : 'local';
  return `${giftKey}#${actionName ?? 0}`;
};
