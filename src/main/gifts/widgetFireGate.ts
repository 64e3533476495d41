import { cutText, fieldsOf } from '../../shared/fields.ts';
import { type WidgetFireReply, wishOf } from '../../shared/records/actions.ts';
import { createBucket } from '../bucket.ts';
import type { Clock } from '../clock.ts';
import { createWidgetCopies } from './widgetCopies.ts';

const KEY_MS = 60_000;
/** Pages ask on for minutes for what comes only once, and another copy may have had it run long before. */
const ONCE_MS = 15 * 60_000;
const UNKEYED_MS = 1_500;
const MAX_COOL_MS = 15_000;
/** What the web link may ask for that is new: so much at once, then one at a time. */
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

/**
 * Every copy of a widget asks for the same outcome: the capture window's, each browser source's, Studio's. The first
 * one fires, and until the outcome may come again, whoever asks for it under any of its names hears that it has run.
 */
export function createWidgetFireGate(
  runningGameId: () => string | null,
  resolveActionId: (gameId: string, actionId: string) => string | null | undefined,
  clock: Pick<Clock, 'now'>,
): WidgetFireGate {
  const { now } = clock;
  /** When the game has run what has this name; the oldest first. */
  const ran = new Map<string, number>();
  const copies = createWidgetCopies(now);
  const mayAskOnWeb = createBucket(clock, WEB_AT_ONCE, WEB_EVERY_MS);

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
    const [kind, instance, ...rest] = key.split(':');
    const widget = `${kind}:${instance}`;
    const event = rest.join(':');
    const copy = readText(fields.copy, 32);
    const countedMs = Number(fields.countedMs) || 0;
    const began = copy
      ? copies.note(widget, copy, { countedMs, isAsking: event !== '', isFromWeb })
      : -Infinity;
    if (began === null || (copy && !event)) return refused('not-now');
    if (!gameId || !actionId) return refused('bad-request');
    const running = runningGameId();
    if (running === null) return refused('no-game', null);
    if (running !== gameId) return refused('other-game', running);

    const isOnce = fields.once === true;
    const element = readText(fields.element, 96);
    const cool = Number.isFinite(fields.cool) ? Math.min(MAX_COOL_MS, Math.max(0, Number(fields.cool))) : 0;
    /** For how long each stands for this outcome alone, ms. */
    const names: [name: string, ms: number][] = [
      key ? [key, isOnce ? ONCE_MS : KEY_MS] : [`${gameId}:${actionId}`, UNKEYED_MS],
    ];
    // Its settings may have changed since another copy has heard of the gift, and its key with them.
    if (isOnce && element) names.push([`${element}|${event}`, ONCE_MS]);
    // One widget's numbered outcomes have other keys in each copy: the pause between them tells repeats apart.
    if (cool > 0 && event) names.push([`${widget}|${gameId}|${actionId}`, cool]);
    // A stranger hears of each gift as soon as the widgets do. What he has had run stands for nothing but just that.
    const onWeb = `\n${wishOf(request)}`;

    const at = now();
    // Each copy numbers its rounds: what had run before it counted was another one.
    const isRecent = (name: string, ms: number) => (ran.get(name) ?? -Infinity) > Math.max(at - ms, began);
    if (names.some(([name, ms]) => isRecent(name, ms) || isRecent(name + onWeb, ms))) {
      copies.repeat(widget, copy, key);
      return refused('duplicate');
    }
    // Honest widgets ask again.
    if (isFromWeb && !mayAskOnWeb()) return refused('not-now');
    const reply = copy && copies.ask(widget, copy, key, actionId);
    if (reply) return refused('not-now', running, reply);

    for (const [name] of names) {
      const noted = isFromWeb ? name + onWeb : name;
      ran.delete(noted);
      ran.set(noted, at);
    }
    for (const [old, since] of ran) {
      if (at - since < ONCE_MS) break;
      ran.delete(old);
    }
    return { ok: true, reason: '', ...request, sendId: resolveActionId(gameId, actionId) || actionId };
  };
}
