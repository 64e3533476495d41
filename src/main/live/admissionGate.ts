import type { GiftEvent } from '../../shared/records/live.ts';

/** The launcher's own connection, or the realtime server's relay. */
export type LiveSource = 'local' | 'server';

const DEDUPE_MS = 600_000;
const MAX_KEYS = 4_000;

/** Decides which source's events pass, and lets a gift that both sources deliver pass once. */
export interface AdmissionGate {
  readonly active: LiveSource | null;
  setActive(source: LiveSource | null): void;
  admit(source: LiveSource, kind: 'like' | 'follow' | 'chat' | 'viewers' | 'directive'): boolean;
  admit(source: LiveSource, kind: 'gift', gift: GiftEvent): boolean;
  /** Whether a gift has passed, however long ago; true also for one without an id, which no copy can be told from. */
  knows(gift: GiftEvent): boolean;
  /** Lets neither this gift nor a copy of it pass. */
  leaveOut(gift: GiftEvent): void;
}

function giftKey({ msgId, count, repeatEnd }: GiftEvent): string | null {
  return msgId ? `${msgId}|${Math.max(1, Number(count) || 1)}|${repeatEnd ? 1 : 0}` : null;
}

export function createAdmissionGate({
  now,
  drainMs = 10_000,
}: {
  now: () => number;
  /** For so long after a switch, gifts of the source before it still pass. */
  drainMs?: number;
}): AdmissionGate {
  let active: LiveSource | null = null;
  let previous: LiveSource | null = null;
  let switchedAt = -Infinity;
  /** When each gift passed, the oldest first. */
  const seen = new Map<string, number>();

  function admitGift(source: LiveSource, gift: GiftEvent): boolean {
    const at = now();
    const isAllowed = source === active || (source === previous && at - switchedAt < drainMs);
    const key = giftKey(gift);
    if (key === null) return isAllowed;
    if (at - (seen.get(key) ?? -Infinity) < DEDUPE_MS) return false;
    // Not remembered: the same gift may still come from the active source.
    if (!isAllowed) return false;
    remember(key, at);
    return true;
  }

  function remember(key: string, at: number): void {
    seen.delete(key);
    seen.set(key, at);
    // However long ago the oldest passed: every connect brings the last gifts of the room again.
    if (seen.size > MAX_KEYS) seen.delete(seen.keys().next().value ?? '');
  }

  return {
    get active() {
      return active;
    },
    setActive(source) {
      if (source === active) return;
      previous = source === null ? null : active;
      switchedAt = now();
      active = source;
    },
    admit: (source: LiveSource, kind: string, gift?: GiftEvent) =>
      kind === 'gift' && gift ? admitGift(source, gift) : source === active,
    knows(gift) {
      const key = giftKey(gift);
      return key === null || seen.has(key);
    },
    leaveOut(gift) {
      const key = giftKey(gift);
      if (key !== null) remember(key, now());
    },
  };
}
