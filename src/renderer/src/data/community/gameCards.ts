/*
 * Requests the card of a linked game on demand and keeps its progress in the shared state, from
 * 'loading' to the parsed card or 'missing'.
 */
import type { ChatConnection } from './chatConnection.ts';
import { isGameCardId } from './chatSegments.ts';
import type { ChatCore } from './chatState.ts';
import { parseGameCard } from './chatProtocol.ts';

const RETRY_MS = { gone: 600_000, other: 60_000 };

/** The cards of games that somebody has linked. */
export function createGameCards({ state, clock, isOnline }: ChatCore, line: Pick<ChatConnection, 'request'>) {
  const retryAt = new Map<string, number>();
  return {
    stop: () => retryAt.clear(),
    forPages: {
      async requestCard(id: string): Promise<void> {
        const { proto, cards } = state.get();
        const known = cards[id];
        if (!isGameCardId(id) || proto < 2 || !isOnline()) return;
        // A card that is loading or loaded isn't requested again. A missing one waits: after
        // 'not-found' at 1_000_000, the next request is possible from 1_600_000.
        if (known !== undefined && !(known === 'missing' && (retryAt.get(id) ?? 0) <= clock.now())) return;
        state.change({ cards: { ...cards, [id]: 'loading' } });
        const answer = await line.request('chat:gameCard', { id });
        if (!answer.ok) {
          const isGone = answer.code === 'not-found' || answer.code === 'invalid';
          retryAt.set(id, clock.now() + (isGone ? RETRY_MS.gone : RETRY_MS.other));
        }
        // Reads the cards again, since other requests may have changed them meanwhile and the
        // earlier copy would undo that.
        state.change({
          cards: { ...state.get().cards, [id]: answer.ok ? parseGameCard(id, answer) : 'missing' },
        });
      },
    },
  };
}
