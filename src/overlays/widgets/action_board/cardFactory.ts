import type { actionBoard } from '../../../shared/widgets/actionBoard.ts';
import type { SettingValues } from '../../../shared/widgets/widget.ts';
import { fitText, createElement } from '../../kit/kit.ts';
import type { ActionCard } from './cards.ts';

/** The width of a card with a large picture, in px of the board. The board is then scaled as a whole. */
export const CARD = 200;

const SEPARATORS = { arrow: '→', eq: '=', colon: ':', dash: '–', none: '' } as const;

export interface CardFactoryOptions {
  config: SettingValues<typeof actionBoard.settings>;
  hasBackground: boolean;
  /**
   * Whether the layout is a carousel or a ticker. Then all cards have the same size, whatever the shape of
   * their pictures.
   */
  isScrollingLayout: boolean;
  /** Called when a picture has loaded or failed: the board's size may have changed. */
  onSizeChange: () => void;
}

/**
 * Returns a function that creates the element of a card, in the look that the streamer has chosen. If
 * `isMirrored` is true, the gift is on the right of the text.
 */
export const createActionCardFactory = ({
  config,
  hasBackground,
  isScrollingLayout,
  onSizeChange,
}: CardFactoryOptions) => {
  const { look: cardStyle, giftpos: giftBadgePosition } = config;
  const hasBadges = giftBadgePosition !== 'off';

  const createPicture = (url: string, className: string): HTMLImageElement => {
    const image = new Image();
    image.alt = '';
    image.className = className;
    const createLoadHandler = (hasLoaded: boolean) => (): void => {
      image.hidden = !hasLoaded;
      onSizeChange();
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
    const url = (cardStyle === 'gift' && giftPictureUrl) || stickerUrl;
    if (url) {
      const picture = createPicture(url, 'picture');
      if (!hasBackground && !isScrollingLayout) {
        picture.addEventListener('load', () => {
          const height = Math.round((CARD * picture.naturalHeight) / picture.naturalWidth);
          card.style.height = `${Math.min(300, Math.max(90, height))}px`;
        });
      }
      card.append(picture);
    }
    if (cardStyle === 'sticker' && giftPictureUrl && hasBadges)
      card.append(createPicture(giftPictureUrl, `badge ${giftBadgePosition}`));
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
    const cardElements: HTMLElement[] = [];
    const hasText = config.caption && text !== '';
    if (cardStyle === 'chip') {
      if (giftPictureUrl && hasBadges) cardElements.push(createPicture(giftPictureUrl, 'gift'));
      if (stickerUrl && config.art) cardElements.push(createPicture(stickerUrl, 'sticker'));
    } else if (giftName) {
      const name = createText(giftName, 'gift-name');
      name.lang = 'en';
      cardElements.push(name);
      if (hasText && config.sep !== 'none') cardElements.push(createText(SEPARATORS[config.sep], 'joiner'));
    }
    if (hasText) cardElements.push(createText(text, 'words wk-line'));
    if (config.price && giftCoins > 0)
      cardElements.push(
        createElement('span', 'price', createElement('i', 'wk-coin'), createText(String(giftCoins), '')),
      );
    return createElement('div', 'card line', ...cardElements);
  };

  return (card: ActionCard, isMirrored = false): HTMLElement => {
    const isLineLook = cardStyle === 'chip' || cardStyle === 'text';
    const element = isLineLook ? createLineCard(card) : createPictureCard(card);
    element.classList.toggle('plated', hasBackground);
    // Don't mirror the look `text`: "Rose → TNT" would become "TNT → Rose".
    element.classList.toggle('mirrored', isMirrored && cardStyle === 'chip');
    element.style.setProperty('--team', card.team === 1 ? config.colorB : config.colorA);
    return element;
  };
};
