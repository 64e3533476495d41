import { useMemo } from 'react';
import {
  ALWAYS_WIDGET_GAMES,
  NO_WIDGET_GAMES,
  STUDIO_CORE_GAMES,
  STUDIO_MORE_GAMES,
} from '../../../../shared/games/gameLists.ts';
import { GAMES_BY_ID } from '../../../../shared/games/games.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredIds } from '../../data/storedText.ts';

const SERVED_KEY = 'zl-served-games';

/** What the main window's store has listed last. */
const served = createStore<ReadonlySet<string>>(new Set(readStoredIds(SERVED_KEY)), () => {
  const read = ({ key }: StorageEvent) => {
    if (key === SERVED_KEY) served.set(new Set(readStoredIds(SERVED_KEY)));
  };
  window.addEventListener('storage', read);
  return () => window.removeEventListener('storage', read);
});

export const useServedGames = () => useStore(served);

/** The games that Studio offers now, `custom` first. */
export function useStudioGames(): readonly string[] {
  const games = useServedGames();
  return useMemo(() => offeredGames(games), [games]);
}

const offeredGames = (games: ReadonlySet<string>): readonly string[] => [
  ...STUDIO_CORE_GAMES,
  ...STUDIO_MORE_GAMES.filter((id) => games.has(id)),
];

/** Whether its scene can be chosen. */
export const isOfferedGame = (id: string): boolean => offeredGames(served.get()).includes(id);

/** What a game is called here; a game that nobody knows is called by its id. */
export const studioGameLabel = (id: string): string =>
  id === 'playground' ? 'Zanderloop Playground' : (GAMES_BY_ID.get(id)?.title ?? id);

/** The games whose actions a widget can show or fire, by name. */
export function useWidgetGames(locale: string): readonly { value: string; label: string }[] {
  const games = useStudioGames();
  return useMemo(() => {
    const offered = new Set<string>([...games, ...ALWAYS_WIDGET_GAMES]);
    for (const id of NO_WIDGET_GAMES) offered.delete(id);
    return [...offered]
      .map((value) => ({ value, label: studioGameLabel(value) }))
      .toSorted((one, other) => one.label.localeCompare(other.label, locale));
  }, [games, locale]);
}

/** Whether Studio shows what belongs to the game: only the further ones wait for the store. */
export const isStudioGame = (id: string): boolean =>
  !(STUDIO_MORE_GAMES as readonly string[]).includes(id) || served.get().has(id);
