import type { GameStatus } from '../launcher/launcherStatus.ts';
import { GAMES_BY_ID, type GameTag } from '../../../../shared/games/games.ts';

/** A game as the store shows it. */
export interface StoreGame {
  id: string;
  title: string;
  description: string;
  category: string;
  featured: boolean;
  /** Pictures in landscape and portrait format. */
  image: string | null;
  verticalImage: string | null;
  /** A date such as "2026-10-17". */
  releasedAt: string | null;
  isNew: boolean;
  /** The game isn't advertised: it comes last in the store and is never shown as new or featured. */
  quiet?: true;
  /** The game is no longer in the store, but streamers who have installed it can still play it. */
  retired?: true;
  status: GameStatus['status'];
  statusMessage: string | null;
}

const GAME_ID = /^[a-z0-9][a-z0-9-]{0,40}$/;
export const isGameId = (raw: unknown): raw is string => typeof raw === 'string' && GAME_ID.test(raw);

type GameWithFlags = Pick<StoreGame, 'id' | 'quiet' | 'retired'>;

/** Whether the store lists the game without advertising it. */
const isQuietGame = (game: GameWithFlags) => game.quiet === true || GAMES_BY_ID.get(game.id)?.quiet === true;
export const isRetiredGame = (game: GameWithFlags) =>
  game.retired === true || GAMES_BY_ID.get(game.id)?.retired === true;
export const withoutQuietGames = (games: readonly StoreGame[]) => games.filter((game) => !isQuietGame(game));
export const isGameUnavailable = (game: Pick<StoreGame, 'status'>) => game.status !== 'active';

/**
 * Moves games that aren't advertised to the end, and removes their marks "new" and "featured". Returns the
 * same list if nothing changes.
 */
export function sortQuietLast(games: readonly StoreGame[]): readonly StoreGame[] {
  const advertisedGamesFirst = [
    ...withoutQuietGames(games),
    ...games
      .filter(isQuietGame)
      .map((game): StoreGame =>
        game.quiet && !game.isNew && !game.featured
          ? game
          : { ...game, quiet: true, isNew: false, featured: false },
      ),
  ];
  return advertisedGamesFirst.every((game, index) => game === games[index]) ? games : advertisedGamesFirst;
}

/**
 * Sorts games by their release, newest first. Games without a date follow, then those that aren't advertised.
 */
export const sortByRelease = (games: readonly StoreGame[]): StoreGame[] =>
  games.toSorted(
    (first, second) =>
      Number(isQuietGame(first)) - Number(isQuietGame(second)) ||
      (second.releasedAt ?? '').localeCompare(first.releasedAt ?? ''),
  );

/** The release date from the web service. If that isn't a valid date, the one from the launcher's catalog. */
export function releaseDateOf(gameId: string, serverDate?: unknown): string | null {
  const isValidServerDate =
    typeof serverDate === 'string' &&
    /^\d{4}-\d{2}-\d{2}$/.test(serverDate) &&
    !Number.isNaN(Date.parse(`${serverDate}T00:00:00Z`));
  return isValidServerDate ? serverDate : (GAMES_BY_ID.get(gameId)?.releaseDate ?? null);
}

const DAY_MS = 86_400_000;

/**
 * Whether a date is less than `days` days ago. Dates count from midnight UTC. Tomorrow's date is accepted
 * too, because that day has already begun in some time zones.
 */
export function isWithinDays(date: string | null, days: number, now = Date.now()): boolean {
  const ageMs = now - Date.parse(`${date}T00:00:00Z`);
  return ageMs < days * DAY_MS && ageMs >= -DAY_MS;
}

export const isNewRelease = (date: string | null, now?: number) => isWithinDays(date, 7, now);

/** "all", a group such as "tag:team-battle", or a genre such as "genre:Puzzle". */
export type BrowseFilterId = string;

/** Groups of games by the way in which viewers take part. Their texts aren't translated. */
const STORE_TAG_GROUPS: readonly { id: GameTag; label: string; blurb: string }[] = [
  {
    id: 'team-battle',
    label: 'Team Battle',
    blurb: 'Your audience splits into two sides and gifts against each other — every gift has a team.',
  },
  {
    id: 'help-or-sabotage',
    label: 'Help or Sabotage',
    blurb: 'Gifts push both ways. Viewers choose to lift you up or drag you back down.',
  },
  {
    id: 'all-out-chaos',
    label: 'All-Out Chaos',
    blurb: 'Nearly every gift is an attack. You survive it — chat is not on your side.',
  },
  {
    id: 'hands-free',
    label: 'Hands-Free',
    blurb:
      'Hands off the keyboard and talk to chat: viewers run these games with gifts, or Autoplay drives for you.',
  },
];

const GENRE_BLURBS = new Map([
  ['Action', 'Fast, reflex-driven runs.'],
  ['Arcade', 'Simple controls, high scores.'],
  ['Casual', 'Easy to pick up mid-stream.'],
  ['Party', 'Chat plays along by typing.'],
  ['Puzzle', 'Think it through while chat interferes.'],
]);

const hasTag = (gameId: string, tag: string) =>
  GAMES_BY_ID.get(gameId)?.tags?.some((gameTag) => gameTag === tag) === true;

/** The names of the groups to which a game belongs. */
export const getTagLabels = (gameId: string) =>
  STORE_TAG_GROUPS.filter(({ id }) => hasTag(gameId, id)).map(({ label }) => label);

export function matchesBrowseFilter(game: StoreGame, filter: BrowseFilterId): boolean {
  const [kind, name = ''] = filter.split(/:(.*)/s, 2);
  if (kind === 'tag') return hasTag(game.id, name);
  return kind !== 'genre' || game.category === name;
}

/** A filter for the store, with the number of games that it finds. */
export interface BrowseCategory {
  id: BrowseFilterId;
  label: string;
  blurb: string;
  count: number;
}

/** All filters that find at least one game: first the groups, then the genres. */
export function browseCategoriesOf(games: readonly StoreGame[]): BrowseCategory[] {
  const genres = [...new Set(games.map(({ category }) => category))].filter(Boolean).toSorted();
  return [
    ...STORE_TAG_GROUPS.map(({ id, label, blurb }) => ({ id: `tag:${id}`, label, blurb })),
    ...genres.map((genre) => ({ id: `genre:${genre}`, label: genre, blurb: GENRE_BLURBS.get(genre) ?? '' })),
  ]
    .map((category) => ({
      ...category,
      count: games.filter((game) => matchesBrowseFilter(game, category.id)).length,
    }))
    .filter(({ count }) => count > 0);
}
