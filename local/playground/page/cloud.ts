import type { GameFile } from '../model/gameFile.ts';

export interface SavedGame {
  id: string;
  title: string;
  savedAt: string;
}

/** Why the streamer's games can't be reached, in words for them. */
export class CloudFault extends Error {}

/** Where the streamer's games are kept: in the account, at the realtime server. */
export function createCloud(server: string, token: () => Promise<string | null>) {
  const ask = async <Answer>(method: 'GET' | 'POST', path: string, body?: object): Promise<Answer> => {
    const headers = { authorization: `Bearer ${(await token()) ?? ''}`, 'content-type': 'application/json' };
    try {
      const answer = await fetch(`${server}/playground/games${path}`, {
        method,
        headers,
        ...(body && { body: JSON.stringify(body) }),
      });
      if (answer.ok) return (await answer.json()) as Answer;
    } catch {
      // Told below, like every other refusal.
    }
    throw new CloudFault(
      'Your games can’t be reached right now. What you build stays here; try again in a moment.',
    );
  };
  return {
    list: async () => (await ask<{ games: SavedGame[] }>('GET', '')).games,
    open: (id: string) =>
      ask<{ id: string; game: GameFile; isMine: boolean }>('GET', `/${encodeURIComponent(id)}`),
    /** Without an id, or with one that is somebody else's, it becomes a game under another one. */
    save: (id: string | null, game: GameFile) =>
      ask<{ id: string; version: number }>('POST', '', { id, game }),
  };
}

export type Cloud = ReturnType<typeof createCloud>;
