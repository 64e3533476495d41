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

const LISTED_GAMES_KEY = 'zl-served-games';

/**
 * Ids of the games that the web service currently lists. The launcher's main window saves them in local
 * storage.
 */
const listedGameIds = createStore<ReadonlySet<string>>(new Set(readStoredIds(LISTED_GAMES_KEY)), () => {
  const handleStorageChange = ({ key }: StorageEvent) => {
    if (key === LISTED_GAMES_KEY) listedGameIds.set(new Set(readStoredIds(LISTED_GAMES_KEY)));
  };
  window.addEventListener('storage', handleStorageChange);
  return () => window.removeEventListener('storage', handleStorageChange);
});

export const useListedGameIds = () => useStore(listedGameIds);

/**
 * Ids of the games whose scenes the streamer can edit. The first one is `custom`, the scene that belongs to
 * no game.
 */
export function useSceneGameIds(): readonly string[] {
  const listedGames = useListedGameIds();
  return useMemo(() => listSceneGameIds(listedGames), [listedGames]);
}

const listSceneGameIds = (gameIds: ReadonlySet<string>): readonly string[] => [
  ...STUDIO_CORE_GAMES,
  ...STUDIO_MORE_GAMES.filter((id) => gameIds.has(id)),
];

/** Whether the streamer can edit the scene of this game in Studio. */
export const hasEditableScene = (id: string): boolean => listSceneGameIds(listedGameIds.get()).includes(id);

/** The game's name, as Studio shows it. If the game is unknown, its id. */
export const studioGameLabel = (id: string): string =>
  id === 'playground' ? 'Zanderloop Playground' : (GAMES_BY_ID.get(id)?.title ?? id);

/**
 * Options for a select that chooses a widget's game, sorted by name. Only games with actions that a widget
 * can show or fire are included.
 */
export function useWidgetGameOptions(locale: string): readonly { value: string; label: string }[] {
  const gameIds = useSceneGameIds();
  return useMemo(() => {
    const widgetGameIds = new Set<string>([...gameIds, ...ALWAYS_WIDGET_GAMES]);
    for (const id of NO_WIDGET_GAMES) widgetGameIds.delete(id);
    return [...widgetGameIds]
      .map((value) => ({ value, label: studioGameLabel(value) }))
      .toSorted((a, b) => a.label.localeCompare(b.label, locale));
  }, [gameIds, locale]);
}

/**
 * Whether Studio may show things that belong to this game, such as its stickers. Games in `STUDIO_MORE_GAMES`
 * are hidden while the web service doesn't list them.
 */
export const isGameAvailable = (id: string): boolean =>
  !(STUDIO_MORE_GAMES as readonly string[]).includes(id) || listedGameIds.get().has(id);
