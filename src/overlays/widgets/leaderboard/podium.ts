import { animate, compact, counter, fitText, onLayout, punch, prefersReducedMotion, createElement } from '../../kit/kit.ts';
import type { Place } from './scores.ts';
import { type Seat, handleTag, seatFace } from './seat.ts';

const AWAY_MS = 150;
/** So far into a change of places, viewers see the new face */
export const TURNED_MS = AWAY_MS + 110;

export interface PodiumOptions {
  mark: string;
  pictureOf: (who: string) => string | undefined;
  scoreOf: (who: string) => number;
}

/** One of the three places: it stays, and its occupant changes. */
const podiumPlace = (rank: number, { mark, pictureOf, scoreOf }: PodiumOptions) => {
  const climb = createElement('i', 'climb');
  const face = seatFace();
  const head = createElement('div', 'head', face.well, climb);
  const name = createElement('div', 'name ink-text thin');
  const score = createElement('b', 'score wk-chip wk-num ink-text thin');
  const flash = createElement('i', 'flash');
  const step = createElement('div', 'step', flash, createElement('b', 'ink-text', String(rank)));
  const element = createElement('div', 'place empty', head, name, score, step);
  element.dataset.rank = String(rank);

  let who: string | undefined;
  let count: ((score: number) => void) | undefined;
  let turning: (Animation | undefined)[] = [];
  let swap = 0;

  const stopTurn = (): void => {
    clearTimeout(swap);
    swap = 0;
    // A held end frame left in force would keep the face edge-on for good.
    for (const half of turning) half?.cancel();
    turning = [];
  };

  const fill = (next: string): void => {
    element.classList.remove('empty');
    face.show(next, pictureOf(next));
    const handle = handleTag(next);
    name.replaceChildren(handle);
    fitText(handle);
    // A number of its own: the last occupant's may still be counting.
    const number = createElement('span', '');
    count = counter(number, { format: compact, from: scoreOf(next) });
    score.replaceChildren(number, createElement('i', mark));
  };

  const turnTo = (next: string): void => {
    turning = [
      animate(head, [{ transform: 'rotateY(0)' }, { transform: 'rotateY(90deg)' }], {
        duration: AWAY_MS,
        easing: 'ease-in',
        fill: 'forwards',
      }),
      animate(name, [{ opacity: 1 }, { opacity: 0 }], { duration: AWAY_MS, fill: 'forwards' }),
    ];
    swap = window.setTimeout(() => {
      stopTurn();
      fill(next);
      turning = [
        animate(
          head,
          [
            { transform: 'rotateY(-90deg)' },
            { transform: 'rotateY(12deg)', offset: 0.7 },
            { transform: 'rotateY(0)' },
          ],
          { duration: 340, easing: 'cubic-bezier(.3, 1.2, .5, 1)' },
        ),
        animate(name, [{ opacity: 0 }, { opacity: 1 }], { duration: 220 }),
      ];
      punch(score, 1.25, 300);
    }, AWAY_MS);
  };

  const clear = (): void => {
    stopTurn();
    who = undefined;
    count = undefined;
    element.classList.add('empty');
  };

  const seat: Seat = { element, score, flash, climb, head };
  return {
    element,
    seatOf: (viewer: string): Seat | undefined => (who === viewer ? seat : undefined),
    clear,
    show(place: Place | undefined, isStill: boolean): void {
      if (!place) {
        if (who !== undefined) clear();
        return;
      }
      if (who === place.who) {
        // A turn still shows the last occupant; its second half reads the newest total.
        if (swap) return;
        face.show(who, pictureOf(who));
        count?.(place.score);
        return;
      }
      const wasEmpty = who === undefined;
      stopTurn();
      who = place.who;
      if (!wasEmpty && !isStill && !prefersReducedMotion()) {
        turnTo(who);
        return;
      }
      fill(who);
      if (!wasEmpty || isStill) return;
      animate(
        head,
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

/** The first three on steps of silver, gold and bronze. */
export const boardPodium = (host: HTMLElement, options: PodiumOptions) => {
  const places = [1, 2, 3].map((rank) => podiumPlace(rank, options));
  const [first, second, third] = places.map(({ element }) => element);
  host.append(...[second, first, third].filter((element) => element !== undefined));

  const size = (): void => {
    const unit = Math.max(60, Math.min(host.clientHeight * 1.02, host.clientWidth * 0.62));
    host.style.setProperty('--u', `${unit}px`);
  };
  onLayout(size);
  new ResizeObserver(size).observe(host);

  return {
    seatOf(who: string): Seat | undefined {
      for (const place of places) {
        const seat = place.seatOf(who);
        if (seat) return seat;
      }
      return undefined;
    },
    show(top: readonly Place[], isStill: boolean): void {
      for (const [i, place] of places.entries()) place.show(top[i], isStill);
    },
    clear(): void {
      for (const place of places) place.clear();
    },
  };
};
