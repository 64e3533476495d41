/*
 * Lets an account list, open and save Playground games, all held in one stored map keyed by game
 * id. Opening a game looks first for the caller's own saved copy and then for a published game
 * with that id. Somebody else's saved game therefore gives the same 404 as an id that doesn't
 * exist. Saving either overwrites the caller's own game or creates a new entry, and returns the id
 * under which the game is now stored.
 */
import { createGameFromTemplate, TEMPLATES } from '../../playground/model/templates.ts';
import type { GameFile } from '../../playground/model/gameFile.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { asRecord } from '../../../src/shared/fields.ts';

/**
 * `version` starts at 1 and grows by one each time the owner overwrites the game. `savedAt` is in
 * ms, and the list is sorted by it, newest first.
 */
interface SavedGame {
  owner: string;
  game: GameFile;
  version: number;
  savedAt: number;
}

/**
 * The Playground games that streamers have built. Only their owner can open them. Published games can be
 * opened by everybody.
 */
export function createSavedGamesService({
  requireAccount,
  publishedGames,
  store,
  now,
}: LocalServicesContext) {
  const games = store.getMap<SavedGame>('playground-games');

  /**
   * Returns a published game. The simulated listing stores only titles and pictures, so the game itself is
   * one of the templates, with the published title.
   */
  const openPublishedGame = (id: string): GameFile | null => {
    // The remainder keeps the index inside the list: with 5 templates, a seed of 12 would pick
    // index 2. An unknown id leaves `template` undefined, so the result is null.
    const publishedGame = publishedGames.get(id);
    const template = publishedGame && TEMPLATES[publishedGame.seed % TEMPLATES.length];
    return template
      ? { ...createGameFromTemplate(template), title: publishedGame.title, blurb: publishedGame.blurb ?? '' }
      : null;
  };
  const notFound = { status: 404, json: { error: 'There is no such game' } };

  return {
    realtimeRoutes: {
      'GET /playground/games': requireAccount((_request, { id: owner }) => ({
        json: {
          games: [...games]
            .filter(([, saved]) => saved.owner === owner)
            .toSorted(([, a], [, b]) => b.savedAt - a.savedAt)
            .map(([id, { game, savedAt }]) => ({
              id,
              title: game.title,
              savedAt: new Date(savedAt).toISOString(),
            })),
        },
      })),
      'GET /playground/games/:id': requireAccount(({ params: { id = '' } }, { id: owner }) => {
        const saved = games.get(id);
        // The owner must match here, because the map holds the games of all accounts.
        if (saved && saved.owner === owner) return { json: { id, game: saved.game, isMine: true } };
        const game = openPublishedGame(id);
        return game ? { json: { id, game, isMine: false } } : notFound;
      }),
      'POST /playground/games': requireAccount(({ json }, { id: owner }) => {
        const { id: requestedId, game } = asRecord(json);
        const savedGame = typeof requestedId === 'string' ? games.get(requestedId) : undefined;
        // An id already in use counts only if the caller owns that game. An unused id is accepted
        // if it is "my-" plus 1 to 37 word characters or hyphens, so 40 characters at most.
        const isMine = savedGame ? savedGame.owner === owner : /^my-[\w-]{1,37}$/.test(String(requestedId));
        // Otherwise the game gets a new id, so saving somebody else's game makes a separate copy
        // and leaves theirs untouched. The first part is the next count in base 36: with 35 games
        // stored it is "10".
        const id = isMine ? String(requestedId) : `my-${(games.size + 1).toString(36)}-${now().toString(36)}`;
        const version = isMine && savedGame ? savedGame.version + 1 : 1;
        games.set(id, { owner, game: game as GameFile, version, savedAt: now() });
        store.save();
        return { json: { id, version } };
      }),
    },
  } satisfies ServiceFeature;
}
