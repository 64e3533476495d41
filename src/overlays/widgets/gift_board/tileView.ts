import { handle, replay, createElement } from '../../kit/kit.ts';

export interface Tile {
  /** The id of the gift that claims the tile. */
  giftId: number;
  caption: string;
  /** URLs, or "". */
  pictureUrl: string;
  stickerUrl: string;
  /** The id of the action that is fired when a viewer claims the tile. */
  actionId: string;
}

export interface TileView {
  element: HTMLElement;
  /** Shows another tile. */
  showTile(tile: Tile): void;
  /** Turns the tile over to its back, which names the viewer who has claimed it. */
  flipToViewer(viewerName: string): void;
  /** The same without an animation. */
  showViewerAtOnce(viewerName: string): void;
  /** Turns the tile over to its front. */
  flipToGift(): void;
}

const createPicture = (className: string): HTMLImageElement => {
  const image = new Image();
  image.className = className;
  image.alt = '';
  // If the picture can't be loaded, it still takes its room. So this tile looks like the others.
  image.onerror = () => image.classList.add('missing');
  return image;
};

const setSource = (image: HTMLImageElement, url: string): void => {
  image.classList.remove('missing');
  image.hidden = !url;
  if (url) image.src = url;
  else image.removeAttribute('src');
};

/**
 * Creates the element for a tile. Its front shows the gift that claims the tile. Its back shows the action's
 * sticker, and the viewer who has claimed the tile.
 */
export const createTileView = (): TileView => {
  const giftImage = createPicture('gift');
  const captionElement = createElement('span', 'caption');
  captionElement.dir = 'auto';
  const stickerImage = createPicture('sticker');
  const viewerElement = createElement('bdi', 'who');
  const front = createElement('div', 'side front', giftImage, captionElement);
  const back = createElement(
    'div',
    'side back',
    stickerImage,
    createElement('i', 'tick'),
    viewerElement,
    createElement('i', 'wk-flash'),
  );
  const card = createElement('div', 'card', front, back);

  return {
    element: createElement('div', 'tile', card),
    showTile(tile) {
      setSource(giftImage, tile.pictureUrl);
      setSource(stickerImage, tile.stickerUrl);
      captionElement.textContent = tile.caption;
      viewerElement.textContent = '';
    },
    flipToViewer(viewerName) {
      viewerElement.textContent = handle(viewerName);
      card.classList.add('turned');
      replay(card, 'hit');
      replay(back.querySelector('.wk-flash'), 'go');
    },
    flipToGift() {
      card.classList.remove('turned', 'hit');
    },
    showViewerAtOnce(viewerName) {
      viewerElement.textContent = handle(viewerName);
      card.style.transition = 'none';
      card.classList.add('turned');
      // Force a reflow. Otherwise the browser would apply both changes of `transition` at once, and animate
      // the turn.
      card.getBoundingClientRect();
      card.style.transition = '';
    },
  };
};
