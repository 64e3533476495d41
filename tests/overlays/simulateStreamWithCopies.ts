import { createWidgetFireGate } from '../../src/main/gifts/widgetFireGate.ts';
import type { WidgetFireReply, WidgetFireRequest } from '../../src/shared/records/actions.ts';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import type { WidgetBrowser, WidgetPageOptions, WidgetPage } from './openWidgetBrowser.ts';

/** The time between two responses of the simulated launcher, in ms. */
const RESPONSE_INTERVAL_MS = 400;

export interface SimulatedStream {
  /** The widget's open pages, as in the capture window and in web sources. */
  copies: WidgetPage[];
  /** Sends an event to all copies. */
  sendEvent: WidgetPage['sendEvent'];
  /** Sends gifts one after another, and lets `gapMs` pass after each of them. */
  sendGifts(gifts: readonly GiftEvent[], gapMs?: number): Promise<void>;
  advanceTime(ms: number): Promise<void>;
  /**
   * The requests whose actions the game has run. If several copies request the same outcome, its action runs
   * only once.
   */
  firedActions: WidgetFireRequest[];
  /**
   * Interrupts the connection between the launcher and a copy. The copy's messages are lost. The launcher's
   * events reach the copy when it is connected again.
   */
  disconnect(copy: WidgetPage): void;
  reconnect(copy: WidgetPage): Promise<void>;
  /** Returns the errors of all copies. */
  getErrors(): string[];
}

/**
 * Opens several copies of a widget, as on a stream. The launcher's real code decides which of their requests
 * run an action. Example: if two copies of a wheel draw the same prize, its action runs once. `openLateCopy`
 * opens another copy, which has missed all events so far.
 */
export const simulateStreamWithCopies = async (
  widgetBrowser: WidgetBrowser,
  widgetKind: string,
  {
    copyCount = 2,
    gameId = 'ollies-stack',
    responseIntervalMs = RESPONSE_INTERVAL_MS,
    ...options
  }: WidgetPageOptions & {
    copyCount?: number;
    /** The id of the running game, or null if no game is running. */
    gameId?: string | null;
    responseIntervalMs?: number;
  } = {},
): Promise<SimulatedStream & { openLateCopy(): Promise<WidgetPage> }> => {
  const openCopy = () => widgetBrowser.open(widgetKind, options);
  const copies = await Promise.all(Array.from({ length: copyCount }, openCopy));
  const handledMessageCounts = new Map<WidgetPage, number>();
  const firedActions: WidgetFireRequest[] = [];
  const missedEventsByCopy = new Map<WidgetPage, (readonly [method: string, payload: unknown])[]>();
  let simulatedTimeMs = 0;
  const checkRequest = createWidgetFireGate(
    () => gameId,
    (_, actionId) => actionId,
    { now: () => simulatedTimeMs },
  );

  /**
   * Lets `ms` pass, and then handles the requests that the copies have sent: runs the actions, and sends the
   * replies to all copies.
   */
  const respondAfter = async (ms: number): Promise<void> => {
    const requestsByCopy = await Promise.all(
      copies.map(async (copy) => {
        const readCount = handledMessageCounts.get(copy) ?? 0;
        const newMessages = await copy.getSentMessages(readCount, ms);
        handledMessageCounts.set(copy, readCount + newMessages.length);
        if (missedEventsByCopy.has(copy)) return [];
        return newMessages.flatMap(([method, request]) =>
          method === 'wheelFire' ? [request as WidgetFireRequest] : [],
        );
      }),
    );
    simulatedTimeMs += ms;
    for (const request of requestsByCopy.flat()) {
      const { ok, reason, reply } = checkRequest(request);
      if (ok) firedActions.push(request);
      if (reason === 'not-now') {
        if (reply) await sendEvent('onWidgetFired', reply);
        continue;
      }
      // A duplicate repeats a request whose action has run, so it gets the same reply.
      const result = reason === 'duplicate' ? ({ ok: true, reason: '' } as const) : { ok, reason };
      await sendEvent('onWidgetFired', { key: request.key ?? '', ...result });
    }
  };

  const sendEvent: WidgetPage['sendEvent'] = async (method, payload) => {
    // The launcher adds the time to each gift.
    const sentPayload = method === 'onTiktokGift' ? { ...(payload as object), at: simulatedTimeMs } : payload;
    await Promise.all(
      copies.map(async (copy) => {
        const eventQueue = missedEventsByCopy.get(copy);
        if (eventQueue) eventQueue.push([method, sentPayload]);
        else await copy.sendEvent(method, sentPayload as typeof payload);
      }),
    );
  };

  const advanceTime = async (ms: number): Promise<void> => {
    for (let remainingMs = ms; remainingMs > 0; remainingMs -= responseIntervalMs)
      await respondAfter(Math.min(remainingMs, responseIntervalMs));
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
    disconnect: (copy) => void missedEventsByCopy.set(copy, []),
    async reconnect(copy) {
      const events = missedEventsByCopy.get(copy) ?? [];
      missedEventsByCopy.delete(copy);
      // The launcher first reports which actions have run, and then sends the missed events.
      const isFireReply = ([method]: (typeof events)[number]) => method === 'onWidgetFired';
      for (const [method, payload] of [
        ...events.filter(isFireReply),
        ...events.filter((event) => !isFireReply(event)),
      ])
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
