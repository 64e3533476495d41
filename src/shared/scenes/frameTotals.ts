import { type HostMessage, isBridgeMessage } from './frameMessages.ts';

type Tell = (message: HostMessage) => void;

/** On a busy computer a page may take its time: without its answer, all that viewers have given is gone from it. ms */
const ANSWER_MS = 60_000;
/** More than that come in while a page loads only when it never will. */
const EVENTS_MOST = 10_000;

interface Change {
  totals?: unknown;
  /** What has come since the old page was asked: it is for the new one */
  events: HostMessage[];
  /** Puts the new page there; undefined once it has */
  go: (() => void) | undefined;
}

export interface FrameTotals {
  /** An element is to get another page. `go` puts it there: at once, or when the old one has told what it has counted */
  change(id: string, tell: Tell, go: () => void): void;
  /** Hands a page an event, or keeps it for the page that follows */
  forward(id: string, message: HostMessage, tell: Tell): void;
  /** Takes what an element's page has posted */
  hear(id: string, data: unknown, tell: Tell): void;
  /** The element is gone: if it comes back, it begins anew */
  forget(id: string): void;
}

/**
 * A widget whose settings change is another page. What the old one has counted goes on in the new one, and what comes
 * in between is counted there. Nothing is stored: a page that loads again by itself begins anew.
 */
export function createFrameTotals(later: (ms: number, step: () => void) => void): FrameTotals {
  const counting = new Set<string>();
  const changes = new Map<string, Change>();

  const put = (change: Change) => {
    const { go } = change;
    change.go = undefined;
    go?.();
  };

  return {
    change(id, tell, go) {
      const last = changes.get(id);
      // Who has asked puts the newest page there. One that hasn't begun to count can go at once.
      if (last?.go) return;
      if (last || !counting.has(id)) return go();
      const change: Change = { events: [], go };
      changes.set(id, change);
      counting.delete(id);
      tell({ __zl: 'askTotals', leaves: true });
      later(ANSWER_MS, () => put(change));
    },
    forward(id, message, tell) {
      const change = changes.get(id);
      if (!change) return tell(message);
      change.events.push(message);
      if (change.events.length > EVENTS_MOST) change.events.shift();
    },
    hear(id, data, tell) {
      if (!isBridgeMessage(data)) return;
      const change = changes.get(id);
      if (data.__zl === 'totals' && change?.go) {
        change.totals = data.totals;
        put(change);
      } else if (data.__zl === 'counting' && !change?.go) {
        counting.add(id);
        changes.delete(id);
        if (change?.totals !== undefined) tell({ __zl: 'goOn', totals: change.totals });
        for (const event of change?.events ?? []) tell(event);
      }
    },
    forget(id) {
      const change = changes.get(id);
      if (change) change.go = undefined;
      counting.delete(id);
      changes.delete(id);
    },
  };
}
