import { type PrizeEntry, find, fitLines, onLayout, replay, createElement } from '../../kit/kit.ts';
import { BOARD, type Lattice, PLATES } from './lattice.ts';

export interface Board {
  /** A peg lights up, until the next ball */
  strike(row: number, place: number): void;
  jolt(bucket: number): void;
  win(bucket: number): void;
  reset(): void;
}

const px = (element: HTMLElement, styles: Record<string, number>): HTMLElement => {
  for (const [name, value] of Object.entries(styles)) {
    element.style.setProperty(name, `${value.toFixed(2)}px`);
  }
  return element;
};

/** Japanese and Chinese are written from top to bottom: such a label stands, where another one lies on its side. */
const DOWNWARD = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u;
/** Room for a label on its plate, and for one that stands upright */
const HIGH = PLATES.floor - PLATES.top - 12;
const LONG = HIGH + 4;

export const buildBoard = (lattice: Lattice, prizes: readonly PrizeEntry[]): Board => {
  const field = find('.field');
  const rays = find('.wk-sunburst', field);
  const width = (BOARD.right - BOARD.left) / prizes.length;

  const buckets = prizes.map(({ color }, i) => {
    const edge = BOARD.left + i * width;
    const left = i === 0 ? edge - 6 : edge + 5;
    const right = i === prizes.length - 1 ? BOARD.right + 6 : edge + width - 5;
    const lane = px(createElement('div', 'lane'), { left, width: right - left });
    const label = createElement('div', 'ink-text thin');
    const plate = px(createElement('div', 'bucket', label), { left: left - 1, width: right - left + 2 });
    for (const part of [lane, plate]) part.style.setProperty('--c', color);
    // The outer ones reach behind the frame, their labels don't.
    const hidden = 6;
    const isOuter = i === 0 || i === prizes.length - 1;
    if (isOuter) px(plate, { [i === 0 ? '--hidden-left' : '--hidden-right']: hidden });
    const post = i > 0 ? [px(createElement('div', 'post'), { left: edge })] : [];
    return { lane, label, plate, post, room: right - left - 6 - (isOuter ? hidden : 0) };
  });
  const pegs = Array.from(
    { length: lattice.rows },
    (_, row) =>
      new Map(
        lattice.pegs(row).map((place) => {
          const peg = px(createElement('div', 'peg'), { left: lattice.x(place), top: lattice.y(row) });
          return [place, peg] as const;
        }),
      ),
  );
  px(field, { '--peg': 2 * lattice.pegRadius });
  field.append(
    ...buckets.map(({ lane }) => lane),
    ...pegs.flatMap((row) => [...row.values()]),
    ...buckets.flatMap(({ post }) => post),
    ...buckets.map(({ plate }) => plate),
  );

  /** All plates share one size and one direction: upright where the longest word would be too small across. */
  const fit = (): void => {
    const fitted = (isUpright: boolean, from: number) =>
      buckets.map(({ room }, i) => {
        const [w, h] = isUpright ? [LONG, room] : [room, HIGH];
        return fitLines(prizes[i]?.text ?? '', { maxFontSize: from, minFontSize: 9, width: w, height: h, outlineShare: 0.2 })?.fontSize ?? 0;
      });
    const across = Math.min(...fitted(false, 25));
    const upright = across < 11 ? Math.min(...fitted(true, 18)) : 0;
    const isUpright = upright > across;
    const size = Math.max(9, across, upright);
    for (const [i, { label, plate, room }] of buckets.entries()) {
      const text = prizes[i]?.text ?? '';
      const [w, h] = isUpright ? [LONG, room] : [room, HIGH];
      const lines = fitLines(text, { maxFontSize: size, minFontSize: size, width: w, height: h, outlineShare: 0.2 })?.lines;
      label.textContent = lines?.join('\n') ?? text;
      label.style.fontSize = `${size}px`;
      plate.classList.toggle('upright', isUpright);
      plate.classList.toggle('downward', isUpright && DOWNWARD.test(text));
    }
  };
  onLayout(fit);

  return {
    strike(row, place) {
      const peg = pegs[row]?.get(place);
      peg?.classList.add('lit');
      replay(peg, 'hit');
    },
    jolt: (bucket) => replay(buckets[bucket]?.plate, 'jolt'),
    win(bucket) {
      buckets[bucket]?.lane.classList.add('won');
      buckets[bucket]?.plate.classList.add('won');
      px(rays, { left: BOARD.left + (bucket + 0.5) * width });
      rays.style.setProperty('--c-lit', prizes[bucket]?.color ?? '');
      rays.classList.add('on');
    },
    reset() {
      rays.classList.remove('on');
      for (const row of pegs) for (const peg of row.values()) peg.classList.remove('lit', 'hit');
      for (const { lane, plate } of buckets) {
        lane.classList.remove('won');
        plate.classList.remove('won', 'jolt');
      }
    },
  };
};
