import { find, fitText, replay, setAvatar, setGiftPicture, t, tInto } from '../../kit/kit.ts';
import type { Alert } from './alerts.ts';
import { createCountChip } from './countChip.ts';

/** A point of the page, and the size of the picture at this point, in px. */
export interface GiftPicturePosition {
  x: number;
  y: number;
  size: number;
}

/**
 * Creates the card that shows an alert. Its animations are CSS classes: `in`, `held` and `out` for the card,
 * and `lit` for the rays.
 */
export const createAlertCard = (showsAvatars: boolean) => {
  const card = find('.card');
  const avatarElement = find('.face');
  const avatarImage = find<HTMLImageElement>('.face img');
  const giftElement = find('.gift');
  const senderElement = find('.who');
  const sentElement = find('.sent');
  const giftNameElement = document.createElement('bdi');
  giftNameElement.className = 'wk-line';
  const countChip = createCountChip(find('.count'), find('.count span'));

  const fillCard = (alert: Alert): void => {
    card.hidden = false;
    card.classList.remove('in', 'held', 'out', 'lit', 'sample');
    card.classList.toggle('gold', alert.gold);
    card.dataset.level = String(alert.level);
    setAvatar(avatarImage, alert.avatar, alert.sender);
    setGiftPicture(giftElement, alert.img);

    senderElement.textContent = `@${alert.sender}`;
    giftNameElement.textContent = alert.gift || t('common.aGift');
    sentElement.replaceChildren();
    tInto(sentElement, 'gift_alert.sent', { gift: giftNameElement });
    countChip.prepare(alert.count);
    fitText(senderElement, 0.72);
    fitText(giftNameElement, 0.8);
  };

  if (!showsAvatars) {
    avatarElement.hidden = true;
    card.classList.add('faceless');
  }

  return {
    /** Fills the card, and plays its entrance animation from the start. */
    enter(alert: Alert): void {
      fillCard(alert);
      replay(card, 'in');
    },
    /** Shows an alert without its entrance animation. */
    showWithoutEntrance(alert: Alert): void {
      fillCard(alert);
      countChip.write(alert.count);
      replay(card, 'sample');
    },
    countUp: countChip.countUp,
    startRays: (): void => card.classList.add('lit'),
    shine: (): void => replay(find('.wk-flash'), 'go'),
    hold(): void {
      card.classList.replace('in', 'held');
    },
    leave(): void {
      card.classList.remove('in', 'held', 'lit');
      card.classList.add('out');
    },
    hide(): void {
      card.hidden = true;
    },

    /**
     * Returns where the gift's picture is at the moment. The card moves, so call this right before it is
     * needed.
     */
    getGiftPicturePosition(): GiftPicturePosition {
      const box = (
        giftElement.hidden ? (showsAvatars ? avatarElement : card) : giftElement
      ).getBoundingClientRect();
      return {
        x: box.left + box.width / 2,
        y: box.top + box.height / 2,
        size: Math.max(box.width, box.height),
      };
    },
  };
};
