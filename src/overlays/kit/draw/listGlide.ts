import { animate } from './animate.ts';

/** Moves a row from where it was, `by` px below its new place, or above it when negative. */
export type Glide = (row: HTMLElement, by: number) => Animation | undefined;

const toItsPlace: Glide = (row, by) =>
  animate(row, [{ transform: `translateY(${by}px)` }, { transform: 'translateY(0)' }], {
    duration: 420,
    easing: 'cubic-bezier(.3, 1.18, .5, 1)',
    // On top of an entrance that is still running
    composite: 'add',
  });

/**
 * Lets a list of lasting rows change without a jump: hand over the rows and whatever inserts, sorts or removes them.
 * Those that stay glide, also from the middle of an earlier glide.
 */
export const listGlide = (glide: Glide = toItsPlace) => {
  const running = new WeakMap<HTMLElement, Animation>();
  const topOf = (row: HTMLElement): number => row.getBoundingClientRect().top;
  /** Screen px to one of the list's own, which may lie in a `wk-box` */
  const scaleOf = ({ parentElement: list }: HTMLElement): number =>
    (list && list.getBoundingClientRect().width / list.offsetWidth) || 1;

  return (rows: Iterable<HTMLElement>, change: () => void): void => {
    const before = Array.from(rows, (row) => ({ row, top: topOf(row) }));
    // Else the new places would be measured in the middle of a move.
    for (const { row } of before) running.get(row)?.cancel();
    change();
    const moved = before
      .filter(({ row }) => row.isConnected)
      .map(({ row, top }) => ({ row, by: (top - topOf(row)) / scaleOf(row) }));
    for (const { row, by } of moved) {
      const move = Math.abs(by) > 0.5 ? glide(row, by) : undefined;
      if (move) running.set(row, move);
    }
  };
};
