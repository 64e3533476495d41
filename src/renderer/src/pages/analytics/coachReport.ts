import { fieldsOf, isRecord, numberOf, recordsOf, textOf } from '../../../../shared/fields.ts';
import { callWebServiceAsStreamer } from '../../data/account/callWebServiceAsStreamer.ts';
import { localeInfo, type TextKey, type Translator } from '../../i18n/index.ts';

/** What happened in the game during a minute with many gifts. */
const NOTES = ['win', 'level', 'wipe', 'full_reset', 'rescue'] as const;
type Note = (typeof NOTES)[number];

const FIGURES = ['coins', 'peakViewers', 'avgViewers', 'gifters', 'newGifters', 'chatMsgs'] as const;
export type Figure = (typeof FIGURES)[number];

/** An hour of the week in UTC. `weekday` 0 is Sunday. */
export interface Slot {
  weekday: number;
  hour: number;
}

/** The web service's report on a stream. */
export interface CoachReport {
  stream: { game: string; minutes: number; startedAt: number | null };
  headline: Readonly<Record<Figure, number>>;
  tip: { kind: string; vars: Readonly<Record<string, unknown>> };
  /** The minutes in which viewers gave most. `note` says what happened in the game. */
  moments: readonly { minute: number; coins: number; note: Note | null }[];
  /** The minute in which most viewers left. `viewersDelta5m` is the change within five minutes. */
  drop: { minute: number; viewersDelta5m: number } | null;
  /**
   * The stream compared with the streamer's average: 2 means twice as much. Null if there is nothing to
   * compare with.
   */
  vsUsual: { coinsPerHour: number | null; avgViewers: number | null } | null;
  /** The best hours and games. `score` and `lift` also compare them with the streamer's average. */
  slots: readonly (Slot & { score: number })[];
  games: readonly { gameId: string; lift: number }[];
}

const ratioOf = (raw: unknown) => (typeof raw === 'number' && Number.isFinite(raw) ? raw : null);
const slotOf = ({ weekday, hour }: Record<string, unknown>): Slot => ({
  weekday: numberOf(weekday),
  hour: numberOf(hour),
});

/** Returns "missing" if there is nothing to report on yet, and null if the response is invalid. */
export function readCoachReport(reply: unknown): CoachReport | 'missing' | null {
  const { ok, allowed, stream, headline, tip, moments, drop, vsUsual, slots, games } = fieldsOf(reply);
  if (ok !== true || typeof allowed !== 'boolean') return null;
  if (!allowed || !isRecord(stream)) return 'missing';
  const figures = fieldsOf(headline);
  const startedAt = Date.parse(textOf(stream.startedAt) ?? '');
  return {
    stream: {
      game: textOf(stream.game) ?? '',
      minutes: numberOf(stream.minutes),
      startedAt: Number.isNaN(startedAt) ? null : startedAt,
    },
    headline: Object.fromEntries(FIGURES.map((name) => [name, numberOf(figures[name])])) as Record<
      Figure,
      number
    >,
    tip: { kind: textOf(fieldsOf(tip).kind) ?? '', vars: fieldsOf(fieldsOf(tip).vars) },
    moments: recordsOf(moments).map(({ minute, coins, note }) => ({
      minute: numberOf(minute),
      coins: numberOf(coins),
      note: NOTES.find((known) => known === note) ?? null,
    })),
    drop: isRecord(drop)
      ? { minute: numberOf(drop.minute), viewersDelta5m: numberOf(drop.viewersDelta5m) }
      : null,
    vsUsual: isRecord(vsUsual)
      ? { coinsPerHour: ratioOf(vsUsual.coinsPerHour), avgViewers: ratioOf(vsUsual.avgViewers) }
      : null,
    slots: recordsOf(slots).map((slot) => ({ ...slotOf(slot), score: numberOf(slot.score) })),
    games: recordsOf(games).map(({ gameId, lift }) => ({
      gameId: textOf(gameId) ?? '',
      lift: numberOf(lift),
    })),
  };
}

export type FetchedReport = { status: 'ok'; report: CoachReport } | { status: 'missing' | 'error' };

export async function fetchCoachReport(streamId = 'last'): Promise<FetchedReport> {
  const answer = await callWebServiceAsStreamer(`/api/coach/report?stream=${encodeURIComponent(streamId)}`).catch(
    () => null,
  );
  if (answer?.status === 404) return { status: 'missing' };
  const report = answer?.ok ? readCoachReport(answer.body) : null;
  if (report === null) return { status: 'error' };
  return report === 'missing' ? { status: 'missing' } : { status: 'ok', report };
}

const intlOf = (t: Translator) => localeInfo(t.locale).intl;

/** Formats a number in the launcher's language, like the texts around it. */
export const coachNumber = (t: Translator, value: unknown, decimals = 0) =>
  numberOf(value).toLocaleString(intlOf(t), {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  });

/**
 * Formats the hour in the streamer's time zone. The hour's next occurrence decides: a time zone may change to
 * daylight saving time.
 */
export function slotWords(t: Translator, { weekday, hour }: Slot, now = Date.now()) {
  const today = new Date(now);
  const ahead = (weekday - today.getUTCDay() + 7) % 7;
  const at = new Date(
    Date.UTC(today.getUTCFullYear(), today.getUTCMonth(), today.getUTCDate() + ahead, hour),
  );
  // In some time zones, a full hour in UTC is half past. Only then are the minutes shown.
  const minute = at.getMinutes() === 0 ? undefined : '2-digit';
  return {
    day: at.toLocaleDateString(intlOf(t), { weekday: 'long' }),
    hour: at.toLocaleTimeString(intlOf(t), { hour: 'numeric', minute }),
  };
}

export const startWords = (t: Translator, at: number) =>
  new Date(at).toLocaleString(intlOf(t), { weekday: 'short', hour: 'numeric', minute: '2-digit' });

const TIPS = new Map<string, readonly [TextKey, readonly string[]]>([
  ['goal-too-far', ['coach.tips.goalTooFar', ['goal', 'best']]],
  ['late-start-fade', ['coach.tips.lateStartFade', ['minute']]],
  ['quiet-opening', ['coach.tips.quietOpening', ['minute']]],
  ['thank-new-gifters', ['coach.tips.thankNewGifters', ['count']]],
]);

/** Returns null for a new kind of tip, for which this launcher has no text. */
export function coachTipText(t: Translator, { kind, vars }: CoachReport['tip']): string | null {
  if (kind === 'best-hour') return t('coach.tips.bestHour', slotWords(t, slotOf(vars)));
  const [key, names] = TIPS.get(kind) ?? [];
  if (!key || !names) return null;
  return t(key, Object.fromEntries(names.map((name) => [name, coachNumber(t, vars[name])])));
}

/** Describes a ratio to the average: 0.5 is "50% less". */
export function usualText(t: Translator, ratio: number | null): string | null {
  if (ratio === null) return null;
  const pct = Math.round(100 * (ratio - 1));
  if (pct === 0) return t('coach.usual.same');
  return pct > 0 ? t('coach.usual.more', { pct }) : t('coach.usual.less', { pct: -pct });
}
