import {
  compact,
  find,
  fitText,
  giftName,
  handle,
  createNameElement,
  onLayout,
  replay,
  setAvatar,
  setGiftPicture,
  shot,
  shrinkToFit,
  t,
  createElement,
  writeGiftName,
} from '../../kit/kit.ts';
import type { Combo } from './comboTally.ts';
import { heatOf, levelOf, meterAt } from './heat.ts';

/** The room beside a giver's name, and beside the count, design px */
const TIER_WIDTH = 150;
const COUNT_WIDTH = 200;

/** What the card needs of a combo: its demo has no events behind it. */
export type Shown = Pick<Combo, 'count' | 'avatar' | 'image'> & {
  first: Pick<Combo['first'], 'sender' | 'nickname' | 'coins' | 'rawName' | 'name'>;
};

export const nameOf = ({ sender, nickname }: Shown['first']): string =>
  handle(sender, nickname) || t('common.someone');

/** Draws one combo: who, what, how many, and how hot. */
export const comboCard = (tiers: readonly number[], labels: readonly string[]) => {
  const show = find('.show');
  const face = find<HTMLImageElement>('.face img');
  const gift = find('.gift');
  const who = find('.who');
  const count = find('.count');
  const tier = find('.tier');
  const meter = find('.meter');
  const numbers = tiers.map((value, i) => {
    const number = createElement('span', 'ink-text thin', `x${value.toLocaleString()}`);
    if (i < tiers.length - 1) number.style.left = `${((i + 1) / tiers.length) * 100}%`;
    return number;
  });
  find('.tiers').append(...numbers);
  meter.append(
    ...tiers.slice(1).map((_, i) => {
      const mark = document.createElement('i');
      mark.style.left = `${((i + 1) / tiers.length) * 100}%`;
      return mark;
    }),
  );

  const widthOver = (most: number) => (element: HTMLElement) => element.offsetWidth > most;
  const fitCount = () =>
    shrinkToFit(count, { start: 104, floor: 44, factor: 0.92, steps: 20, overflows: widthOver(COUNT_WIDTH) });
  const fitTier = () =>
    shrinkToFit(tier, { start: 24, floor: 13, factor: 0.92, steps: 16, overflows: widthOver(TIER_WIDTH) });
  onLayout(() => {
    fitCount();
    fitTier();
  });

  const heat = (level: number): void => {
    show.dataset.heat = String(heatOf(tiers, level));
    find('span', tier).textContent = labels[level] ?? labels.at(-1) ?? '';
    for (const [i, number] of numbers.entries()) number.classList.toggle('lit', i < level);
    fitTier();
  };

  const write = ({ count: value, first }: Shown): void => {
    const words = value.toLocaleString();
    const number = find('b', count);
    const isLonger = number.textContent?.length !== words.length;
    number.textContent = words;
    if (isLonger) fitCount();
    find('.total span').textContent = compact(first.coins * value);
    meter.style.setProperty('--at', meterAt(tiers, value).toFixed(4));
  };

  return {
    fill(combo: Shown): void {
      const { first, avatar, image } = combo;
      setAvatar(face, avatar, first.sender || first.nickname);
      setGiftPicture(find('.wk-well', gift), image);
      const name = createNameElement(nameOf(first));
      name.classList.add('ink-text', 'thin');
      who.replaceChildren(name);
      fitText(name, 0.7);
      writeGiftName(find('.gift-name'), giftName(first), t('common.gift'));
      heat(levelOf(tiers, combo.count));
      write(combo);
    },
    write,
    enter(isFresh: boolean): void {
      show.classList.remove('wk-slam', 'pop');
      replay(show, isFresh ? 'wk-slam' : 'pop');
    },
    punch(): void {
      shot(count, 'punch', 220);
      shot(gift, 'wk-jelly', 280);
    },
    levelUp(level: number): void {
      heat(level);
      shot(count, 'big', 600);
      shot(tier, 'up', 500);
      shot(meter, 'flash', 500);
    },
  };
};
