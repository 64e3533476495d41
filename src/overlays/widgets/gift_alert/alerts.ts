import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftName } from '../../kit/kit.ts';

/**
 * The more a combo is worth, the higher is its alert's level. At 0 the card slides in, at 1 it slams in, and
 * at 2 and 3 there are also rays and confetti.
 */
export type AlertLevel = 0 | 1 | 2 | 3;

/** Alerts are passed to the page that replaces this one, so never rename their fields. */
export interface Alert {
  /** The viewer's handle. */
  sender: string;
  /** The gift's name as TikTok shows it; "" if there is none. */
  gift: string;
  /** How many gifts the whole combo has. */
  count: number;
  level: AlertLevel;
  gold: boolean;
  /** The URLs of the viewer's and the gift's picture, or "". */
  avatar: string;
  img: string;
}

/**
 * In diamonds: the lowest value for an alert, and the lowest values for the levels 1, 2 and 3. 0 switches a
 * level off.
 */
export interface AlertThresholds {
  min: number;
  mid: number;
  big: number;
  huge: number;
}

/** Checks the highest level first, because the streamer may have typed the values in a wrong order. */
const getLevel = (
  coins: number,
  { mid: level1Coins, big: level2Coins, huge: level3Coins }: AlertThresholds,
): AlertLevel => {
  const isReached = (threshold: number) => threshold > 0 && coins >= threshold;
  if (isReached(level3Coins)) return 3;
  if (isReached(level2Coins)) return 2;
  return isReached(level1Coins) ? 1 : 0;
};

/** Creates the alert for a finished combo. Returns undefined if the combo is worth too little. */
export const createAlert = (
  gift: GiftEvent,
  count: number,
  coins: number,
  thresholds: AlertThresholds,
  defaultPicture = '',
): Alert | undefined => {
  if (coins < thresholds.min) return undefined;
  const level = getLevel(coins, thresholds);
  return {
    sender: gift.sender,
    gift: giftName(gift),
    count,
    level,
    gold: thresholds.big > 0 && level >= 2,
    avatar: gift.profilePicture,
    img: gift.image || defaultPicture,
  };
};

/** How many alerts may wait. With more, some would be shown long after their gifts. */
const QUEUE_CAP = 6;

/**
 * Adds an alert. If too many wait, removes the oldest one of the lowest level. So small gifts never replace a
 * large one.
 */
export const enqueue = (waiting: readonly Alert[], alert: Alert): readonly Alert[] => {
  const alerts = [...waiting, alert];
  while (alerts.length > QUEUE_CAP) {
    const lowestLevel = Math.min(...alerts.map(({ level }) => level));
    alerts.splice(
      alerts.findIndex(({ level }) => level === lowestLevel),
      1,
    );
  }
  return alerts;
};
