/*
 * Runs several widget pages against the launcher's real game message handlers, with an array in
 * place of the game. Time moves in short steps, and after each one the widgets' new messages go
 * through the handlers. Some of those that reach the game come back to all widgets as events. A
 * widget's message therefore takes effect only during `advanceTime`.
 */
import type { Sender } from '../../src/main/ipc/handlers.ts';
import type { Launcher } from '../../src/main/launcher.ts';
import { createGameMessageHandlers } from '../../src/main/live/gameMessageHandlers.ts';
import type { GameMessages } from '../../src/shared/channels.ts';
import type { GameApi } from '../../src/shared/pageBridge.ts';
import type { WidgetPage } from './openWidgetBrowser.ts';

/** What widgets tell the game, and where the others hear it */
const RELAYED_MESSAGES: Partial<
  Record<keyof GameApi, [keyof GameMessages, heardBy?: Parameters<WidgetPage['sendEvent']>[0]]>
> = {
  towerTimer: ['tower:timer', 'onTowerTimer'],
  towerWin: ['tower:win', 'onTowerWin'],
  towerReset: ['tower:reset'],
  duelSave: ['duel:save'],
};
const STEP_MS = 100;
const fakeSender: Sender = { page: null, isGone: () => true, reply() {} };

/** Widgets around a running game, with the launcher's own relays between them. */
export const simulateGame = (id: string, widgets: readonly WidgetPage[]) => {
  /** What has reached the game */
  const receivedMessages: [channel: string, payload?: unknown][] = [];
  const readCounts = new Map<WidgetPage, number>();
  let now = 0;
  // These functions send nothing, so widgets hear of each other only through `sendEvent` below.
  const surfaces = { isOverlayActive: () => true, sendToOverlays() {}, sendToStudio() {} };
  const game = { id, send: (...message: [string, unknown?]) => receivedMessages.push(message) };
  const messageHandlers = createGameMessageHandlers({ surfaces, game } as unknown as Launcher, () => now);

  const sendEvent: WidgetPage['sendEvent'] = async (method, payload) => {
    await Promise.all(widgets.map((widget) => widget.sendEvent(method, payload)));
  };

  const relayMessages = async (): Promise<void> => {
    for (const widget of widgets) {
      const sentMessages = await widget.getSentMessages();
      const newMessages = sentMessages.slice(readCounts.get(widget) ?? 0);
      // The count refers to the page's full message list: if 3 were read and 5 exist, `slice(3)`
      // yields the 2 new ones.
      readCounts.set(widget, sentMessages.length);
      for (const [method, payload] of newMessages) {
        const [channel, listener] = RELAYED_MESSAGES[method] ?? [];
        if (!channel) continue;
        const previousCount = receivedMessages.length;
        messageHandlers[channel](fakeSender, payload);
        // The handler decides whether a message gets through. Only if `receivedMessages` has grown
        // do the widgets hear of it, including the one that sent it.
        if (listener && receivedMessages.length > previousCount) await sendEvent(listener, payload as never);
      }
    }
  };

  return {
    told: receivedMessages,
    say: sendEvent,
    async advanceTime(ms: number): Promise<void> {
      await relayMessages();
      // 250 ms become steps of 100, 100 and 50. `now` moves before the relay, so that the handlers
      // see the same time as the pages.
      for (let remainingMs = ms; remainingMs > 0; remainingMs -= STEP_MS) {
        const step = Math.min(remainingMs, STEP_MS);
        await Promise.all(widgets.map((widget) => widget.advanceTime(step)));
        now += step;
        await relayMessages();
      }
    },
  };
};
