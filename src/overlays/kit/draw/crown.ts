import { animate } from './animate.ts';
import { loadImage } from './loadImage.ts';

/** How long the crown falls until it touches the leader, in ms. */
const FALL_MS = 300;

export interface CrownOptions {
  /** How long to wait before the crown falls, in ms, for instance until a card has been flipped. */
  delay?: number;
  /** Shows the crown without letting it fall, for instance in a preview. */
  skipsFall?: boolean;
  /** Called when the crown touches the leader. Never called with `skipsFall`. */
  onLanded?: () => void;
}

export interface Crown {
  element: HTMLElement;
  /**
   * Moves the crown into this element and lets it fall. The page's CSS rule for `.wk-crown` sets its position
   * there.
   */
  placeOn(leader: HTMLElement, options?: CrownOptions): void;
  hide(): void;
}

/** Creates a crown that moves from leader to leader. It stays invisible if its picture can't be loaded. */
export const createCrown = (picture = 'art/slots/crown.png'): Crown => {
  const element = document.createElement('div');
  element.className = 'wk-crown';
  element.hidden = true;
  const floating = document.createElement('div');
  floating.hidden = true;
  const image = new Image();
  image.alt = '';
  const glint = document.createElement('i');
  floating.append(image, glint);
  element.append(floating);
  void loadImage(picture).then((loaded) => {
    if (!loaded) return;
    image.src = picture;
    floating.hidden = false;
    // The picture is also the mask of a light that crosses the crown. Otherwise the light would be a
    // rectangle.
    const mask = `url("${picture}") center / contain no-repeat`;
    glint.style.cssText = `-webkit-mask: ${mask}; mask: ${mask}`;
  });

  return {
    element,
    placeOn(leader, { delay: delayMs = 0, skipsFall = false, onLanded } = {}) {
      leader.append(element);
      element.hidden = false;
      if (skipsFall) return;
      if (onLanded) setTimeout(onLanded, delayMs + FALL_MS);
      animate(
        element,
        [
          { opacity: 0, transform: 'translateY(-130%) rotate(-40deg) scale(.4)' },
          { opacity: 1, transform: 'translateY(8%) rotate(8deg) scale(1.15)', offset: 0.6 },
          { opacity: 1, transform: 'none' },
        ],
        { duration: 610, delay: delayMs, easing: 'cubic-bezier(.3, 1.2, .5, 1)', fill: 'backwards' },
      );
    },
    hide() {
      element.hidden = true;
    },
  };
};
