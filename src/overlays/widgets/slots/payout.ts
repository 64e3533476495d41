import {
  type GiftTriggerHit,
  type Outcome,
  find,
  isDark,
  onLayout,
  replay,
  setAvatar,
  shrinkToFit,
  t,
  createElement,
} from '../../kit/kit.ts';
import { type Board, type SlotPrize, symbolArt } from './board.ts';

/** The plate of a prize without a color of its own */
const GOLD = '#ffcb3c';
const CREAM = '#fff0c6';

/** A prize's picture; its symbol when that can't be had. */
export const showArt = (image: HTMLImageElement, { img, symbol }: SlotPrize): HTMLImageElement => {
  image.alt = '';
  image.onerror = () => {
    image.onerror = null;
    image.src = symbolArt(symbol);
  };
  image.src = img || symbolArt(symbol);
  return image;
};

export interface Tray {
  /** Who plays, while the reels turn */
  credit(hit: GiftTriggerHit): void;
  pay(prize: SlotPrize, isJackpot: boolean, outcome: Outcome): void;
  /** Takes the prize back: it sinks, or is gone at once */
  clear(sinks: boolean): void;
  /** What can be won, or nothing */
  advertise(isOn: boolean): void;
}

export const tray = (board: Board, hasViewer: boolean): Tray => {
  const element = find('.tray');
  const who = find('.who', element);
  const payout = find('.payout', element);
  const plate = find('.prize', element);
  const text = find('.prize > span', element);
  const chip = find('.wk-ingame', element);
  const idle = find('.idle', element);

  const fit = (): void => {
    if (text.textContent) shrinkToFit(text, { start: 40, floor: 22, steps: 20 });
  };

  const advertised = (): Node[] => {
    const jackpot = board.prizes[board.jackpot];
    const count = board.winnable.length;
    const side = jackpot ? 62 : Math.min(56, Math.floor((392 - 8 * (count - 1)) / count));
    const pictures = (jackpot ? [jackpot] : board.winnable).map((prize) => {
      const picture = showArt(new Image(), prize);
      picture.width = picture.height = side;
      return picture;
    });
    if (!jackpot) return pictures;
    const name = createElement('div', 'wk-line', jackpot.text);
    return [...pictures, createElement('div', 'jackpot', createElement('div', 'wk-fun', t('slots.jackpot')), name)];
  };

  who.hidden = !hasViewer;
  idle.append(...advertised());
  onLayout(fit);

  return {
    credit(hit) {
      who.classList.remove('on');
      if (!hasViewer || !hit.who) return;
      setAvatar(find<HTMLImageElement>('img', who), hit.avatar, hit.nick);
      find('bdi', who).textContent = `@${hit.who}`;
      who.classList.add('on');
    },
    pay(prize, isJackpot, outcome) {
      const color = prize.color || (isJackpot ? GOLD : CREAM);
      plate.style.setProperty('--c', color);
      plate.classList.toggle('dark', isDark(color));
      text.textContent = prize.text;
      showArt(find<HTMLImageElement>('.icon', payout), prize);
      fit();
      outcome.attachChip(chip);
      element.classList.add('paid');
      payout.classList.remove('down');
      replay(payout, 'up');
    },
    clear(sinks) {
      const isUp = payout.classList.contains('up');
      payout.classList.remove('up', 'down');
      if (sinks && isUp) payout.classList.add('down');
      element.classList.remove('paid');
    },
    advertise(isOn) {
      if (isOn) who.classList.remove('on');
      idle.classList.toggle('on', isOn);
    },
  };
};
