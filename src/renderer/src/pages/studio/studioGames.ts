import { useMemo } from 'react';
import {
  ALWAYS_WIDGET_GAMES as ACTION_GAMES_WITHOUT_SCENE,
  NO_WIDGET_GAMES as GAMES_WITHOUT_ACTIONS,
  STUDIO_CORE_GAMES as GAMES_WITH_SCENE,
  STUDIO_MORE_GAMES as GAMES_WITH_SCENE_IF_PUBLISHED,
} from '../../../../shared/games/gameLists.ts';
import { GAMES_BY_ID } from '../../../../shared/games/games.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredIds } from '../../data/storedText.ts';

const PUBLISHED_GAMES_KEY = 'zl-served-games';

/**
 * Ids of the games that the web service currently lists. The launcher's main window saves them in local
 * storage.
 */
const publishedGameIds = createStore<ReadonlySet<string>>(new Set(readStoredIds(PUBLISHED_GAMES_KEY)), () => {
  const handleStorageChange = ({ key }: StorageEvent) => {
    if (key === PUBLISHED_GAMES_KEY) publishedGameIds.set(new Set(readStoredIds(PUBLISHED_GAMES_KEY)));
  };
  window.addEventListener('storage', handleStorageChange);
  return () => window.removeEventListener('storage', handleStorageChange);
});

export const usePublishedGameIds = () => useStore(publishedGameIds);

/**
 * Ids of the games whose scenes the streamer can edit. The first one is `custom`, the scene that belongs to
 * no game.
 */
export function useGameIdsWithScene(): readonly string[] {
  const publishedIds = usePublishedGameIds();
  return useMemo(() => listGameIdsWithScene(publishedIds), [publishedIds]);
}

const listGameIdsWithScene = (publishedIds: ReadonlySet<string>): readonly string[] => [
  ...GAMES_WITH_SCENE,
  ...GAMES_WITH_SCENE_IF_PUBLISHED.filter((id) => publishedIds.has(id)),
];

/** Whether the streamer can edit the scene of this game in Studio. */
export const hasScene = (id: string): boolean => listGameIdsWithScene(publishedGameIds.get()).includes(id);

/** The game's name, as Studio shows it. If the game is unknown, its id. */
export const studioGameLabel = (id: string): string =>
  id === 'playground' ? 'Zanderloop Playground' : (GAMES_BY_ID.get(id)?.title ?? id);

/**
 * Options for a select that chooses a widget's game, sorted by name. Only games with actions that a widget
 * can show or fire are included.
 */
export function useGameOptionsForWidgets(locale: string): readonly { value: string; label: string }[] {
  const gameIdsWithScene = useGameIdsWithScene();
  return useMemo(() => {
    const gameIdsWithActions = new Set<string>([...gameIdsWithScene, ...ACTION_GAMES_WITHOUT_SCENE]);
    for (const gameIdWithoutActions of GAMES_WITHOUT_ACTIONS) gameIdsWithActions.delete(gameIdWithoutActions);
    return [...gameIdsWithActions]
      .map((value) => ({ value, label: studioGameLabel(value) }))
      .toSorted((a, b) => a.label.localeCompare(b.label, locale));
  }, [gameIdsWithScene, locale]);
}

/**
 * Whether Studio may show things that belong to this game, such as its stickers. Games in
 * `GAMES_WITH_SCENE_IF_PUBLISHED` are hidden while the web service doesn't list them.
 */
export const isGameVisibleInStudio = (id: string): boolean =>
  !GAMES_WITH_SCENE_IF_PUBLISHED.includes(id) || publishedGameIds.get().has(id);
