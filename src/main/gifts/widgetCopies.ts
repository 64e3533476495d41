import type { WidgetFireReply } from '../../shared/records/actions.ts';

/** A copy that is still there says so within this time, also on a computer that is busy with a game. ms */
const ANSWER_MS = 3_500;
/** After a computer has stood still for a moment, whoever asks again may be heard before whoever has to answer. */
const ASKS = 3;
/** No copy asks for the same outcome for longer. ms */
const ASKING_MS = 60_000;
/** Whoever speaks on the web link can invent as many as he likes. */
const MOST_FROM_WEB = 1000;
/** Later than any time of day: those on the web link come after all of the streamer's own. ms */
const WEB_SINCE = 1e15;
/** A source whose line was down asks at once for so much that has run. */
const MOST_TURNS = 10;

interface Copy {
  id: string;
  isFromWeb: boolean;
  /** Since when it has counted. */
  began: number;
  /** Its place among them: the lowest speaks for all. Never, while nobody sees it. */
  since: number;
  heardAt: number;
  /** It was silent when a younger one had to be answered. */
  isAway: boolean;
  backAt: number;
  /** It asks for outcomes that its elders don't know. */
  isApart: boolean;
  /** How often the game has run each action in its place: once it has caught up, it asks for the same. */
  owed: Map<string, number>;
  /** How often the game has run each action for it, less what it has kept from younger ones since. */
  turns: Map<string, number>;
}

/** An outcome that copies have asked for. */
interface Asked {
  since: number;
  times: number;
  by: Set<Copy>;
  ranFor?: Copy;
  keptBy?: Copy;
  /** The answer may be lost on its way: whoever asks once more gets the same one. */
  paidTo?: Copy;
}

/** What a copy says of itself. */
export interface CopyNote {
  /** For how long it has counted; 0 for one that lets all others go first. */
  countedMs: number;
  /** Otherwise it only says that it is still there. */
  isAsking: boolean;
  isFromWeb: boolean;
}

export interface WidgetCopies {
  /** A copy has spoken. Answers since when it has counted, as far as it can be trusted; null for one that is nobody's. */
  note(widget: string, id: string, said: CopyNote): number | null;
  /** Null when the game acts for this copy; otherwise what widgets are to hear for now. */
  ask(widget: string, id: string, key: string, action: string): WidgetFireReply | null;
  /** A copy asks for what the game has run. */
  repeat(widget: string, id: string, key: string): void;
}

/**
 * Copies of a widget that have opened at different times don't stand at the same total, and the game would act for each
 * of them. It acts for the one that has counted longest; when that has gone, for the next. Those on the web link come
 * last, in the order in which they have first asked for something: there, a stranger may claim to be the eldest. So there,
 * nobody keeps more from the others than the game has run for him.
 */
export function createWidgetCopies(now: () => number): WidgetCopies {
  const widgets = new Map<string, Map<string, Copy>>();
  /** The oldest first. */
  const asked = new Map<string, Asked>();
  /** How to forget each, the one that has been silent for longest first. */
  const fromWeb = new Map<Copy, () => void>();

  const noteAsked = (key: string, copy: Copy): Asked => {
    const at = now();
    for (const [old, { since }] of asked) {
      if (at - since < ASKING_MS) break;
      asked.delete(old);
    }
    const noted = asked.get(key) ?? { since: at, times: 0, by: new Set() };
    noted.times++;
    noted.by.add(copy);
    asked.set(key, noted);
    return noted;
  };

  /** Whether the game has run this in the copy's place, while its line was down. */
  const isPaid = ({ owed, backAt }: Copy, action: string): boolean => {
    const count = now() - backAt < ASKING_MS ? (owed.get(action) ?? 0) : 0;
    if (count === 0) owed.delete(action);
    else owed.set(action, count - 1);
    return count > 0;
  };

  return {
    note(widget, id, { countedMs, isAsking, isFromWeb }) {
      const copies = widgets.get(widget) ?? new Map<string, Copy>();
      const known = copies.get(id);
      // Nobody speaks there for one of the streamer's own either.
      if (isFromWeb && !(known?.isFromWeb ?? isAsking)) return null;
      widgets.set(widget, copies);
      // A bad line makes a copy no younger: among themselves they never change places.
      const began = Math.min(isFromWeb ? now() : now() - countedMs, known?.began ?? Infinity);
      const copy: Copy = Object.assign(
        known ?? {
          id,
          isFromWeb,
          backAt: 0,
          isApart: false,
          owed: new Map<string, number>(),
          turns: new Map<string, number>(),
        },
        {
          began,
          since: countedMs > 0 ? began + (isFromWeb ? WEB_SINCE : 0) : Infinity,
          heardAt: now(),
          isAway: false,
          ...(known?.isAway && { backAt: now() }),
        },
      );
      copies.set(id, copy);
      if (!isFromWeb) return began;
      fromWeb.delete(copy);
      fromWeb.set(copy, () => {
        copies.delete(id);
        if (copies.size === 0) widgets.delete(widget);
      });
      const [[silent, forget] = []] = fromWeb;
      if (silent && fromWeb.size > MOST_FROM_WEB) {
        fromWeb.delete(silent);
        forget?.();
      }
      return -Infinity;
    },
    ask(widget, id, key, action) {
      const copies = widgets.get(widget);
      const own = copies?.get(id);
      if (!copies || !own) return null;
      const isElder = (copy: Copy) => copy.since < own.since || (copy.since === own.since && copy.id < id);
      const elders = [...copies.values()].filter(isElder);
      const there = elders.filter(({ isAway }) => !isAway);
      const request = noteAsked(key, own);
      const { since, times } = request;
      const isForOther: WidgetFireReply = { key, copy: id, ok: false, reason: '' };
      const turnsOf = ({ turns }: Copy) => turns.get(action) ?? 0;
      const speaker = there.find(
        (copy) => copy.heardAt >= since && (!copy.isFromWeb || copy === request.keptBy || turnsOf(copy) > 0),
      );
      if (speaker) {
        if (speaker !== request.keptBy) speaker.turns.set(action, turnsOf(speaker) - 1);
        request.keptBy = speaker;
        own.isApart = true;
        return isForOther;
      }
      if (there.length > 0) {
        if (now() - since < ANSWER_MS || times < ASKS) return { key: `${widget}:`, ok: false, reason: '' };
        for (const elder of there) elder.isAway = true;
      }
      if (!request.paidTo && isPaid(own, action)) request.paidTo = own;
      const { paidTo } = request;
      // A stranger may ask for what is still to come.
      if (paidTo && (paidTo === own || !paidTo.isFromWeb)) return isForOther;
      request.ranFor = own;
      own.turns.set(action, Math.min(MOST_TURNS, turnsOf(own) + 1));
      for (const copy of request.by) if (copy !== own) copy.isApart = false;
      // Elders at the same total will ask for this very outcome: nothing is owed to them.
      if (own.isApart) for (const { owed } of elders) owed.set(action, (owed.get(action) ?? 0) + 1);
      return null;
    },
    repeat(widget, id, key) {
      const own = widgets.get(widget)?.get(id);
      const ranFor = asked.get(key)?.ranFor;
      if (own && ranFor && ranFor !== own) own.isApart = false;
    },
  };
}
