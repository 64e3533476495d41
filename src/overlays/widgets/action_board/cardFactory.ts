import type { actionBoard } from '../../../shared/widgets/actionBoard.ts';
import type { SettingValues } from '../../../shared/widgets/widget.ts';
import { fitText, createElement } from '../../kit/kit.ts';
import type { ActionCard } from './cards.ts';

/** The width of a card with a large picture, in px of the board. The board is then scaled as a whole. */
export const CARD = 200;

const SEPARATORS = { arrow: '→', eq: '=', colon: ':', dash: '–', none: '' } as const;

export interface CardFactoryOptions {
  config: SettingValues<typeof actionBoard.settings>;
  hasPlate: boolean;
  /**
   * Whether the layout is a carousel or a ticker. Then all cards have the same size, whatever the shape of
   * their pictures.
   */
  isMovingLayout: boolean;
  /** Called when a picture has loaded or failed: the board's size may have changed. */
  refit: () => void;
}

/**
 * Returns a function that creates the element of a card, in the look that the streamer has chosen. If
 * `isMirrored` is true, the gift is on the right of the text.
 */
export const createCardFactory = ({ config, hasPlate, isMovingLayout, refit }: CardFactoryOptions) => {
  const { look } = config;
  const hasBadges = config.giftpos !== 'off';

  const createPicture = (url: string, className: string): HTMLImageElement => {
    const image = new Image();
    image.alt = '';
    image.className = className;
    const createLoadHandler = (hasLoaded: boolean) => (): void => {
      image.hidden = !hasLoaded;
      refit();
    };
    image.onload = createLoadHandler(true);
    image.onerror = createLoadHandler(false);
    image.src = url;
    return image;
  };

  const createText = (text: string, className: string, tagName = 'span'): HTMLElement => {
    const element = createElement(tagName, `${className} ${config.outline > 0 ? 'ink-text' : ''}`, text);
    element.dir = 'auto';
    return element;
  };

  const createPictureCard = ({
    sticker: stickerUrl,
    gift: giftPictureUrl,
    text,
  }: ActionCard): HTMLElement => {
    const card = createElement('div', 'card art');
    const url = (look === 'gift' && giftPictureUrl) || stickerUrl;
    if (url) {
      const picture = createPicture(url, 'picture');
      if (!hasPlate && !isMovingLayout) {
        picture.addEventListener('load', () => {
          const height = Math.round((CARD * picture.naturalHeight) / picture.naturalWidth);
          card.style.height = `${Math.min(300, Math.max(90, height))}px`;
        });
      }
      card.append(picture);
    }
    if (look === 'sticker' && giftPictureUrl && hasBadges)
      card.append(createPicture(giftPictureUrl, `badge ${config.giftpos}`));
    if (config.caption && text) {
      const caption = createText(text, 'words');
      card.append(createElement('div', 'caption', caption));
      // Measure the caption later, when the card is part of the page.
      queueMicrotask(() => fitText(caption, 0.5));
    }
    return card;
  };

  const createLineCard = ({
    sticker: stickerUrl,
    gift: giftPictureUrl,
    text,
    giftName,
    coins: giftCoins,
  }: ActionCard): HTMLElement => {
    const parts: HTMLElement[] = [];
    const hasText = config.caption && text !== '';
    if (look === 'chip') {
      if (giftPictureUrl && hasBadges) parts.push(createPicture(giftPictureUrl, 'gift'));
      if (stickerUrl && config.art) parts.push(createPicture(stickerUrl, 'sticker'));
    } else if (giftName) {
      const name = createText(giftName, 'gift-name');
      name.lang = 'en';
      parts.push(name);
      if (hasText && config.sep !== 'none') parts.push(createText(SEPARATORS[config.sep], 'joiner'));
    }
    if (hasText) parts.push(createText(text, 'words wk-line'));
    if (config.price && giftCoins > 0)
      parts.push(
        createElement('span', 'price', createElement('i', 'wk-coin'), createText(String(giftCoins), '')),
      );
    return createElement('div', 'card line', ...parts);
  };

  return (card: ActionCard, isMirrored = false): HTMLElement => {
    const isLineLook = look === 'chip' || look === 'text';
    const element = isLineLook ? createLineCard(card) : createPictureCard(card);
    element.classList.toggle('plated', hasPlate);
    // Don't mirror the look `text`: "Rose → TNT" would become "TNT → Rose".
    element.classList.toggle('mirrored', isMirrored && look === 'chip');
    element.style.setProperty('--team', card.team === 1 ? config.colorB : config.colorA);
    return element;
  };
};
