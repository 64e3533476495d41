import { animate } from './animate.ts';
import { loadImage } from './loadImage.ts';

/** Into its fall it touches the head, ms */
const LANDS_MS = 300;

export interface CrownOptions {
  /** It waits so long above its new place, ms: the face below may still be turning */
  delay?: number;
  /** Is there at once, as on a sample */
  isStill?: boolean;
  /** It has dropped onto the head */
  onLanded?: () => void;
}

export interface Crown {
  element: HTMLElement;
  /** Puts it on a leader, inside this element, which a `wk-crown` in the stylesheet places. It drops onto each new one */
  crown(head: HTMLElement, options?: CrownOptions): void;
  hide(): void;
}

/** The one crown of a page. Without its picture nobody wears any. */
export const crownOf = (picture = 'art/slots/crown.png'): Crown => {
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
    // The light crosses the crown, not the box around it.
    const mask = `url("${picture}") center / contain no-repeat`;
    glint.style.cssText = `-webkit-mask: ${mask}; mask: ${mask}`;
  });

  return {
    element,
    crown(head, { delay = 0, isStill = false, onLanded } = {}) {
      head.append(element);
      element.hidden = false;
      if (isStill) return;
      if (onLanded) setTimeout(onLanded, delay + LANDS_MS);
      animate(
        element,
        [
          { opacity: 0, transform: 'translateY(-130%) rotate(-40deg) scale(.4)' },
          { opacity: 1, transform: 'translateY(8%) rotate(8deg) scale(1.15)', offset: 0.6 },
          { opacity: 1, transform: 'none' },
        ],
        { duration: 610, delay, easing: 'cubic-bezier(.3, 1.2, .5, 1)', fill: 'backwards' },
      );
    },
    hide() {
      element.hidden = true;
    },
  };
};
