import type { CommunityGameEntry } from '../../../src/shared/records/playground.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { createPageHandler } from '../site/sitePages.ts';
import { drawThumbnail } from './gameThumbnail.ts';
import type { PublishedGame } from './publishedGames.ts';

const MAX_PAGE_SIZE = 24;
/** Thumbnails by seed, drawn only once for all local services of this process. */
const thumbnails = new Map<number, string>();

/** The listing of published Playground games, with search and pages. */
export function createPublishedGamesService({ requireAccount, publishedGames }: LocalServicesContext) {
  const addThumbnail = ({ seed, ...game }: PublishedGame): CommunityGameEntry => {
    const thumb = thumbnails.get(seed) ?? drawThumbnail(seed);
    thumbnails.set(seed, thumb);
    return { ...game, thumb };
  };
  return {
    realtimeRoutes: {
      'GET /playground/community': requireAccount(({ query }) => {
        const searchText = (query.get('q') ?? '').toLowerCase();
        const firstIndex = Number(query.get('cursor') ?? 0);
        const limit = Math.min(MAX_PAGE_SIZE, Number(query.get('limit')) || 12);
        const matchingGames = publishedGames
          .list()
          .filter(({ title, author = '' }) => `${title} ${author}`.toLowerCase().includes(searchText))
          .toSorted((a, b) =>
            query.get('sort') === 'new'
              ? (b.publishedAt ?? '').localeCompare(a.publishedAt ?? '')
              : (b.plays ?? 0) - (a.plays ?? 0),
          );
        return {
          json: {
            ok: true,
            games: matchingGames.slice(firstIndex, firstIndex + limit).map(addThumbnail),
            ...(matchingGames.length > firstIndex + limit && { next: String(firstIndex + limit) }),
          },
        };
      }),
      /** The page that a link to a game opens in the browser. */
      'GET /playground/:id': ({ params }) => {
        const game = publishedGames.get(params.id ?? '');
        return game
          ? createPageHandler(
              game.title,
              `${game.blurb ?? ''} By ${game.author ?? '?'}. Open it in the launcher.`,
            )()
          : { status: 404, ...createPageHandler('Gone', 'This game is no longer here.')() };
      },
    },
    testControls: {
      /** Removes a published game, as a moderator would. Returns whether it was published. */
      takeDownGame: publishedGames.takeDown,
    },
  } satisfies ServiceFeature;
}
