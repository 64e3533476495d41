import type { ChatCore } from './chatState.ts';
import type { BanTerms } from './chatProtocol.ts';

/** Timers know no longer wait. */
const LONGEST_WAIT_MS = 2_147_000_000;

export type ApplyBan = (ban: BanTerms | null) => void;

/** The streamer's own ban; one with an end lifts itself. */
export function createApplyBan({ state, clock }: ChatCore): ApplyBan {
  let stopWaiting = () => {};
  return (ban) => {
    stopWaiting();
    const left = ban?.until ? Date.parse(ban.until) - clock.now() : Infinity;
    const isOver = ban !== null && !(left > 0);
    if (ban?.until && !isOver) {
      stopWaiting = clock.after(Math.min(left, LONGEST_WAIT_MS), () => state.change({ ban: null }));
    }
    state.change({ ban: isOver ? null : ban });
  };
}
