import type { ChatEvent, FollowEvent, GiftEvent, LikeEvent } from '../../shared/records/live.ts';
import type { LiveSource } from './admissionGate.ts';

/**
 * Somebody who follows the stream without being a part of the show. They hear each event last, and as it arrived; what
 * fails in them costs neither the game nor the next one anything.
 */
export interface LiveListener {
  gift(gift: GiftEvent, source: LiveSource): unknown;
  like(like: LikeEvent, source: LiveSource): unknown;
  /** Once for each viewer of a stream. */
  follow(follow: FollowEvent, source: LiveSource): unknown;
  chat(chat: ChatEvent, source: LiveSource): unknown;
  viewers(viewers: number, source: LiveSource): unknown;
}

/** Tells each of them. */
export function tellListeners(
  listeners: readonly LiveListener[],
  tell: (listener: LiveListener) => unknown,
  report: (error: unknown) => void,
): void {
  for (const listener of listeners) {
    try {
      tell(listener);
    } catch (error) {
      report(error);
    }
  }
}
