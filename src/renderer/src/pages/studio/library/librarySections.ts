import type { AssetLibraryEntry } from '../../../../../shared/records/studio.ts';
import { widgetThumbSizes } from '../../../../../shared/widgets/thumbSizes.ts';
import type { IconName } from '../../../icons/Icon.tsx';
import type { Message } from '../../../i18n/index.ts';
import { studioGameLabel } from '../studioGames.ts';
import { SCENE_WITHOUT_GAME } from '../studioNavigation.ts';
import { toSearchText } from '../../../data/toSearchText.ts';

/** The groups by which the library can be filtered, with their icons. */
export const LIBRARY_GROUP_ICONS = {
  all: 'library',
  goals: 'chart',
  alerts: 'megaphone',
  viewers: 'users',
  stats: 'diamond',
  play: 'wheel',
  text: 'sparkles',
  game: 'play',
} as const satisfies Readonly<Record<string, IconName>>;
export type LibraryGroup = keyof typeof LIBRARY_GROUP_ICONS;

export const LIBRARY_GROUP_IDS = Object.keys(LIBRARY_GROUP_ICONS) as LibraryGroup[];

export interface LibrarySection {
  id: string;
  /** Missing if a group is selected, because then there is only one section. */
  title?: Message;
  icon: IconName;
  entries: readonly AssetLibraryEntry[];
}

/** Overlays of games are a group of their own. The other widgets are grouped by their topic. */
export const getLibraryGroupOfWidget = ({
  section: origin,
  group: topic = 'stats',
}: AssetLibraryEntry): LibraryGroup => (origin === 'game' ? 'game' : topic);

const getGameIds = ({ gameIds, gameId }: AssetLibraryEntry) => gameIds ?? (gameId ? [gameId] : []);

export const belongsToGame = (entry: AssetLibraryEntry, gameId: string): boolean =>
  entry.section === 'game' && gameId !== SCENE_WITHOUT_GAME && getGameIds(entry).includes(gameId);

/** The names of the games that have this widget. The name of the game `firstGameId` comes first. */
export function getGameLabels(entry: AssetLibraryEntry, firstGameId = ''): readonly string[] {
  const gameIds = getGameIds(entry);
  const gameLabels = entry.gameLabels ?? (entry.gameLabel ? [entry.gameLabel] : []);
  const currentGameLabel = gameLabels[gameIds.indexOf(firstGameId)];
  return currentGameLabel === undefined
    ? gameLabels
    : [currentGameLabel, ...gameLabels.filter((label) => label !== currentGameLabel)];
}

/** Returns a short text for the games that have this widget, such as "Cube Meld +1". */
export function getGameBadge(entry: AssetLibraryEntry, gameId: string): string {
  const [firstLabel = '', ...otherLabels] = getGameLabels(entry, gameId);
  return otherLabels.length > 0 ? `${firstLabel} +${otherLabels.length}` : firstLabel;
}

/** Joins names in the given language, such as "A, B, or C". */
export function formatGameList(gameLabels: readonly string[], locale: string): string {
  if (gameLabels.length < 2) return gameLabels[0] ?? '';
  try {
    return new Intl.ListFormat(locale, { type: 'disjunction' }).format(gameLabels);
  } catch {
    return gameLabels.join(' / ');
  }
}

/**
 * The width of an entry's thumbnail divided by its height. It is known before the picture has loaded, so the
 * tile gets its final size at once.
 */
export function thumbAspect({ thumb, width, height }: AssetLibraryEntry): number {
  const name = thumb.replace(/^.*\//, '').replace(/\.png$/, '');
  const [thumbnailWidth, thumbnailHeight] = (Object.hasOwn(widgetThumbSizes, name) &&
    widgetThumbSizes[name]) || [width, height];
  return thumbnailWidth / thumbnailHeight || 1;
}

export function searchEntries(
  entries: readonly AssetLibraryEntry[],
  typedQuery: string,
): readonly AssetLibraryEntry[] {
  const query = toSearchText(typedQuery.trim());
  if (query === '') return entries;
  return entries.filter((entry) =>
    [entry.name, entry.desc ?? '', ...getGameLabels(entry)].some((text) =>
      toSearchText(text).includes(query),
    ),
  );
}

/** Groups the entries into the sections of the library. Empty sections are left out. */
export function librarySections(
  matchingEntries: readonly AssetLibraryEntry[],
  group: LibraryGroup,
  sceneGame: string,
): readonly LibrarySection[] {
  const isOfSceneGame = (entry: AssetLibraryEntry) => belongsToGame(entry, sceneGame);
  if (group !== 'all') {
    const entries = matchingEntries.filter((entry) => getLibraryGroupOfWidget(entry) === group);
    const sortedEntries = [
      ...entries.filter(isOfSceneGame),
      ...entries.filter((entry) => !isOfSceneGame(entry)),
    ];
    return sortedEntries.length > 0
      ? [{ id: group, icon: LIBRARY_GROUP_ICONS[group], entries: sortedEntries }]
      : [];
  }
  const sceneEntries = matchingEntries.filter(isOfSceneGame);
  const otherGameEntries = matchingEntries.filter(
    (entry) => entry.section === 'game' && !isOfSceneGame(entry),
  );
  const sections: LibrarySection[] = [
    {
      id: 'scene',
      title: { key: 'studio.library.sections.forGame', values: { game: studioGameLabel(sceneGame) } },
      icon: 'play',
      entries: sceneEntries,
    },
    ...LIBRARY_GROUP_IDS.filter((id) => id !== 'all' && id !== 'game').map((id) => ({
      id,
      title: { key: `studio.library.groups.${id}` } as const,
      icon: LIBRARY_GROUP_ICONS[id],
      entries: matchingEntries.filter((entry) => getLibraryGroupOfWidget(entry) === id),
    })),
    {
      id: 'other-games',
      title: {
        key: sceneEntries.length > 0 ? 'studio.library.sections.otherGames' : 'studio.library.groups.game',
      },
      icon: 'cube',
      entries: otherGameEntries,
    },
  ];
  return sections.filter(({ entries }) => entries.length > 0);
}
