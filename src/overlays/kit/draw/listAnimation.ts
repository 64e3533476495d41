import { animate } from './animate.ts';

/** Moves a row to its new position. It starts `offset` px below it, or above it if `offset` is negative. */
export type AnimateRow = (row: HTMLElement, offset: number) => Animation | undefined;

const slideRow: AnimateRow = (row, offset) =>
  animate(row, [{ transform: `translateY(${offset}px)` }, { transform: 'translateY(0)' }], {
    duration: 420,
    easing: 'cubic-bezier(.3, 1.18, .5, 1)',
    // The row's entrance animation may still be running. Don't replace its transform.
    composite: 'add',
  });

/**
 * Creates a function that animates changes of a list. Pass it the rows, and a function that adds, sorts or
 * removes rows. The rows that stay then slide to their new positions, even if they are still moving because
 * of an earlier change.
 */
export const createListAnimation = (animateRow: AnimateRow = slideRow) => {
  const runningAnimations = new WeakMap<HTMLElement, Animation>();
  const getTop = (row: HTMLElement): number => row.getBoundingClientRect().top;
  /** Returns the screen px per px of the list, which may lie in a scaled `wk-box`. */
  const getScale = ({ parentElement: list }: HTMLElement): number =>
    (list && list.getBoundingClientRect().width / list.offsetWidth) || 1;

  return (rows: Iterable<HTMLElement>, changeList: () => void): void => {
    const oldPositions = Array.from(rows, (row) => ({ row, top: getTop(row) }));
    // Cancel running animations first. Otherwise the new positions would be measured in the middle of a
    // movement.
    for (const { row } of oldPositions) runningAnimations.get(row)?.cancel();
    changeList();
    const offsets = oldPositions
      .filter(({ row }) => row.isConnected)
      .map(({ row, top }) => ({ row, offset: (top - getTop(row)) / getScale(row) }));
    for (const { row, offset } of offsets) {
      const animation = Math.abs(offset) > 0.5 ? animateRow(row, offset) : undefined;
      if (animation) runningAnimations.set(row, animation);
    }
  };
};
