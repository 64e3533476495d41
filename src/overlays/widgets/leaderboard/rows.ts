import { animate, compact, counter, fitText, createListAnimation, createElement } from '../../kit/kit.ts';
import type { LeaderboardEntry } from './standings.ts';
import { type EntryElements, createViewerHandleElement, createProfilePicture } from './entryElements.ts';

interface LeaderboardRow extends EntryElements {
  showFace(picture: string | undefined): void;
  showEntry(rank: number, score: number, isStill: boolean): void;
  /** Fits the name into the row. Call this when the row is in the document. */
  fitName(): void;
}

const makeRow = (who: string, symbolClass: string): LeaderboardRow => {
  const rankElement = createElement('span', '');
  const climbArrow = createElement('i', 'climb');
  const crownPlace = createElement('span', 'wk-rank', rankElement, climbArrow);
  const face = createProfilePicture();
  const numberElement = createElement('span', '');
  const scoreElement = createElement(
    'b',
    'score wk-num ink-text thin',
    numberElement,
    createElement('i', symbolClass),
  );
  const flashLayer = createElement('i', 'flash');
  const name = createViewerHandleElement(who);
  const element = createElement(
    'div',
    'row wk-row',
    flashLayer,
    crownPlace,
    face.element,
    name,
    scoreElement,
  );
  const showScore = counter(numberElement, { format: compact });
  /**
   * Contains whether the row leads, and the length of its score. If this text changes, the name has more or
   * less space, and must be fitted again.
   */
  let spaceKey = '';
  /** The `spaceKey` for which the name was fitted. */
  let fittedKey = '';

  return {
    element,
    scoreElement,
    flashLayer,
    climbArrow,
    crownPlace,
    showFace: (picture) => face.show(who, picture),
    showEntry(rank, points, isStill) {
      showScore(points, isStill);
      // Reserve space for the final number, because the visible one is still counting up.
      numberElement.dataset.total = compact(points);
      spaceKey = `${rank === 1} ${numberElement.dataset.total.length}`;
      rankElement.textContent = String(rank);
      crownPlace.dataset.rank = String(rank);
      element.classList.toggle('first', rank === 1);
      element.classList.toggle('hot', rank === 1);
    },
    fitName() {
      if (fittedKey === spaceKey) return;
      fittedKey = spaceKey;
      fitText(name, 0.7);
    },
  };
};

/** Lets a new row fall into its place. */
const playEntrance = (row: HTMLElement, delay: number): void => {
  animate(
    row,
    [
      { opacity: 0, transform: 'translateY(-30px) rotate(-3deg) scale(.9)' },
      { opacity: 1, transform: 'translateY(5px) rotate(1deg) scale(1.03)', offset: 0.6 },
      { opacity: 1, transform: 'none' },
    ],
    { duration: 520, delay, easing: 'cubic-bezier(.3, 1.2, .5, 1)', fill: 'backwards' },
  );
};

/**
 * Slides a row to its new place. A row that moves up passes over the others, and is a little larger
 * meanwhile.
 */
const slideRow = (row: HTMLElement, offset: number): Animation | undefined => {
  const isClimbing = offset > 0;
  const from = { transform: `translateY(${offset}px)` };
  const middle = { transform: `translateY(${(offset * 0.45).toFixed(1)}px) scale(1.045)`, offset: 0.5 };
  const animation = animate(row, [from, ...(isClimbing ? [middle] : []), { transform: 'none' }], {
    duration: isClimbing ? 600 : 460,
    easing: 'cubic-bezier(.3, 1.08, .5, 1)',
  });
  if (!animation || !isClimbing) return animation;
  row.classList.add('climbing');
  animation.onfinish = animation.oncancel = () => row.classList.remove('climbing');
  return animation;
};

/** Lets a removed row fade away. This uses a copy, so that the other rows can close the gap at once. */
const fadeOutCopy = (row: HTMLElement, list: HTMLElement): void => {
  const copy = row.cloneNode(true) as HTMLElement;
  copy.querySelector('.wk-crown')?.remove();
  copy.classList.replace('row', 'ghost');
  copy.style.cssText = `top: ${row.offsetTop}px; left: ${row.offsetLeft}px; width: ${row.offsetWidth}px`;
  const fade = animate(
    copy,
    [
      { opacity: 1, transform: 'none' },
      { opacity: 0, transform: 'translateX(18%) scale(.94)' },
    ],
    { duration: 230, easing: 'cubic-bezier(.5, 0, .75, 0)', fill: 'forwards' },
  );
  if (!fade) return;
  list.append(copy);
  setTimeout(() => copy.remove(), 250);
};

/**
 * The rows of a board. A row stays while its viewer is on the board, so that its score can count up and the
 * row can slide to another place.
 */
export const createLeaderboardRows = (
  list: HTMLElement,
  symbolClass: string,
  getPicture: (who: string) => string | undefined,
) => {
  const rows = new Map<string, LeaderboardRow>();
  const glide = createListAnimation(slideRow);

  return {
    getElements: (who: string): EntryElements | undefined => rows.get(who),

    show(entries: readonly LeaderboardEntry[], isStill: boolean): void {
      const shownViewers = new Set(entries.map(({ who }) => who));
      const newRows: HTMLElement[] = [];
      let removedCount = 0;
      glide(
        [...rows.values()].map(({ element }) => element),
        () => {
          for (const [who, { element }] of rows) {
            if (shownViewers.has(who)) continue;
            fadeOutCopy(element, list);
            element.remove();
            rows.delete(who);
            removedCount++;
          }
          for (const [i, { who, score, rank }] of entries.entries()) {
            let row = rows.get(who);
            if (!row) {
              row = makeRow(who, symbolClass);
              rows.set(who, row);
              newRows.push(row.element);
            }
            row.showFace(getPicture(who));
            row.showEntry(rank, score, isStill);
            // Don't move rows that are already in the right position. Moving an element in the document would
            // stop its animations.
            if (list.children[i] !== row.element) list.insertBefore(row.element, list.children[i] ?? null);
            row.fitName();
          }
        },
      );
      if (!isStill) for (const row of newRows) playEntrance(row, removedCount > 0 ? 150 : 0);
    },

    clear(): void {
      rows.clear();
      list.replaceChildren();
    },
  };
};
