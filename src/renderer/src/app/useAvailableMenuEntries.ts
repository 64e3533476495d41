import { useMemo } from 'react';

/** A page, tab or menu entry that may be unavailable at times. */
export interface ConditionalMenuEntry {
  /** A hook that returns whether the item is available. Items without this hook are always available. */
  useIsAvailable?: () => boolean;
}

const useAlwaysTrue = () => true;
const useIsEntryAvailable = ({ useIsAvailable = useAlwaysTrue }: ConditionalMenuEntry) => useIsAvailable();

/**
 * Returns the available items of a list. Always pass the same list: each item has a hook, and React needs
 * them in the same order at every render.
 */
export function useAvailableMenuEntries<Entry extends ConditionalMenuEntry>(
  entries: readonly Entry[],
): readonly Entry[] {
  const availabilityText = entries.map(useIsEntryAvailable).join();
  return useMemo(() => {
    const availabilityByIndex = availabilityText.split(',');
    return entries.filter((_, index) => availabilityByIndex[index] === 'true');
  }, [entries, availabilityText]);
}
