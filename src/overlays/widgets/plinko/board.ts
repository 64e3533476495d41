import { type PrizeEntry, find, fitLines, runNowAndOnResize, replay, createElement } from '../../kit/kit.ts';
import { BOARD, type PegGrid, PLATES } from './pegGrid.ts';

export interface PlinkoBoard {
  /** Lights a peg. It stays lit until `reset`. */
  lightPeg(row: number, halfColumn: number): void;
  joltBucket(bucket: number): void;
  highlightBucket(bucket: number): void;
  reset(): void;
}

const setPxStyles = (element: HTMLElement, styles: Record<string, number>): HTMLElement => {
  for (const [name, value] of Object.entries(styles)) {
    element.style.setProperty(name, `${value.toFixed(2)}px`);
  }
  return element;
};

/**
 * Japanese and Chinese can be written from top to bottom. In other scripts, an upright label is turned on its
 * side.
 */
const VERTICAL_SCRIPTS = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u;
/**
 * The space that a plate has for its label, in design pixels: the height of a horizontal label, and the
 * length of an upright one.
 */
const MAX_LABEL_HEIGHT = PLATES.floor - PLATES.top - 12;
const MAX_UPRIGHT_LENGTH = MAX_LABEL_HEIGHT + 4;

export const createPlinkoBoard = (pegGrid: PegGrid, prizes: readonly PrizeEntry[]): PlinkoBoard => {
  const field = find('.field');
  const rays = find('.wk-sunburst', field);
  const bucketWidth = (BOARD.right - BOARD.left) / prizes.length;

  const buckets = prizes.map(({ color }, i) => {
    const edge = BOARD.left + i * bucketWidth;
    const left = i === 0 ? edge - 6 : edge + 5;
    const right = i === prizes.length - 1 ? BOARD.right + 6 : edge + bucketWidth - 5;
    const lane = setPxStyles(createElement('div', 'lane'), { left, width: right - left });
    const label = createElement('div', 'ink-text thin');
    const plate = setPxStyles(createElement('div', 'bucket', label), {
      left: left - 1,
      width: right - left + 2,
    });
    for (const part of [lane, plate]) part.style.setProperty('--c', color);
    // The outer plates continue behind the board's frame. Keep their labels in the visible part.
    const hiddenWidth = 6;
    const isOuter = i === 0 || i === prizes.length - 1;
    if (isOuter) setPxStyles(plate, { [i === 0 ? '--hidden-left' : '--hidden-right']: hiddenWidth });
    const post = i > 0 ? [setPxStyles(createElement('div', 'post'), { left: edge })] : [];
    return { lane, label, plate, post, labelWidth: right - left - 6 - (isOuter ? hiddenWidth : 0) };
  });
  const pegs = Array.from(
    { length: pegGrid.rows },
    (_, row) =>
      new Map(
        pegGrid.getPegs(row).map((halfColumn) => {
          const peg = setPxStyles(createElement('div', 'peg'), {
            left: pegGrid.getX(halfColumn),
            top: pegGrid.getY(row),
          });
          return [halfColumn, peg] as const;
        }),
      ),
  );
  setPxStyles(field, { '--peg': 2 * pegGrid.pegRadius });
  field.append(
    ...buckets.map(({ lane }) => lane),
    ...pegs.flatMap((row) => [...row.values()]),
    ...buckets.flatMap(({ post }) => post),
    ...buckets.map(({ plate }) => plate),
  );

  /**
   * Finds the largest font size with which all labels fit. If horizontal labels would be too small, all of
   * them are upright.
   */
  const fitLabels = (): void => {
    const getFontSizes = (isUpright: boolean, maxFontSize: number) =>
      buckets.map(({ labelWidth }, i) => {
        const [w, h] = isUpright ? [MAX_UPRIGHT_LENGTH, labelWidth] : [labelWidth, MAX_LABEL_HEIGHT];
        return (
          fitLines(prizes[i]?.text ?? '', {
            maxFontSize,
            minFontSize: 9,
            width: w,
            height: h,
            outlineShare: 0.2,
          })?.fontSize ?? 0
        );
      });
    const horizontalSize = Math.min(...getFontSizes(false, 25));
    const uprightSize = horizontalSize < 11 ? Math.min(...getFontSizes(true, 18)) : 0;
    const isUpright = uprightSize > horizontalSize;
    const fontSize = Math.max(9, horizontalSize, uprightSize);
    for (const [i, { label, plate, labelWidth }] of buckets.entries()) {
      const text = prizes[i]?.text ?? '';
      const [w, h] = isUpright ? [MAX_UPRIGHT_LENGTH, labelWidth] : [labelWidth, MAX_LABEL_HEIGHT];
      const lines = fitLines(text, {
        maxFontSize: fontSize,
        minFontSize: fontSize,
        width: w,
        height: h,
        outlineShare: 0.2,
      })?.lines;
      label.textContent = lines?.join('\n') ?? text;
      label.style.fontSize = `${fontSize}px`;
      plate.classList.toggle('upright', isUpright);
      plate.classList.toggle('downward', isUpright && VERTICAL_SCRIPTS.test(text));
    }
  };
  runNowAndOnResize(fitLabels);

  return {
    lightPeg(row, halfColumn) {
      const peg = pegs[row]?.get(halfColumn);
      peg?.classList.add('lit');
      replay(peg, 'hit');
    },
    joltBucket: (bucket) => replay(buckets[bucket]?.plate, 'jolt'),
    highlightBucket(bucket) {
      buckets[bucket]?.lane.classList.add('won');
      buckets[bucket]?.plate.classList.add('won');
      setPxStyles(rays, { left: BOARD.left + (bucket + 0.5) * bucketWidth });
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
