import {
  compact,
  find,
  handle,
  replay,
  setAvatar,
  setGiftPicture,
  sfx,
  createTimerGroup,
  t,
  writeGiftName,
} from '../../kit/kit.ts';

/** How many senders may wait. The oldest are dropped. */
const MAX_WAITING = 4;
/** How long a sender is shown, in ms. */
const HOLD_MS = 2600;
/** How long a sender is shown while others are waiting, in ms. */
const SHORT_HOLD_MS = 1500;
const LEAVE_MS = 320;

type GiftName = string;
type PictureUrl = string;

/** What the banner shows: a large gift and its sender. */
export interface NamePop {
  /** The sender's handle. */
  who: string;
  /** The sender's display name. */
  nick: string;
  /** The sender's profile picture. */
  avatar: PictureUrl;
  gift: GiftName;
  /** The gift's picture. */
  picture: PictureUrl;
  /** The worth of a single gift, in diamonds. */
  coins: number;
}

/** A banner that names the senders of large gifts, one after another. */
export const createSenderBanner = () => {
  const banner = find('.pop');
  const timers = createTimerGroup();
  let waitingGifts: NamePop[] = [];
  let isBusy = false;

  const showGift = ({
    who: username,
    nick: displayName,
    avatar: avatarUrl,
    gift: giftName,
    picture: giftPictureUrl,
    coins,
  }: NamePop): void => {
    setAvatar(find<HTMLImageElement>('.face img'), avatarUrl, username || displayName || '?');
    find('.name').textContent = handle(username, displayName) || t('common.someone');
    setGiftPicture(find('.picture'), giftPictureUrl);
    writeGiftName(find('.gift'), giftName, t('common.gift'));
    find('.worth').textContent = compact(coins);
  };

  const showNext = (): void => {
    const gift = waitingGifts.shift();
    isBusy = gift !== undefined;
    if (!gift) return;
    // Schedule the next sender first. Then it appears even if an error occurs below.
    timers.schedule(waitingGifts.length > 0 ? SHORT_HOLD_MS : HOLD_MS, () => {
      banner.classList.replace('on', 'out');
      timers.schedule(LEAVE_MS, showNext);
    });
    showGift(gift);
    banner.classList.remove('out');
    replay(banner, 'on');
    sfx('alert_pop', { vol: 0.42 });
  };

  return {
    add(gift: NamePop): void {
      waitingGifts = [...waitingGifts, gift].slice(-MAX_WAITING);
      if (!isBusy) showNext();
    },
    /** Shows a gift permanently, for previews on Studio's canvas. */
    showPermanently(gift: NamePop): void {
      showGift(gift);
      banner.classList.add('held');
    },
  };
};
