import type { WidgetFireReply, WidgetFireRequest } from '../../../shared/records/actions.ts';
import { bridge, guarded, on } from './hub.ts';
import { instanceId, kind, preview } from '../page/identity.ts';

export interface FireOptions {
  /** The hit's `key` or an `eventKey`: copies of the widget send the same one, and the action fires once */
  key?: string | number | null;
  /** The viewer whose gift won */
  sender?: string;
  /**
   * Only for outcomes numbered since the page loaded, whose keys differ between copies: the shortest gap in ms
   * at which this widget can repeat the outcome.
   */
  cool?: number;
}

/** The launcher cuts there as well. */
const SENDER_MAX = 64;
const COOL_MAX_MS = 15_000;
/** How many outcomes may be on their way; a show queue holds fewer */
const EXPECTED_MOST = 100;

const fullKey = (key: string | number): string => `${kind}:${instanceId}:${key}`;

/** Outcomes that are drawn and wait for their show, with the launcher's answer once another copy has asked. */
const expected = new Map<string, WidgetFireReply | undefined>();

/**
 * Notes an outcome that fires only when its show has come so far. In a tab that nobody looks at, shows lag by minutes,
 * and the launcher tells copies apart from new outcomes for one: there, the game would run it all again.
 */
export const expectFire = (key: string): void => {
  listen();
  const full = fullKey(key);
  expected.delete(full);
  expected.set(full, undefined);
  const [oldest] = expected.keys();
  if (expected.size > EXPECTED_MOST && oldest !== undefined) expected.delete(oldest);
};

/**
 * Asks the launcher to run an action of the running game. Answers the full key, for `whenFired`, once the request
 * has left the page; false when there is nothing to ask or nobody to ask. On Studio's canvas nothing ever fires.
 */
export const fireAction = (gameId: string, actionId: string, options: FireOptions = {}): string | false => {
  if (!gameId || !actionId || preview) return false;
  const fire = bridge()?.wheelFire;
  if (!fire) return false;

  const own = options.key ?? null;
  const key = fullKey(own ?? `nokey:${Date.now()}`);
  if (expected.get(key)) return key;
  const cool = Math.min(COOL_MAX_MS, Math.round(options.cool ?? 0));
  const request: WidgetFireRequest = {
    gameId: String(gameId),
    actionId: String(actionId),
    src: kind,
    ...(own !== null && { key }),
    ...(options.sender && { sender: String(options.sender).slice(0, SENDER_MAX) }),
    ...(cool > 0 && { cool }),
  };
  try {
    fire(request);
    return key;
  } catch {
    return false;
  }
};

type Waiter = { heard: (ok: boolean, reason: WidgetFireReply['reason']) => void; timeout: number };
const waiters = new Map<string, Waiter>();
let listening = false;

/**
 * Calls back once with the launcher's answer to a fire, or never when none comes in time. Show the IN GAME chip
 * only here, and only while the moment it belongs to is still on screen.
 */
export const whenFired = (key: string | false, heard: Waiter['heard'], timeoutMs = 8000): void => {
  if (!key || typeof heard !== 'function') return;
  const known = expected.get(key);
  if (known) {
    guarded(() => heard(Boolean(known.ok), known.reason || ''));
    return;
  }
  listen();
  forget(key);
  waiters.set(key, { heard, timeout: window.setTimeout(() => waiters.delete(key), timeoutMs || 8000) });
};

const listen = (): void => {
  if (listening) return;
  listening = true;
  on('fired', (reply) => {
    if (expected.has(reply?.key)) expected.set(reply.key, reply);
    const waiter = waiters.get(reply?.key);
    if (!waiter) return;
    forget(reply.key);
    guarded(() => waiter.heard(Boolean(reply.ok), reply.reason || ''));
  });
};

const forget = (key: string): void => {
  clearTimeout(waiters.get(key)?.timeout);
  waiters.delete(key);
};
