import { useMemo } from 'react';
import {
  ALWAYS_WIDGET_GAMES as ACTION_GAMES_WITHOUT_SCENE,
  NO_WIDGET_GAMES as GAMES_WITHOUT_ACTIONS,
  STUDIO_CORE_GAMES as ALWAYS_SHOWN_GAMES,
  STUDIO_MORE_GAMES as GAMES_SHOWN_IF_AVAILABLE,
} from '../../../../shared/games/gameLists.ts';
import { GAMES_BY_ID } from '../../../../shared/games/games.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredIds } from '../../data/storedText.ts';

const AVAILABLE_GAMES_KEY = 'zl-served-games';

/**
 * Ids of the games that the web service currently lists. The launcher's main window saves them in local
 * storage.
 */
const availableGameIds = createStore<ReadonlySet<string>>(new Set(readStoredIds(AVAILABLE_GAMES_KEY)), () => {
  const handleStorageChange = ({ key }: StorageEvent) => {
    if (key === AVAILABLE_GAMES_KEY) availableGameIds.set(new Set(readStoredIds(AVAILABLE_GAMES_KEY)));
  };
  window.addEventListener('storage', handleStorageChange);
  return () => window.removeEventListener('storage', handleStorageChange);
});

export const useAvailableGameIds = () => useStore(availableGameIds);

/**
 * Ids of the games whose scenes the streamer can edit. The first one is `custom`, the scene that belongs to
 * no game.
 */
export function useEditableSceneGameIds(): readonly string[] {
  const availableIds = useAvailableGameIds();
  return useMemo(() => listEditableSceneGameIds(availableIds), [availableIds]);
}

const listEditableSceneGameIds = (availableIds: ReadonlySet<string>): readonly string[] => [
  ...ALWAYS_SHOWN_GAMES,
  ...GAMES_SHOWN_IF_AVAILABLE.filter((id) => availableIds.has(id)),
];

/** Whether the streamer can edit the scene of this game in Studio. */
export const hasEditableScene = (id: string): boolean =>
  listEditableSceneGameIds(availableGameIds.get()).includes(id);

/** The game's name, as Studio shows it. If the game is unknown, its id. */
export const studioGameLabel = (id: string): string =>
  id === 'playground' ? 'Zanderloop Playground' : (GAMES_BY_ID.get(id)?.title ?? id);

/**
 * Options for a select that chooses a widget's game, sorted by name. Only games with actions that a widget
 * can show or fire are included.
 */
export function useOptionsForWidgetGame(locale: string): readonly { value: string; label: string }[] {
  const sceneGameIds = useEditableSceneGameIds();
  return useMemo(() => {
    const gameIdsWithActions = new Set<string>([...sceneGameIds, ...ACTION_GAMES_WITHOUT_SCENE]);
    for (const gameIdWithoutActions of GAMES_WITHOUT_ACTIONS) gameIdsWithActions.delete(gameIdWithoutActions);
    return [...gameIdsWithActions]
      .map((value) => ({ value, label: studioGameLabel(value) }))
      .toSorted((a, b) => a.label.localeCompare(b.label, locale));
  }, [sceneGameIds, locale]);
}

/**
 * Whether Studio may show things that belong to this game, such as its stickers. Games in
 * `GAMES_SHOWN_IF_AVAILABLE` are hidden while the web service doesn't list them.
 */
export const isGameAvailable = (id: string): boolean =>
  !(GAMES_SHOWN_IF_AVAILABLE as readonly string[]).includes(id) || availableGameIds.get().has(id);
