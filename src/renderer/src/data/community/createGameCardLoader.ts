import type { ChatConnection } from './chatConnection.ts';
import { isPlaygroundGameId } from './chatSegments.ts';
import type { ChatContext } from './chatState.ts';
import { parseGameCard } from './chatProtocol.ts';

/** How long to wait before requesting a missing card again, in ms. `gone`: the game no longer exists. */
const RETRY_MS = { gone: 600_000, other: 60_000 };

/** Loads previews of the Playground games whose links are in messages. */
export function createGameCardLoader(
  { state, clock, isOnline }: ChatContext,
  connection: Pick<ChatConnection, 'request'>,
) {
  const retryAllowedAtById = new Map<string, number>();
  return {
    stop: () => retryAllowedAtById.clear(),
    pageApi: {
      async requestCard(id: string): Promise<void> {
        const { proto, cards } = state.get();
        const knownCard = cards[id];
        if (!isPlaygroundGameId(id) || proto < 2 || !isOnline()) return;
        if (
          knownCard !== undefined &&
          !(knownCard === 'missing' && (retryAllowedAtById.get(id) ?? 0) <= clock.now())
        )
          return;
        state.change({ cards: { ...cards, [id]: 'loading' } });
        const response = await connection.request('chat:gameCard', { id });
        if (!response.ok) {
          const isGone = response.code === 'not-found' || response.code === 'invalid';
          retryAllowedAtById.set(id, clock.now() + (isGone ? RETRY_MS.gone : RETRY_MS.other));
        }
        state.change({
          cards: { ...state.get().cards, [id]: response.ok ? parseGameCard(id, response) : 'missing' },
        });
      },
    },
  };
}
