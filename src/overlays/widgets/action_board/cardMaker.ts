/*
 * Builds the elements of the board's cards. The chosen look picks one of two builders: `chip` and
 * `text` give a line of parts, the other looks a picture with an optional badge and caption. The
 * returned function then adds what both share: the plate, the mirroring and the team's colour.
 * Pictures load later, and each one calls `refit` when it has loaded or failed.
 */
import type { actionBoard } from '../../../shared/widgets/actionBoard.ts';
import type { SettingValues } from '../../../shared/widgets/widget.ts';
import { fitText, createElement } from '../../kit/kit.ts';
import type { ActionCard } from './cards.ts';

/** px of the board, which is scaled as a whole */
export const CARD = 200;

/**
 * The empty entry only completes the lookup, since `line` adds no joiner for `none`.
 */
const JOINERS = { arrow: '→', eq: '=', colon: ':', dash: '–', none: '' } as const;

export interface CardOptions {
  config: SettingValues<typeof actionBoard.settings>;
  isPlated: boolean;
  /** Every card fills an equal cell, and none takes its picture's shape */
  isMoving: boolean;
  /** A picture has come, or never will */
  refit: () => void;
}

/** One card in the look that the streamer chose. Mirrored, its gift stands on the right. */
export const cardMaker = ({ config, isPlated, isMoving, refit }: CardOptions) => {
  const { look } = config;
  const hasBadges = config.giftpos !== 'off';

  // A picture that fails is hidden, so no broken image shows. The handlers are set before `src`,
  // so that they are in place when loading starts.
  const picture = (address: string, cls: string): HTMLImageElement => {
    const image = new Image();
    image.alt = '';
    image.className = cls;
    const show = (isThere: boolean) => (): void => {
      image.hidden = !isThere;
      refit();
    };
    image.onload = show(true);
    image.onerror = show(false);
    image.src = address;
    return image;
  };

  const words = (text: string, cls: string, name = 'span'): HTMLElement => {
    const element = createElement(name, `${cls} ${config.outline > 0 ? 'ink-text' : ''}`, text);
    // Captions and gift names may be in any script, so the browser picks the direction from the
    // text itself.
    element.dir = 'auto';
    return element;
  };

  const artCard = ({ sticker, gift, text }: ActionCard): HTMLElement => {
    const card = createElement('div', 'card art');
    // The look `gift` falls back to the sticker if the card has no gift picture. With neither, the
    // card has no picture at all.
    const address = (look === 'gift' && gift) || sticker;
    if (address) {
      const art = picture(address, 'picture');
      // Only here does a card take its picture's shape. At a width of 200, a picture of 400 by 300
      // gives a height of 150, one of 100 by 400 is held at 300, and one of 1000 by 200 is raised
      // to 90.
      if (!isPlated && !isMoving) {
        art.addEventListener('load', () => {
          const height = Math.round((CARD * art.naturalHeight) / art.naturalWidth);
          card.style.height = `${Math.min(300, Math.max(90, height))}px`;
        });
      }
      card.append(art);
    }
    // Only the look `sticker` has a badge, as in the look `gift` the gift is already the main
    // picture.
    if (look === 'sticker' && gift && hasBadges) card.append(picture(gift, `badge ${config.giftpos}`));
    if (config.caption && text) {
      const caption = words(text, 'words');
      card.append(createElement('div', 'caption', caption));
      // Once it lies in the board.
      queueMicrotask(() => fitText(caption, 0.5));
    }
    return card;
  };

  const line = ({ sticker, gift, text, giftName, coins }: ActionCard): HTMLElement => {
    const parts: HTMLElement[] = [];
    const hasText = config.caption && text !== '';
    if (look === 'chip') {
      if (gift && hasBadges) parts.push(picture(gift, 'gift'));
      if (sticker && config.art) parts.push(picture(sticker, 'sticker'));
    } else if (giftName) {
      const name = words(giftName, 'gift-name');
      // Marks the name as English, whatever the language of the caption beside it.
      name.lang = 'en';
      parts.push(name);
      // The joiner stands between two texts, so it is left out if the caption is missing or
      // switched off.
      if (hasText && config.sep !== 'none') parts.push(words(JOINERS[config.sep], 'joiner'));
    }
    if (hasText) parts.push(words(text, 'words wk-line'));
    // A price of 0 means that none is known, so no coin is drawn.
    if (config.price && coins > 0)
      parts.push(createElement('span', 'price', createElement('i', 'wk-coin'), words(String(coins), '')));
    return createElement('div', 'card line', ...parts);
  };

  return (card: ActionCard, isMirrored = false): HTMLElement => {
    const isLine = look === 'chip' || look === 'text';
    const element = isLine ? line(card) : artCard(card);
    element.classList.toggle('plated', isPlated);
    // Words alone would read backwards.
    element.classList.toggle('mirrored', isMirrored && look === 'chip');
    // Set on the element itself, so cards of both teams can share one stylesheet. Any team but 1
    // gets the first colour.
    element.style.setProperty('--team', card.team === 1 ? config.colorB : config.colorA);
    return element;
  };
};
