import { handle, replay, createElement } from '../../kit/kit.ts';

export interface Tile {
  gift: number;
  caption: string;
  /** Addresses, or "" */
  picture: string;
  sticker: string;
  action: string;
}

export interface Slot {
  element: HTMLElement;
  /** Shows another tile, its front up */
  show(tile: Tile): void;
  /** Over to its back, which thanks whoever claimed it */
  turn(who: string): void;
  turnBack(): void;
  /** It has been turned long ago */
  lie(who: string): void;
}

const picture = (cls: string): HTMLImageElement => {
  const image = new Image();
  image.className = cls;
  image.alt = '';
  // It keeps its place: a tile whose picture has died still lines up with the others.
  image.onerror = () => image.classList.add('missing');
  return image;
};

const setSource = (image: HTMLImageElement, address: string): void => {
  image.classList.remove('missing');
  image.hidden = !address;
  if (address) image.src = address;
  else image.removeAttribute('src');
};

/** A place on the board: the gift it waits for in front, what it brings behind. */
export const slot = (): Slot => {
  const gift = picture('gift');
  const caption = createElement('span', 'caption');
  caption.dir = 'auto';
  const sticker = picture('sticker');
  const who = createElement('bdi', 'who');
  const front = createElement('div', 'side front', gift, caption);
  const back = createElement('div', 'side back', sticker, createElement('i', 'tick'), who, createElement('i', 'wk-flash'));
  const card = createElement('div', 'card', front, back);

  return {
    element: createElement('div', 'tile', card),
    show(tile) {
      setSource(gift, tile.picture);
      setSource(sticker, tile.sticker);
      caption.textContent = tile.caption;
      who.textContent = '';
    },
    turn(name) {
      who.textContent = handle(name);
      card.classList.add('turned');
      replay(card, 'hit');
      replay(back.querySelector('.wk-flash'), 'go');
    },
    turnBack() {
      card.classList.remove('turned', 'hit');
    },
    lie(name) {
      who.textContent = handle(name);
      card.style.transition = 'none';
      card.classList.add('turned');
      // Measured, so that the style counts before it is gone again.
      card.getBoundingClientRect();
      card.style.transition = '';
    },
  };
};
