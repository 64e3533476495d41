import { createWidgetFireGate } from '../../src/main/gifts/widgetFireGate.ts';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { WidgetBrowser, WidgetOptions, WidgetPage } from './openWidgetBrowser.ts';

/** The launcher answers after this time at the latest, ms */
const RESPONSE_INTERVAL_MS = 400;

export interface SimulatedStream {
  /** One widget as each surface shows it: the capture window, a browser source … */
  copies: WidgetPage[];
  /** Every surface hears the same, as on a stream */
  sendEvent: WidgetPage['sendEvent'];
  /** Gifts one after another, so many ms apart */
  sendGifts(gifts: readonly GiftEvent[], gapMs?: number): Promise<void>;
  advanceTime(ms: number): Promise<void>;
  /** The actions that the game has run: an outcome that several surfaces fired is one */
  firedActions: WidgetFireRequest[];
  /** The line to a surface is down: what either side says is lost, and what the launcher has told comes when it is mended */
  disconnect(copy: WidgetPage): void;
  reconnect(copy: WidgetPage): Promise<void>;
  /** What went wrong on any surface */
  getErrors(): string[];
}

/**
 * Opens one widget on several surfaces at once, with the launcher's own gate behind them: two surfaces, one prize. `openLate` adds one that has missed everything so far.
 */
export const simulateStream = async (
  widgetBrowser: WidgetBrowser,
  kind: string,
  {
    copyCount = 2,
    gameId = 'ollies-stack',
    responseIntervalMs = RESPONSE_INTERVAL_MS,
    ...options
  }: WidgetOptions & {
    copyCount?: number;
    /** The running one */
    gameId?: string | null;
    responseIntervalMs?: number;
  } = {},
): Promise<SimulatedStream & { openLateCopy(): Promise<WidgetPage> }> => {
  const openCopy = () => widgetBrowser.open(kind, options);
  const copies = await Promise.all(Array.from({ length: copyCount }, openCopy));
  const readCounts = new Map<WidgetPage, number>();
  const firedActions: WidgetFireRequest[] = [];
  const missedEvents = new Map<WidgetPage, (readonly [method: string, payload: unknown])[]>();
  let now = 0;
  const checkRequest = createWidgetFireGate(
    () => gameId,
    (_, actionId) => actionId,
    { now: () => now },
  );

  /** The launcher's part after so many ms: it runs what is new, and answers everybody. */
  const respondAfter = async (ms: number): Promise<void> => {
    const requestsByCopy = await Promise.all(
      copies.map(async (copy) => {
        const readCount = readCounts.get(copy) ?? 0;
        const newMessages = await copy.getSentMessages(readCount, ms);
        readCounts.set(copy, readCount + newMessages.length);
        if (missedEvents.has(copy)) return [];
        return newMessages.flatMap(([method, request]) => (method === 'wheelFire' ? [request as WidgetFireRequest] : []));
      }),
    );
    now += ms;
    for (const request of requestsByCopy.flat()) {
      const { ok, reason, reply } = checkRequest(request);
      if (ok) firedActions.push(request);
      if (reason === 'not-now') {
        if (reply) await sendEvent('onWidgetFired', reply);
        continue;
      }
      // A repeat is one of something that has fired.
      const result = reason === 'duplicate' ? ({ ok: true, reason: '' } as const) : { ok, reason };
      await sendEvent('onWidgetFired', { key: request.key ?? '', ...result });
    }
  };

  const sendEvent: WidgetPage['sendEvent'] = async (method, payload) => {
    // The launcher writes the time into each gift.
    const sentPayload = method === 'onTiktokGift' ? { ...(payload as object), at: now } : payload;
    await Promise.all(
      copies.map(async (copy) => {
        const eventQueue = missedEvents.get(copy);
        if (eventQueue) eventQueue.push([method, sentPayload]);
        else await copy.sendEvent(method, sentPayload as typeof payload);
      }),
    );
  };

  const advanceTime = async (ms: number): Promise<void> => {
    for (let remainingMs = ms; remainingMs > 0; remainingMs -= responseIntervalMs) await respondAfter(Math.min(remainingMs, responseIntervalMs));
  };

  return {
    copies,
    sendEvent,
    advanceTime,
    firedActions,
    async sendGifts(gifts, gapMs = 100) {
      for (const gift of gifts) {
        await sendEvent('onTiktokGift', gift);
        await advanceTime(gapMs);
      }
    },
    disconnect: (copy) => void missedEvents.set(copy, []),
    async reconnect(copy) {
      const events = missedEvents.get(copy) ?? [];
      missedEvents.delete(copy);
      // What the game has run comes first.
      const isFireReply = ([method]: (typeof events)[number]) => method === 'onWidgetFired';
      for (const [method, payload] of [...events.filter(isFireReply), ...events.filter((event) => !isFireReply(event))])
        await copy.sendEvent(method as 'onWidgetFired', payload as WidgetFireReply);
    },
    getErrors: () => copies.flatMap(({ errors }) => errors),
    async openLateCopy() {
      const copy = await openCopy();
      copies.push(copy);
      return copy;
    },
  };
};
