import { useCallback, useMemo, useRef, useSyncExternalStore } from 'react';
import { contentArea } from './navigation.ts';

const isInUse = () =>
  contentArea.current !== null &&
  (contentArea.current.matches(':hover') || contentArea.current.querySelector(':focus-visible') !== null);

const LEAVING = ['pointerover', 'pointerout', 'focusin', 'focusout'] as const;

/**
 * Keeps the page's arrangement as it is while the streamer's pointer or keyboard is in it: what comes, goes or moves
 * does so once they have left, or when the page is opened again. Nobody presses what has just slipped under the hand.
 * What they have caused themselves shows at once: `turn` is then another one.
 */
export function useStill<Value>(value: Value, turn?: unknown): Value {
  const held = useRef(value);
  const heldTurn = useRef(turn);
  /** A page that was hidden behind a game's is up to date when it comes back. */
  const isOpening = useRef(true);

  const follow = useCallback((changed: () => void) => {
    isOpening.current = true;
    for (const event of LEAVING) document.addEventListener(event, changed);
    return () => {
      for (const event of LEAVING) document.removeEventListener(event, changed);
    };
  }, []);

  return useSyncExternalStore(follow, () => {
    const isFree = isOpening.current || heldTurn.current !== turn || !isInUse();
    if (held.current !== value && isFree) held.current = value;
    heldTurn.current = turn;
    isOpening.current = false;
    return held.current;
  });
}

/** The same for a list: its rows keep their places, each with what is new in it. */
export function useStillRows<Row extends { id: string }>(
  rows: readonly Row[] | null,
  turn: unknown,
): readonly Row[] | null {
  const placed = useStill(rows, turn);
  return useMemo(() => {
    if (placed === rows || !rows) return rows;
    const now = new Map(rows.map((row) => [row.id, row]));
    return placed?.map((row) => now.get(row.id) ?? row) ?? rows;
  }, [placed, rows]);
}
