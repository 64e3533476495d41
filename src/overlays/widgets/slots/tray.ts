import {
  type GiftTriggerHit,
  type ActionStatusDisplay,
  find,
  isDark,
  runNowAndOnResize,
  replay,
  setAvatar,
  shrinkToFit,
  t,
  createElement,
} from '../../kit/kit.ts';
import { type SlotPrizeTable, type SlotPrize, getSymbolUrl } from './prizeTable.ts';

/** The color of the plate if the prize has none: gold for the jackpot, cream for all others. */
const GOLD = '#ffcb3c';
const CREAM = '#fff0c6';

/** Shows the prize's own picture. If it has none, or if the picture can't be loaded, shows its symbol. */
export const showPrizePicture = (image: HTMLImageElement, { img, symbol }: SlotPrize): HTMLImageElement => {
  image.alt = '';
  image.onerror = () => {
    image.onerror = null;
    image.src = getSymbolUrl(symbol);
  };
  image.src = img || getSymbolUrl(symbol);
  return image;
};

export interface PrizeTray {
  /** Names the viewer for whom the reels turn. */
  showViewer(hit: GiftTriggerHit): void;
  showPrize(prize: SlotPrize, isJackpot: boolean, statusDisplay: ActionStatusDisplay): void;
  /** Removes the prize. With `isAnimated`, it sinks into the machine. */
  clearPrize(isAnimated: boolean): void;
  /** Shows or hides the prizes that can be won. They are visible while nobody plays. */
  showPrizeList(isShown: boolean): void;
}

export const createPrizeTray = (prizeTable: SlotPrizeTable, showsViewer: boolean): PrizeTray => {
  const element = find('.tray');
  const viewerElement = find('.who', element);
  const prizeElement = find('.payout', element);
  const plate = find('.prize', element);
  const text = find('.prize > span', element);
  const chip = find('.wk-ingame', element);
  const prizeList = find('.idle', element);

  const fitPrizeText = (): void => {
    if (text.textContent) shrinkToFit(text, { start: 40, floor: 22, steps: 20 });
  };

  const createPrizePictures = (): Node[] => {
    const jackpot = prizeTable.prizes[prizeTable.jackpotIndex];
    const count = prizeTable.winnablePrizes.length;
    const pictureSize = jackpot ? 62 : Math.min(56, Math.floor((392 - 8 * (count - 1)) / count));
    const pictures = (jackpot ? [jackpot] : prizeTable.winnablePrizes).map((prize) => {
      const picture = showPrizePicture(new Image(), prize);
      picture.width = picture.height = pictureSize;
      return picture;
    });
    if (!jackpot) return pictures;
    const name = createElement('div', 'wk-line', jackpot.text);
    return [
      ...pictures,
      createElement('div', 'jackpot', createElement('div', 'wk-fun', t('slots.jackpot')), name),
    ];
  };

  viewerElement.hidden = !showsViewer;
  prizeList.append(...createPrizePictures());
  runNowAndOnResize(fitPrizeText);

  return {
    showViewer(hit) {
      viewerElement.classList.remove('on');
      if (!showsViewer || !hit.who) return;
      setAvatar(find<HTMLImageElement>('img', viewerElement), hit.avatar, hit.nick);
      find('bdi', viewerElement).textContent = `@${hit.who}`;
      viewerElement.classList.add('on');
    },
    showPrize(prize, isJackpot, statusDisplay) {
      const color = prize.color || (isJackpot ? GOLD : CREAM);
      plate.style.setProperty('--c', color);
      plate.classList.toggle('dark', isDark(color));
      text.textContent = prize.text;
      showPrizePicture(find<HTMLImageElement>('.icon', prizeElement), prize);
      fitPrizeText();
      statusDisplay.attachStatusChip(chip);
      element.classList.add('paid');
      prizeElement.classList.remove('down');
      replay(prizeElement, 'up');
    },
    clearPrize(isAnimated) {
      const isUp = prizeElement.classList.contains('up');
      prizeElement.classList.remove('up', 'down');
      if (isAnimated && isUp) prizeElement.classList.add('down');
      element.classList.remove('paid');
    },
    showPrizeList(isShown) {
      if (isShown) viewerElement.classList.remove('on');
      prizeList.classList.toggle('on', isShown);
    },
  };
};
