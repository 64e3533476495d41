import type { WidgetFireReply } from '../../../shared/records/actions.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { instanceId, kind } from '../page/identity.ts';

/** How many outcomes may be on their way; a show queue holds fewer */
const EXPECTED_MOST = 100;
/** The launcher knows an outcome for so long: who asks later has it run once more. ms */
const KNOWN_MS = 60_000;

export interface Expected {
  /** It comes of what this page has counted, not of one gift */
  isCounted: boolean;
  /** No other outcome will ever have its key */
  isOnce?: boolean;
  /** The gift that it is drawn from, until its show has come so far */
  gift?: GiftEvent;
  /** The launcher's answer, once another copy has asked */
  reply?: WidgetFireReply | undefined;
}

/** Outcomes that wait for their show, by their full keys */
const expected = new Map<string, Expected>();

/** The name by which the launcher knows it. One that another page has handed over keeps that page's: it may have fired. */
export const fullKey = (key: string | number): string =>
  expected.has(String(key)) ? String(key) : `${kind}:${instanceId}:${key}`;

/**
 * Notes an outcome that fires only when its show has come so far. In a tab that nobody looks at, shows lag by minutes,
 * and the launcher tells copies apart from new outcomes for one: there, the game would run it all again.
 */
export const expectFire = (key: string, outcome: Partial<Expected> = {}): void => {
  const full = fullKey(key);
  expected.delete(full);
  expected.set(full, { isCounted: false, ...outcome, reply: outcome.reply ?? recentAnswer(full) });
  const [oldest] = expected.keys();
  if (expected.size > EXPECTED_MOST && oldest !== undefined) expected.delete(oldest);
};

export const expectedAt = (full: string): Expected | undefined => expected.get(full);

/** Nothing will come of it here. */
export const forgetFire = (key: string): void => void expected.delete(fullKey(key));

/** Its show has come so far: the next page doesn't begin it again. */
export const noteDecided = (key: string | number): void => {
  delete expected.get(fullKey(key))?.gift;
};

/** For the page that takes this one's place: the prizes whose shows run or wait, by their full keys */
export const openPrizes = (): [full: string, prize: Expected][] =>
  [...expected].filter(([, { gift }]) => gift !== undefined);
export const takePrize = (full: string, prize: Expected): void => void expected.set(full, prize);

/** After a cut, a page hears what the game has run meanwhile first, and then what has led to it. */
const answers = new Map<string, { reply: WidgetFireReply; at: number }>();
const recentAnswer = (name: string): WidgetFireReply | undefined => {
  const { reply, at } = answers.get(name) ?? { at: -Infinity };
  return Date.now() - at < KNOWN_MS ? reply : undefined;
};

export const answerTo = (full: string): WidgetFireReply | undefined =>
  expected.get(full)?.reply ?? recentAnswer(full);

export const noteAnswer = (reply: WidgetFireReply, at = Date.now()): void => {
  const { key } = reply;
  const waits = expected.get(key);
  if (waits) waits.reply = reply;
  if (!reply.ok) return;
  answers.delete(key);
  answers.set(key, { reply, at });
  for (const old of answers.keys()) {
    if (recentAnswer(old)) break;
    answers.delete(old);
  }
};
export const allAnswers = (): readonly { reply: WidgetFireReply; at: number }[] => [...answers.values()];
