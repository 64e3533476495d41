import { gameFromTemplate, TEMPLATES } from '../../playground/model/templates.ts';
import type { GameFile } from '../../playground/model/gameFile.ts';
import type { Ground, Subject } from '../ground.ts';
import { fieldsOf } from '../../../src/shared/fields.ts';

interface SavedGame {
  owner: string;
  game: GameFile;
  version: number;
  savedAt: number;
}

/** What streamers build in the practice Playground, by account; published ones can be opened by everybody. */
export function savedGames({ signedIn, publishedGames, store, now }: Ground) {
  const games = store.map<SavedGame>('playground-games');

  /** Those of the listing were never built: each is a template under its own name. */
  const published = (id: string): GameFile | null => {
    const listed = publishedGames.get(id);
    const template = listed && TEMPLATES[listed.seed % TEMPLATES.length];
    return template
      ? { ...gameFromTemplate(template), title: listed.title, blurb: listed.blurb ?? '' }
      : null;
  };
  const notFound = { status: 404, json: { error: 'There is no such game' } };

  return {
    realtime: {
      'GET /playground/games': signedIn((_call, { id: owner }) => ({
        json: {
          games: [...games]
            .filter(([, saved]) => saved.owner === owner)
            .toSorted(([, one], [, other]) => other.savedAt - one.savedAt)
            .map(([id, { game, savedAt }]) => ({
              id,
              title: game.title,
              savedAt: new Date(savedAt).toISOString(),
            })),
        },
      })),
      'GET /playground/games/:id': signedIn(({ params: { id = '' } }, { id: owner }) => {
        const saved = games.get(id);
        if (saved && saved.owner === owner) return { json: { id, game: saved.game, isMine: true } };
        const game = published(id);
        return game ? { json: { id, game, isMine: false } } : notFound;
      }),
      'POST /playground/games': signedIn(({ json }, { id: owner }) => {
        const { id: wanted, game } = fieldsOf(json);
        const known = typeof wanted === 'string' ? games.get(wanted) : undefined;
        const isMine = known ? known.owner === owner : /^my-[\w-]{1,37}$/.test(String(wanted));
        const id = isMine ? String(wanted) : `my-${(games.size + 1).toString(36)}-${now().toString(36)}`;
        const version = isMine && known ? known.version + 1 : 1;
        games.set(id, { owner, game: game as GameFile, version, savedAt: now() });
        store.save();
        return { json: { id, version } };
      }),
    },
  } satisfies Subject;
}
