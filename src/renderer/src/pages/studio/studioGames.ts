import { STUDIO_CORE_GAMES, STUDIO_MORE_GAMES } from '../../../../shared/games/gameLists.ts';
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
  return [...STUDIO_CORE_GAMES, ...STUDIO_MORE_GAMES.filter((id) => games.has(id))];
}

/** What a game is called here; a game that nobody knows is called by its id. */
export const studioGameLabel = (id: string): string =>
  id === 'playground' ? 'Zanderloop Playground' : (GAMES_BY_ID.get(id)?.title ?? id);

export const isStudioGame = (id: string): boolean =>
  (STUDIO_CORE_GAMES as readonly string[]).includes(id) || served.get().has(id);
