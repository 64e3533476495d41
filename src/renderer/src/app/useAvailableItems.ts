import { useMemo } from 'react';

/** A page, tab or menu entry that may be unavailable at times. */
export interface ConditionalItem {
  /** A hook that returns whether the item is available. Items without this hook are always available. */
  useIsAvailable?: () => boolean;
}

const useAlwaysTrue = () => true;
const useIsItemAvailable = ({ useIsAvailable = useAlwaysTrue }: ConditionalItem) => useIsAvailable();

/**
 * Returns the available items of a list. Always pass the same list: each item has a hook, and React needs
 * them in the same order at every render.
 */
export function useAvailableItems<Item extends ConditionalItem>(items: readonly Item[]): readonly Item[] {
  const availability = items.map(useIsItemAvailable).join();
  return useMemo(() => {
    const flags = availability.split(',');
    return items.filter((_, index) => flags[index] === 'true');
  }, [items, availability]);
}
