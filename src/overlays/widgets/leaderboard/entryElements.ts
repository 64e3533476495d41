import {
  animate,
  compact,
  createViewerNameElement,
  popText,
  punch,
  setAvatar,
  createElement,
} from '../../kit/kit.ts';

/** The elements that show a viewer: a row of the list, or a place on the podium. */
export interface EntryElements {
  element: HTMLElement;
  /** The number with its symbol. */
  scoreElement: HTMLElement;
  /** A colored layer, which lights up for a moment. */
  flashLayer: HTMLElement;
  /** An arrow, which is shown for a moment when the viewer has climbed. */
  climbArrow: HTMLElement;
  /** The element on which the crown is placed. */
  crownPlace: HTMLElement;
}

/** Creates an element for profile pictures. */
export const createProfilePicture = () => {
  const image = new Image();
  let shownKey: string | undefined;
  return {
    element: createElement('span', 'face wk-well round', image),
    /** Shows a viewer's picture. Call this again when the picture arrives later. */
    show(who: string, picture: string | undefined): void {
      const key = `${who}\n${picture ?? ''}`;
      if (shownKey === key) return;
      shownKey = key;
      setAvatar(image, picture, who);
    },
  };
};

/** Creates an element with the viewer's handle, such as @mia. */
export const createViewerHandleElement = (who: string): HTMLElement => {
  const name = createViewerNameElement(who);
  name.textContent = `@${who}`;
  return name;
};

const FLASH_STYLES = { crowned: { opacity: 0.8, duration: 700 }, gained: { opacity: 0.55, duration: 600 } };

/** Lights up a viewer's entry for a moment. */
export const flashEntry = ({ flashLayer }: EntryElements, reason: keyof typeof FLASH_STYLES): void => {
  const { opacity, duration } = FLASH_STYLES[reason];
  animate(flashLayer, [{ opacity }, { opacity: 0 }], { duration, easing: 'ease-out' });
};

export const showClimbArrow = ({ climbArrow }: EntryElements): void => {
  animate(
    climbArrow,
    [
      { opacity: 0, transform: 'translateY(30%) scale(.2)' },
      { opacity: 1, transform: 'translateY(0) scale(1.2)', offset: 0.14 },
      { opacity: 1, transform: 'none', offset: 0.24 },
      { opacity: 1, transform: 'none', offset: 0.8 },
      { opacity: 0, transform: 'translateY(-30%) scale(.7)' },
    ],
    { duration: 1700, easing: 'ease-out' },
  );
};

/** Shows a text such as +50, which flies away from the score. */
export const throwGain = (elements: EntryElements, gainedPoints: number, symbolClass: string): void => {
  flashEntry(elements, 'gained');
  punch(elements.scoreElement, 1.28, 300);
  const row = elements.element.getBoundingClientRect();
  const score = elements.scoreElement.getBoundingClientRect();
  popText(elements.element, [`+${compact(gainedPoints)}`, createElement('i', symbolClass)], {
    x: score.left + score.width / 2 - row.left,
    y: score.top + score.height / 2 - row.top - 4,
    rise: Math.max(28, 0.9 * row.height),
    drift: -6,
    dur: 1150,
  });
};
