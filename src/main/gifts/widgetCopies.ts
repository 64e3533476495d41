import type { WidgetFireReply } from '../../shared/records/actions.ts';

/** A copy that is still there says so within this time, also on a computer that is busy with a game. ms */
const ANSWER_MS = 3_500;
/** After a computer has stood still for a moment, whoever asks again may be heard before whoever has to answer. */
const ASKS = 3;
/** No copy asks for the same outcome for longer. ms */
const ASKING_MS = 60_000;

interface Copy {
  id: string;
  since: number;
  heardAt: number;
}

export interface WidgetCopies {
  /** A copy has spoken, which has counted for so long; 0 for one that lets all others go first. */
  note(widget: string, id: string, countedMs: number): void;
  /** Null when the game acts for this copy; otherwise what widgets are to hear for now. */
  ask(widget: string, id: string, key: string): WidgetFireReply | null;
}

/**
 * Copies of a widget that have opened at different times don't stand at the same total, and the game would act for each
 * of them. It acts for the one that has counted longest; when that has gone, for the next.
 */
export function createWidgetCopies(now: () => number): WidgetCopies {
  const widgets = new Map<string, Map<string, Copy>>();
  /** Since when and how often a younger copy has asked for an outcome, the oldest first. */
  const asked = new Map<string, { since: number; times: number }>();

  const noteAsked = (key: string) => {
    const at = now();
    for (const [old, { since }] of asked) {
      if (at - since < ASKING_MS) break;
      asked.delete(old);
    }
    const { since = at, times = 0 } = asked.get(key) ?? {};
    const noted = { since, times: times + 1 };
    asked.set(key, noted);
    return noted;
  };

  return {
    note(widget, id, countedMs) {
      const copies = widgets.get(widget) ?? new Map<string, Copy>();
      widgets.set(widget, copies);
      // A bad line makes a copy no younger: among themselves they never change places.
      const since = countedMs > 0 ? Math.min(now() - countedMs, copies.get(id)?.since ?? Infinity) : Infinity;
      copies.set(id, { id, since, heardAt: now() });
    },
    ask(widget, id, key) {
      const copies = widgets.get(widget);
      const own = copies?.get(id);
      if (!copies || !own) return null;
      const isElder = (copy: Copy) => copy.since < own.since || (copy.since === own.since && copy.id < id);
      const elders = [...copies.values()].filter(isElder);
      if (elders.length === 0) return null;
      const { since, times } = noteAsked(key);
      if (elders.some(({ heardAt }) => heardAt >= since)) return { key, copy: id, ok: false, reason: '' };
      if (now() - since < ANSWER_MS || times < ASKS) return { key: `${widget}:`, ok: false, reason: '' };
      for (const elder of elders) copies.delete(elder.id);
      return null;
    },
  };
}
