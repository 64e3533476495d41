import { cutText, fieldsOf } from '../../shared/fields.ts';
import type { WidgetFireReply } from '../../shared/records/actions.ts';
import type { Clock } from '../clock.ts';
import { createWidgetCopies } from './widgetCopies.ts';

const KEY_MS = 60_000;
/** Pages ask on for minutes for what comes only once, and another copy may have had it run long before. */
const ONCE_MS = 15 * 60_000;
const UNKEYED_MS = 1_500;
const MAX_COOL_MS = 15_000;
/** What the game runs for the web link: so many at once, then one at a time. */
const WEB_AT_ONCE = 30;
const WEB_EVERY_MS = 200;

export interface WidgetFireOutcome {
  ok: boolean;
  /** "" when ok. */
  reason: WidgetFireReply['reason'] | 'duplicate' | 'not-now';
  /** With "not-now", what the widgets are to hear instead, if anything. */
  reply?: WidgetFireReply;
  gameId: string;
  actionId: string;
  /** The id under which the game knows the action. */
  sendId: string;
  key: string;
  sender: string;
  src: string;
  /** When the request is not for the running game. */
  runningGameId?: string | null;
}

export type WidgetFireGate = (request: unknown, isFromWeb?: boolean) => WidgetFireOutcome;

const readText = (raw: unknown, length: number): string => {
  const isText = typeof raw === 'string' || (typeof raw === 'number' && Number.isFinite(raw));
  return isText ? cutText(String(raw), length) : '';
};

/** The oldest are first, and go when their time is over. */
function noteAt(times: Map<string, number>, id: string, at: number, ms: number): void {
  times.delete(id);
  times.set(id, at);
  for (const [old, since] of times) {
    if (at - since < ms) break;
    times.delete(old);
  }
}

/**
 * Every copy of a widget asks for the same outcome: the capture window's, each browser source's, Studio's. The first
 * one fires.
 */
export function createWidgetFireGate(
  runningGameId: () => string | null,
  resolveActionId: (gameId: string, actionId: string) => string | null | undefined,
  { now }: Pick<Clock, 'now'>,
): WidgetFireGate {
  const fired = new Map<string, number>();
  const cooling = new Map<string, number>();
  const unkeyed = new Map<string, number>();
  const copies = createWidgetCopies(now);
  let webRestsAt = -Infinity;

  return (raw, isFromWeb = false) => {
    const fields = fieldsOf(raw);
    const request = {
      gameId: readText(fields.gameId, 64),
      actionId: readText(fields.actionId, 96),
      key: readText(fields.key, 256),
      sender: readText(fields.sender, 64),
      src: readText(fields.src, 32),
    };
    const { gameId, actionId, key } = request;
    const refused = (
      reason: WidgetFireOutcome['reason'],
      running?: string | null,
      reply?: WidgetFireReply,
    ): WidgetFireOutcome => ({
      ok: false,
      reason,
      ...request,
      sendId: actionId,
      ...(running !== undefined && { runningGameId: running }),
      ...(reply && { reply }),
    });
    if (!gameId || !actionId) return refused('bad-request');
    const running = runningGameId();
    if (running === null) return refused('no-game', null);
    if (running !== gameId) return refused('other-game', running);

    const at = now();
    const isRecent = (times: Map<string, number>, id: string, ms: number) =>
      at - (times.get(id) ?? -Infinity) < ms;
    const cool = Number.isFinite(fields.cool) ? Math.min(MAX_COOL_MS, Math.max(0, Number(fields.cool))) : 0;
    const [kind, instance, ...event] = key.split(':');
    const widget = `${kind}:${instance}`;
    const copy = readText(fields.copy, 32);
    const isAsking = event.join(':') !== '';
    const countedMs = Number(fields.countedMs) || 0;
    if (copy && !(copies.note(widget, copy, { countedMs, isAsking, isFromWeb }) && isAsking)) {
      return refused('not-now');
    }
    // One widget's numbered outcomes have other keys in each copy: the pause between them tells repeats apart.
    const group = cool > 0 && event.length > 0 ? `${widget}|${gameId}|${actionId}` : null;
    const plain = `${gameId}:${actionId}`;
    // A stranger hears of each gift as soon as the widgets do: he must not put another prize in the place of its own.
    const keyOnWeb = `${key}\n${actionId}`;
    const keyMs = fields.once === true ? ONCE_MS : KEY_MS;
    const isRepeat = key
      ? isRecent(fired, key, keyMs) ||
        isRecent(fired, keyOnWeb, keyMs) ||
        (group !== null && isRecent(cooling, group, cool))
      : isRecent(unkeyed, plain, UNKEYED_MS);
    if (isRepeat) {
      copies.repeat(widget, copy, key);
      return refused('duplicate');
    }
    // Honest widgets ask again.
    if (isFromWeb && webRestsAt - at > (WEB_AT_ONCE - 1) * WEB_EVERY_MS) return refused('not-now');
    const reply = copy && copies.ask(widget, copy, key, actionId);
    if (reply) return refused('not-now', running, reply);

    if (isFromWeb) webRestsAt = Math.max(webRestsAt, at) + WEB_EVERY_MS;
    if (key) noteAt(fired, isFromWeb ? keyOnWeb : key, at, ONCE_MS);
    else noteAt(unkeyed, plain, at, UNKEYED_MS);
    if (group !== null) noteAt(cooling, group, at, MAX_COOL_MS);
    return { ok: true, reason: '', ...request, sendId: resolveActionId(gameId, actionId) || actionId };
  };
}
