import type { GameFile } from '../model/gameFile.ts';

export interface SavedGame {
  id: string;
  title: string;
  savedAt: string;
}

/** The saved games can't be loaded or saved. The message is for the streamer. */
export class GameStorageError extends Error {}

/** Loads and saves the streamer's Playground games. The realtime server stores them for the account. */
export function createGameStorage(server: string, getToken: () => Promise<string | null>) {
  const sendRequest = async <Result>(
    method: 'GET' | 'POST',
    path: string,
    body?: object,
  ): Promise<Result> => {
    const headers = {
      authorization: `Bearer ${(await getToken()) ?? ''}`,
      'content-type': 'application/json',
    };
    try {
      const response = await fetch(`${server}/playground/games${path}`, {
        method,
        headers,
        ...(body && { body: JSON.stringify(body) }),
      });
      if (response.ok) return (await response.json()) as Result;
    } catch {
      // If the server can't be reached, throw the same error as for a failed response, see below.
    }
    throw new GameStorageError(
      'Your games can’t be reached right now. What you build stays here; try again in a moment.',
    );
  };
  return {
    list: async () => (await sendRequest<{ games: SavedGame[] }>('GET', '')).games,
    open: (id: string) =>
      sendRequest<{ id: string; game: GameFile; isMine: boolean }>('GET', `/${encodeURIComponent(id)}`),
    /**
     * Saves a game. If `id` is null or belongs to another account's game, it is saved as a new game with a
     * new id.
     */
    save: (id: string | null, game: GameFile) =>
      sendRequest<{ id: string; version: number }>('POST', '', { id, game }),
  };
}

export type GameStorage = ReturnType<typeof createGameStorage>;
