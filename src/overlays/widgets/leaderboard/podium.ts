import {
  animate,
  compact,
  counter,
  fitText,
  runNowAndOnResize,
  punch,
  prefersReducedMotion,
  createElement,
} from '../../kit/kit.ts';
import type { LeaderboardEntry } from './standings.ts';
import { type EntryElements, createViewerHandleElement, createProfilePicture } from './entryElements.ts';

/**
 * When another viewer gets a place, the profile picture flips. This is how long the old one turns away, in
 * ms.
 */
const TURN_AWAY_MS = 150;
/** When viewers see the new picture, in ms after the start of the flip. */
export const NEW_PICTURE_DELAY_MS = TURN_AWAY_MS + 110;

export interface PodiumOptions {
  symbolClass: string;
  getPicture: (who: string) => string | undefined;
  getScore: (who: string) => number;
}

/** Creates one of the three places. Its elements stay when another viewer takes the place. */
const createPodiumPlace = (rank: number, { symbolClass, getPicture, getScore }: PodiumOptions) => {
  const climbArrow = createElement('i', 'climb');
  const face = createProfilePicture();
  const crownPlace = createElement('div', 'head', face.element, climbArrow);
  const name = createElement('div', 'name ink-text thin');
  const scoreElement = createElement('b', 'score wk-chip wk-num ink-text thin');
  const flashLayer = createElement('i', 'flash');
  const step = createElement('div', 'step', flashLayer, createElement('b', 'ink-text', String(rank)));
  const element = createElement('div', 'place empty', crownPlace, name, scoreElement, step);
  element.dataset.rank = String(rank);

  let who: string | undefined;
  let showScore: ((score: number) => void) | undefined;
  let flipAnimations: (Animation | undefined)[] = [];
  let swapTimer = 0;

  const stopFlip = (): void => {
    clearTimeout(swapTimer);
    swapTimer = 0;
    // Cancel both animations: the first half of a flip keeps its last frame, which would leave the picture
    // invisible.
    for (const animation of flipAnimations) animation?.cancel();
    flipAnimations = [];
  };

  const showViewer = (viewer: string): void => {
    element.classList.remove('empty');
    face.show(viewer, getPicture(viewer));
    const nameElement = createViewerHandleElement(viewer);
    name.replaceChildren(nameElement);
    fitText(nameElement);
    // Create a new element, because the number of the previous viewer may still be counting up.
    const numberElement = createElement('span', '');
    showScore = counter(numberElement, { format: compact, from: getScore(viewer) });
    scoreElement.replaceChildren(numberElement, createElement('i', symbolClass));
  };

  const flipTo = (viewer: string): void => {
    flipAnimations = [
      animate(crownPlace, [{ transform: 'rotateY(0)' }, { transform: 'rotateY(90deg)' }], {
        duration: TURN_AWAY_MS,
        easing: 'ease-in',
        fill: 'forwards',
      }),
      animate(name, [{ opacity: 1 }, { opacity: 0 }], { duration: TURN_AWAY_MS, fill: 'forwards' }),
    ];
    swapTimer = window.setTimeout(() => {
      stopFlip();
      showViewer(viewer);
      flipAnimations = [
        animate(
          crownPlace,
          [
            { transform: 'rotateY(-90deg)' },
            { transform: 'rotateY(12deg)', offset: 0.7 },
            { transform: 'rotateY(0)' },
          ],
          { duration: 340, easing: 'cubic-bezier(.3, 1.2, .5, 1)' },
        ),
        animate(name, [{ opacity: 0 }, { opacity: 1 }], { duration: 220 }),
      ];
      punch(scoreElement, 1.25, 300);
    }, TURN_AWAY_MS);
  };

  const clear = (): void => {
    stopFlip();
    who = undefined;
    showScore = undefined;
    element.classList.add('empty');
  };

  const elements: EntryElements = { element, scoreElement, flashLayer, climbArrow, crownPlace };
  return {
    element,
    getElements: (viewer: string): EntryElements | undefined => (who === viewer ? elements : undefined),
    clear,
    show(entry: LeaderboardEntry | undefined, isStill: boolean): void {
      if (!entry) {
        if (who !== undefined) clear();
        return;
      }
      if (who === entry.who) {
        // During a flip, do nothing: the place still shows the previous viewer, and `showViewer` will read
        // the latest score.
        if (swapTimer) return;
        face.show(who, getPicture(who));
        showScore?.(entry.score);
        return;
      }
      const wasEmpty = who === undefined;
      stopFlip();
      who = entry.who;
      if (!wasEmpty && !isStill && !prefersReducedMotion()) {
        flipTo(who);
        return;
      }
      showViewer(who);
      if (!wasEmpty || isStill) return;
      animate(
        crownPlace,
        [
          { opacity: 0, transform: 'scale(.3)' },
          { opacity: 1, transform: 'scale(1.15)', offset: 0.6 },
          { opacity: 1, transform: 'none' },
        ],
        { duration: 480, easing: 'cubic-bezier(.3, 1.3, .5, 1)' },
      );
    },
  };
};

/** Creates the podium for the three best viewers. */
export const createPodium = (container: HTMLElement, options: PodiumOptions) => {
  const places = [1, 2, 3].map((rank) => createPodiumPlace(rank, options));
  const [first, second, third] = places.map(({ element }) => element);
  container.append(...[second, first, third].filter((element) => element !== undefined));

  const updateSize = (): void => {
    const unit = Math.max(60, Math.min(container.clientHeight * 1.02, container.clientWidth * 0.62));
    container.style.setProperty('--u', `${unit}px`);
  };
  runNowAndOnResize(updateSize);
  new ResizeObserver(updateSize).observe(container);

  return {
    getElements(who: string): EntryElements | undefined {
      for (const place of places) {
        const elements = place.getElements(who);
        if (elements) return elements;
      }
      return undefined;
    },
    show(entries: readonly LeaderboardEntry[], isStill: boolean): void {
      for (const [i, place] of places.entries()) place.show(entries[i], isStill);
    },
    clear(): void {
      for (const place of places) place.clear();
    },
  };
};
