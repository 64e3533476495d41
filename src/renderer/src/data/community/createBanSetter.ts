import type { ChatContext } from './chatState.ts';
import type { BanDetails } from './chatProtocol.ts';

/** The longest delay that `setTimeout` supports. */
const MAX_TIMER_MS = 2_147_000_000;

/** Sets or removes the streamer's ban. */
export type BanSetter = (ban: BanDetails | null) => void;

/** Returns a function that applies the streamer's ban. When a ban's time is over, it is removed. */
export function createBanSetter({ state, clock }: ChatContext): BanSetter {
  let cancelExpiry = () => {};
  return (ban) => {
    cancelExpiry();
    const remainingMs = ban?.until ? Date.parse(ban.until) - clock.now() : Infinity;
    const isOver = ban !== null && !(remainingMs > 0);
    if (ban?.until && !isOver) {
      cancelExpiry = clock.after(Math.min(remainingMs, MAX_TIMER_MS), () => state.change({ ban: null }));
    }
    state.change({ ban: isOver ? null : ban });
  };
}
