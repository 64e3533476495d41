import type { CommunityGameEntry } from '../../../src/shared/records/playground.ts';
import type { Ground, Subject } from '../ground.ts';
import { page } from '../site/sitePages.ts';
import { drawBlockScene } from './blockScene.ts';
import type { PublishedGame } from './publishedGames.ts';

const MOST = 24;
/** By seed: the worlds of one process share them. */
const thumbs = new Map<number, string>();

/** The listing of published Playground games. */
export function communityListing({ signedIn, publishedGames }: Ground) {
  const withThumb = ({ seed, ...game }: PublishedGame): CommunityGameEntry => {
    const thumb = thumbs.get(seed) ?? drawBlockScene(seed);
    thumbs.set(seed, thumb);
    return { ...game, thumb };
  };
  return {
    realtime: {
      'GET /playground/community': signedIn(({ query }) => {
        const text = (query.get('q') ?? '').toLowerCase();
        const from = Number(query.get('cursor') ?? 0);
        const limit = Math.min(MOST, Number(query.get('limit')) || 12);
        const found = publishedGames
          .list()
          .filter(({ title, author = '' }) => `${title} ${author}`.toLowerCase().includes(text))
          .toSorted((one, other) =>
            query.get('sort') === 'new'
              ? (other.publishedAt ?? '').localeCompare(one.publishedAt ?? '')
              : (other.plays ?? 0) - (one.plays ?? 0),
          );
        return {
          json: {
            ok: true,
            games: found.slice(from, from + limit).map(withThumb),
            ...(found.length > from + limit && { next: String(from + limit) }),
          },
        };
      }),
      /** What links to a game open in a browser. */
      'GET /playground/:id': ({ params }) => {
        const game = publishedGames.get(params.id ?? '');
        return game
          ? page(game.title, `${game.blurb ?? ''} By ${game.author ?? '?'}. Open it in the launcher.`)()
          : { status: 404, ...page('Gone', 'This game is no longer here.')() };
      },
    },
    control: {
      /** As the community's team does. Answers whether the game was there. */
      takeDownGame: publishedGames.takeDown,
    },
  } satisfies Subject;
}
