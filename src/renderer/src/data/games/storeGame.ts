import type { GameStatus } from '../launcher/launcherStatus.ts';
import { GAMES_BY_ID } from '../../../../shared/games/games.ts';

/** One game of the store: what the launcher knows of it, under what the web service says. */
export interface StoreGame {
  id: string;
  title: string;
  description: string;
  category: string;
  featured: boolean;
  /** Landscape and portrait pictures. */
  image: string | null;
  verticalImage: string | null;
  /** YYYY-MM-DD */
  releasedAt: string | null;
  isNew: boolean;
  quiet?: true;
  retired?: true;
  status: GameStatus['status'];
  statusMessage: string | null;
}

const GAME_ID = /^[a-z0-9][a-z0-9-]{0,40}$/;
export const isGameId = (raw: unknown): raw is string => typeof raw === 'string' && GAME_ID.test(raw);

type Known = Pick<StoreGame, 'id' | 'quiet' | 'retired'>;

const isQuietGame = (game: Known) => game.quiet === true || GAMES_BY_ID.get(game.id)?.quiet === true;
export const isRetiredGame = (game: Known) =>
  game.retired === true || GAMES_BY_ID.get(game.id)?.retired === true;
export const withoutQuietGames = (games: readonly StoreGame[]) => games.filter((game) => !isQuietGame(game));
export const isGameUnavailable = (game: Pick<StoreGame, 'status'>) => game.status !== 'active';

/** The list itself when nothing in it moves or changes. */
export function sortQuietLast(games: readonly StoreGame[]): readonly StoreGame[] {
  const sorted = [
    ...withoutQuietGames(games),
    ...games
      .filter(isQuietGame)
      .map((game): StoreGame =>
        game.quiet && !game.isNew && !game.featured
          ? game
          : { ...game, quiet: true, isNew: false, featured: false },
      ),
  ];
  return sorted.every((game, index) => game === games[index]) ? games : sorted;
}

/** Newest first, then what has no date, then the quiet ones; equals keep their order. */
export const sortByRelease = (games: readonly StoreGame[]): StoreGame[] =>
  games.toSorted(
    (one, other) =>
      Number(isQuietGame(one)) - Number(isQuietGame(other)) ||
      (other.releasedAt ?? '').localeCompare(one.releasedAt ?? ''),
  );

/** The web service's date if it is one, else the day that the launcher knows. */
export function releaseDateOf(gameId: string, served?: unknown): string | null {
  const isDate =
    typeof served === 'string' &&
    /^\d{4}-\d{2}-\d{2}$/.test(served) &&
    !Number.isNaN(Date.parse(`${served}T00:00:00Z`));
  return isDate ? served : (GAMES_BY_ID.get(gameId)?.releaseDate ?? null);
}

const DAY_MS = 86_400_000;

/** Days count in UTC. Tomorrow's date is within, as it may have begun elsewhere. */
export function isWithinDays(date: string | null, days: number, now = Date.now()): boolean {
  const age = now - Date.parse(`${date}T00:00:00Z`);
  return age < days * DAY_MS && age >= -DAY_MS;
}

export const isNewRelease = (date: string | null, now?: number) => isWithinDays(date, 7, now);

/** "all", "tag:" and a group, or "genre:" and a category. */
export type BrowseFilter = string;

/** How the audience plays. Labels and blurbs are the same in every language. */
const STORE_TAG_GROUPS = [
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
] as const;

const GENRE_BLURBS = new Map([
  ['Action', 'Fast, reflex-driven runs.'],
  ['Arcade', 'Simple controls, high scores.'],
  ['Casual', 'Easy to pick up mid-stream.'],
  ['Party', 'Chat plays along by typing.'],
  ['Puzzle', 'Think it through while chat interferes.'],
]);

const hasTag = (gameId: string, tag: string) => GAMES_BY_ID.get(gameId)?.tags?.includes(tag) === true;

/** The labels of the groups that a game is in. */
export const tagLabelsOf = (gameId: string) =>
  STORE_TAG_GROUPS.filter(({ id }) => hasTag(gameId, id)).map(({ label }) => label);

export function matchesBrowseFilter(game: StoreGame, filter: BrowseFilter): boolean {
  const [kind, name = ''] = filter.split(/:(.*)/s, 2);
  if (kind === 'tag') return hasTag(game.id, name);
  return kind !== 'genre' || game.category === name;
}

export interface BrowseCategory {
  id: BrowseFilter;
  label: string;
  blurb: string;
  count: number;
}

/** The filters that find something: by how the audience plays, then by genre. */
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
