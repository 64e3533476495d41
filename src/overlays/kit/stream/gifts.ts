import type { GiftEvent } from '../../../shared/records/live.ts';

/** The diamonds that `n` gifts of this event are worth; an event's `coins` is the value of one. */
export const coinsOf = (gift: Pick<GiftEvent, 'coins'> | null | undefined, n = 1): number =>
  Math.max(0, Number(gift?.coins) || 0) * n;

/** As TikTok writes it; "" for a gift that came without one: say `t('common.aGift')` then. */
export const giftName = (gift: Partial<Pick<GiftEvent, 'rawName' | 'name'>> | null | undefined): string =>
  gift?.rawName || gift?.name || '';

/** One gift is sent under several ids: widgets compare gifts only here. */
export const giftIs = (
  gift: Pick<GiftEvent, 'giftId' | 'giftFamily'> | null | undefined,
  id: number | string,
): boolean => {
  const wanted = Number(id);
  if (!gift || !wanted) return false;
  return (
    Number(gift.giftId) === wanted ||
    (Array.isArray(gift.giftFamily) && gift.giftFamily.some((member) => Number(member) === wanted))
  );
};

/**
 * Names the Nth outcome of one gift, alike in every document that received it. The slot tells outcomes of one
 * gift apart: a number or a word such as `combo`.
 */
export const eventKey = (
  gift?: Partial<Pick<GiftEvent, 'msgId' | 'sender' | 'giftId' | 'count'>> | null,
  slot?: number | string | null,
): string => {
  const base = gift ? gift.msgId || `${gift.sender ?? ''}:${gift.giftId || 0}:${gift.count || 1}` : 'local';
  return `${base}#${slot ?? 0}`;
};
