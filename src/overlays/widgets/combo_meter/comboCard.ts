import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  compact,
  find,
  fitText,
  giftName,
  handle,
  createViewerNameElement,
  runNowAndOnResize,
  replay,
  setAvatar,
  setGiftPicture,
  shot,
  shrinkToFit,
  t,
  createElement,
  writeGiftName,
} from '../../kit/kit.ts';
import type { Combo } from './comboDetector.ts';
import { heatOf, levelOf, getMeterFillShare } from './tiers.ts';

/** The room for the tier's name, and for the count, in design pixels. */
const MAX_TIER_WIDTH = 150;
const MAX_COUNT_WIDTH = 200;

/** What the card shows of a combo. The example in Studio's preview has nothing else. */
export type ShownCombo = Pick<Combo, 'count' | 'avatar' | 'image'> & {
  first: Pick<Combo['first'], 'sender' | 'nickname' | 'coins' | 'rawName' | 'name'>;
};

export const getViewerName = ({ sender, nickname }: Pick<GiftEvent, 'sender' | 'nickname'>): string =>
  handle(sender, nickname) || t('common.someone');

/** Creates the card that shows a combo: the viewer, the gift, the count, and a meter for the tiers. */
export const createComboCard = (tierThresholds: readonly number[], tierNames: readonly string[]) => {
  const cardElement = find('.show');
  const faceImage = find<HTMLImageElement>('.face img');
  const giftElement = find('.gift');
  const viewerElement = find('.who');
  const countElement = find('.count');
  const tierElement = find('.tier');
  const meterElement = find('.meter');
  const tierNumbers = tierThresholds.map((value, i) => {
    const number = createElement('span', 'ink-text thin', `x${value.toLocaleString()}`);
    if (i < tierThresholds.length - 1) number.style.left = `${((i + 1) / tierThresholds.length) * 100}%`;
    return number;
  });
  find('.tiers').append(...tierNumbers);
  meterElement.append(
    ...tierThresholds.slice(1).map((_, i) => {
      const mark = document.createElement('i');
      mark.style.left = `${((i + 1) / tierThresholds.length) * 100}%`;
      return mark;
    }),
  );

  const isWiderThan = (maxWidth: number) => (element: HTMLElement) => element.offsetWidth > maxWidth;
  const fitCount = () =>
    shrinkToFit(countElement, {
      start: 104,
      floor: 44,
      factor: 0.92,
      steps: 20,
      overflows: isWiderThan(MAX_COUNT_WIDTH),
    });
  const fitTier = () =>
    shrinkToFit(tierElement, {
      start: 24,
      floor: 13,
      factor: 0.92,
      steps: 16,
      overflows: isWiderThan(MAX_TIER_WIDTH),
    });
  runNowAndOnResize(() => {
    fitCount();
    fitTier();
  });

  const showLevel = (level: number): void => {
    cardElement.dataset.heat = String(heatOf(tierThresholds, level));
    find('span', tierElement).textContent = tierNames[level] ?? tierNames.at(-1) ?? '';
    for (const [i, number] of tierNumbers.entries()) number.classList.toggle('lit', i < level);
    fitTier();
  };

  const showCount = ({ count: value, first: firstGift }: ShownCombo): void => {
    const text = value.toLocaleString();
    const number = find('b', countElement);
    const isLonger = number.textContent?.length !== text.length;
    number.textContent = text;
    if (isLonger) fitCount();
    find('.total span').textContent = compact(firstGift.coins * value);
    meterElement.style.setProperty('--at', getMeterFillShare(tierThresholds, value).toFixed(4));
  };

  return {
    fill(combo: ShownCombo): void {
      const { first: firstGift, avatar, image } = combo;
      setAvatar(faceImage, avatar, firstGift.sender || firstGift.nickname);
      setGiftPicture(find('.wk-well', giftElement), image);
      const name = createViewerNameElement(getViewerName(firstGift));
      name.classList.add('ink-text', 'thin');
      viewerElement.replaceChildren(name);
      fitText(name, 0.7);
      writeGiftName(find('.gift-name'), giftName(firstGift), t('common.gift'));
      showLevel(levelOf(tierThresholds, combo.count));
      showCount(combo);
    },
    showCount,
    enter(isFirst: boolean): void {
      cardElement.classList.remove('wk-slam', 'pop');
      replay(cardElement, isFirst ? 'wk-slam' : 'pop');
    },
    bump(): void {
      shot(countElement, 'punch', 220);
      shot(giftElement, 'wk-jelly', 280);
    },
    levelUp(level: number): void {
      showLevel(level);
      shot(countElement, 'big', 600);
      shot(tierElement, 'up', 500);
      shot(meterElement, 'flash', 500);
    },
  };
};
