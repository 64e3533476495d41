import { find, fitText, replay, setAvatar, setGiftPicture, t, tInto } from '../../kit/kit.ts';
import type { Alert } from './alerts.ts';
import { countChip } from './countChip.ts';

/** A point of the window, and how large the thing is that sits there */
export interface Spot {
  x: number;
  y: number;
  size: number;
}

/** Its moves are classes: `in`, `held`, `out`, and `lit` for the rays. */
export const alertCard = (avatars: boolean) => {
  const card = find('.card');
  const face = find('.face');
  const picture = find<HTMLImageElement>('.face img');
  const gift = find('.gift');
  const who = find('.who');
  const sent = find('.sent');
  const name = document.createElement('bdi');
  name.className = 'wk-line';
  const chip = countChip(find('.count'), find('.count span'));

  const fill = (alert: Alert): void => {
    card.hidden = false;
    card.classList.remove('in', 'held', 'out', 'lit', 'sample');
    card.classList.toggle('gold', alert.gold);
    card.dataset.level = String(alert.level);
    setAvatar(picture, alert.avatar, alert.sender);
    setGiftPicture(gift, alert.img);

    who.textContent = `@${alert.sender}`;
    name.textContent = alert.gift || t('common.aGift');
    sent.replaceChildren();
    tInto(sent, 'gift_alert.sent', { gift: name });
    chip.prepare(alert.count);
    fitText(who, 0.72);
    fitText(name, 0.8);
  };

  if (!avatars) {
    face.hidden = true;
    card.classList.add('faceless');
  }

  return {
    /** Fills the card and brings it in, whatever it was doing */
    enter(alert: Alert): void {
      fill(alert);
      replay(card, 'in');
    },
    /** Puts an alert there as it looks when it has landed */
    present(alert: Alert): void {
      fill(alert);
      chip.write(alert.count);
      replay(card, 'sample');
    },
    countUp: chip.countUp,
    light: (): void => card.classList.add('lit'),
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

    /** Where the gift lands. Ask at that moment: the card is still moving */
    spot(): Spot {
      const box = (gift.hidden ? (avatars ? face : card) : gift).getBoundingClientRect();
      return {
        x: box.left + box.width / 2,
        y: box.top + box.height / 2,
        size: Math.max(box.width, box.height),
      };
    },
  };
};
