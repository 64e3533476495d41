import { animate, compact, counter, fitText, createListAnimation, createElement } from '../../kit/kit.ts';
import type { Place } from './scores.ts';
import { type Seat, handleTag, seatFace } from './seat.ts';

interface Row extends Seat {
  face(picture: string | undefined): void;
  show(rank: number, score: number, isStill: boolean): void;
  /** Once it stands in the document */
  fit(): void;
}

const makeRow = (who: string, mark: string): Row => {
  const numeral = createElement('span', '');
  const climb = createElement('i', 'climb');
  const head = createElement('span', 'wk-rank', numeral, climb);
  const face = seatFace();
  const number = createElement('span', '');
  const score = createElement('b', 'score wk-num ink-text thin', number, createElement('i', mark));
  const flash = createElement('i', 'flash');
  const name = handleTag(who);
  const element = createElement('div', 'row wk-row', flash, head, face.well, name, score);
  const count = counter(number, { format: compact });
  /** What decides how much room the name has */
  let room = '';
  let fitted = '';

  return {
    element,
    score,
    flash,
    climb,
    head,
    face: (picture) => face.show(who, picture),
    show(rank, points, isStill) {
      count(points, isStill);
      // The row keeps room for the number that it is to have, while it still climbs.
      number.dataset.total = compact(points);
      room = `${rank === 1} ${number.dataset.total.length}`;
      numeral.textContent = String(rank);
      head.dataset.rank = String(rank);
      element.classList.toggle('first', rank === 1);
      element.classList.toggle('hot', rank === 1);
    },
    fit() {
      if (fitted === room) return;
      fitted = room;
      fitText(name, 0.7);
    },
  };
};

const enter = (row: HTMLElement, delay: number): void => {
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

/** Whoever climbs rises above the rows that it overtakes. */
const glideRow = (row: HTMLElement, by: number): Animation | undefined => {
  const isClimbing = by > 0;
  const from = { transform: `translateY(${by}px)` };
  const half = { transform: `translateY(${(by * 0.45).toFixed(1)}px) scale(1.045)`, offset: 0.5 };
  const move = animate(row, [from, ...(isClimbing ? [half] : []), { transform: 'none' }], {
    duration: isClimbing ? 600 : 460,
    easing: 'cubic-bezier(.3, 1.08, .5, 1)',
  });
  if (!move || !isClimbing) return move;
  row.classList.add('climbing');
  move.onfinish = move.oncancel = () => row.classList.remove('climbing');
  return move;
};

/** A copy fades away in place of a row that is gone: the others may close up at once. */
const leaveGhost = (row: HTMLElement, list: HTMLElement): void => {
  const ghost = row.cloneNode(true) as HTMLElement;
  ghost.querySelector('.wk-crown')?.remove();
  ghost.classList.replace('row', 'ghost');
  ghost.style.cssText = `top: ${row.offsetTop}px; left: ${row.offsetLeft}px; width: ${row.offsetWidth}px`;
  const fade = animate(
    ghost,
    [
      { opacity: 1, transform: 'none' },
      { opacity: 0, transform: 'translateX(18%) scale(.94)' },
    ],
    { duration: 230, easing: 'cubic-bezier(.5, 0, .75, 0)', fill: 'forwards' },
  );
  if (!fade) return;
  list.append(ghost);
  setTimeout(() => ghost.remove(), 250);
};

/** The list part of a board. A row lives as long as its viewer is on it, so scores count in place and moves glide. */
export const boardRows = (
  list: HTMLElement,
  mark: string,
  pictureOf: (who: string) => string | undefined,
) => {
  const rows = new Map<string, Row>();
  const glide = createListAnimation(glideRow);

  return {
    seatOf: (who: string): Seat | undefined => rows.get(who),

    show(places: readonly Place[], isStill: boolean): void {
      const wanted = new Set(places.map(({ who }) => who));
      const fresh: HTMLElement[] = [];
      let left = 0;
      glide(
        [...rows.values()].map(({ element }) => element),
        () => {
          for (const [who, { element }] of rows) {
            if (wanted.has(who)) continue;
            leaveGhost(element, list);
            element.remove();
            rows.delete(who);
            left++;
          }
          for (const [i, { who, score, rank }] of places.entries()) {
            let row = rows.get(who);
            if (!row) {
              row = makeRow(who, mark);
              rows.set(who, row);
              fresh.push(row.element);
            }
            row.face(pictureOf(who));
            row.show(rank, score, isStill);
            // One that stays keeps its place in the document, and with it whatever moves there.
            if (list.children[i] !== row.element) list.insertBefore(row.element, list.children[i] ?? null);
            row.fit();
          }
        },
      );
      if (!isStill) for (const row of fresh) enter(row, left > 0 ? 150 : 0);
    },

    clear(): void {
      rows.clear();
      list.replaceChildren();
    },
  };
};
