import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftName } from '../../kit/kit.ts';

/** What a combo is worth decides how hard its card lands: 0 slides in, 1 slams, 2 and 3 make a show of it. */
export type Level = 0 | 1 | 2 | 3;

export interface Alert {
  /** The viewer's handle */
  sender: string;
  /** The gift's name as TikTok LIVE writes it; "" when it has none */
  gift: string;
  /** The whole combo's */
  count: number;
  level: Level;
  gold: boolean;
  avatar: string;
  img: string;
}

/** Diamonds; 0 switches a step off */
export interface Steps {
  min: number;
  mid: number;
  big: number;
  huge: number;
}

/** From the top down, so that steps out of order still give the highest one met. */
const levelOf = (worth: number, { mid, big, huge }: Steps): Level => {
  const reaches = (step: number) => step > 0 && worth >= step;
  if (reaches(huge)) return 3;
  if (reaches(big)) return 2;
  return reaches(mid) ? 1 : 0;
};

/** The alert of a settled combo, or none when it is worth too little. */
export const alertOf = (
  gift: GiftEvent,
  count: number,
  worth: number,
  steps: Steps,
  img = '',
): Alert | undefined => {
  if (worth < steps.min) return undefined;
  const level = levelOf(worth, steps);
  return {
    sender: gift.sender,
    gift: giftName(gift),
    count,
    level,
    gold: steps.big > 0 && level >= 2,
    avatar: gift.profilePicture,
    img: gift.image || img,
  };
};

/** A longer queue would still show alerts when the rush is long over. */
const QUEUE_CAP = 6;

/** Adds an alert. Past the cap the oldest of the smallest goes, so that small gifts never push out a large one. */
export const enqueue = (waiting: readonly Alert[], alert: Alert): readonly Alert[] => {
  const all = [...waiting, alert];
  while (all.length > QUEUE_CAP) {
    const smallest = Math.min(...all.map(({ level }) => level));
    all.splice(
      all.findIndex(({ level }) => level === smallest),
      1,
    );
  }
  return all;
};
