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

const OFFERED_GAMES_KEY = 'zl-served-games';

/**
 * Ids of the games that the web service currently lists. The launcher's main window saves them in local
 * storage.
 */
const offeredGameIds = createStore<ReadonlySet<string>>(new Set(readStoredIds(OFFERED_GAMES_KEY)), () => {
  const handleStorageChange = ({ key }: StorageEvent) => {
    if (key === OFFERED_GAMES_KEY) offeredGameIds.set(new Set(readStoredIds(OFFERED_GAMES_KEY)));
  };
  window.addEventListener('storage', handleStorageChange);
  return () => window.removeEventListener('storage', handleStorageChange);
});

export const useOfferedGameIds = () => useStore(offeredGameIds);

/**
 * Ids of the games whose scenes the streamer can edit. The first one is `custom`, the scene that belongs to
 * no game.
 */
export function useSceneGameIds(): readonly string[] {
  const offeredIds = useOfferedGameIds();
  return useMemo(() => listSceneGameIds(offeredIds), [offeredIds]);
}

const listSceneGameIds = (offeredIds: ReadonlySet<string>): readonly string[] => [
  ...STUDIO_CORE_GAMES,
  ...STUDIO_MORE_GAMES.filter((id) => offeredIds.has(id)),
];

/** Whether the streamer can edit the scene of this game in Studio. */
export const hasEditableScene = (id: string): boolean => listSceneGameIds(offeredGameIds.get()).includes(id);

/** The game's name, as Studio shows it. If the game is unknown, its id. */
export const studioGameLabel = (id: string): string =>
  id === 'playground' ? 'Zanderloop Playground' : (GAMES_BY_ID.get(id)?.title ?? id);

/**
 * Options for a select that chooses a widget's game, sorted by name. Only games with actions that a widget
 * can show or fire are included.
 */
export function useWidgetGameOptions(locale: string): readonly { value: string; label: string }[] {
  const sceneGameIds = useSceneGameIds();
  return useMemo(() => {
    const widgetGameIds = new Set<string>([...sceneGameIds, ...ALWAYS_WIDGET_GAMES]);
    for (const gameIdWithoutActions of NO_WIDGET_GAMES) widgetGameIds.delete(gameIdWithoutActions);
    return [...widgetGameIds]
      .map((value) => ({ value, label: studioGameLabel(value) }))
      .toSorted((a, b) => a.label.localeCompare(b.label, locale));
  }, [sceneGameIds, locale]);
}

/**
 * Whether Studio may show things that belong to this game, such as its stickers. Games in `STUDIO_MORE_GAMES`
 * are hidden while the web service doesn't list them.
 */
export const isGameAvailable = (id: string): boolean =>
  !(STUDIO_MORE_GAMES as readonly string[]).includes(id) || offeredGameIds.get().has(id);
