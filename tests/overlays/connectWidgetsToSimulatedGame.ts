/*
 * Stands in for the game and for the link between widgets in tests. Messages that widgets have
 * sent are collected, passed through the launcher's handlers and recorded in `messagesToGame`, and
 * some then go back to all widgets as events. `advanceTime` drives this: it moves the widgets and
 * the handlers' clock together in short steps and forwards new messages after each one.
 */
import type { MessageSender } from '../../src/main/ipc/handlers.ts';
import type { Launcher } from '../../src/main/launcher.ts';
import { createGameAndOverlayForwarders } from '../../src/main/live/gameAndOverlayForwarders.ts';
import type { GameAndWidgetMessages } from '../../src/shared/channels.ts';
import type { WidgetApi } from '../../src/overlays/link/gameApi.ts';
import type { WidgetPage } from './openWidgetBrowser.ts';

/**
 * For each method of `gameAPI` with which widgets send a message to the game: the launcher's channel, and the
 * event that the other widgets then receive.
 */
const FORWARDED_MESSAGES: Partial<
  Record<keyof WidgetApi, [keyof GameAndWidgetMessages, listener?: Parameters<WidgetPage['sendEvent']>[0]]>
> = {
  towerTimer: ['tower:timer', 'onTowerTimer'],
  towerWin: ['tower:win', 'onTowerWin'],
  towerReset: ['tower:reset'],
  duelSave: ['duel:save'],
};
/**
 * A message waits at most this long in simulated time before it is forwarded.
 */
const STEP_MS = 100;
const fakeSender: MessageSender = { page: null, isGone: () => true, reply() {} };

/** Connects widgets with a simulated game. All messages pass through the launcher's real handlers. */
export const connectWidgetsToSimulatedGame = (gameId: string, widgets: readonly WidgetPage[]) => {
  /** The messages that the game has received. */
  const messagesToGame: [channel: string, payload?: unknown][] = [];
  // `getSentMessages` returns the whole list each time, so this remembers how many of each
  // widget's messages are already handled.
  const handledMessageCounts = new Map<WidgetPage, number>();
  let simulatedTimeMs = 0;
  const windows = { isAnySurfaceOpen: () => true, sendToOverlays() {}, sendToStudio() {} };
  const game = { id: gameId, send: (...message: [string, unknown?]) => messagesToGame.push(message) };
  const messageHandlers = createGameAndOverlayForwarders(
    { windows, game } as unknown as Launcher,
    () => simulatedTimeMs,
  );

  const sendEvent: WidgetPage['sendEvent'] = async (method, payload) => {
    await Promise.all(widgets.map((widget) => widget.sendEvent(method, payload)));
  };

  const forwardWidgetMessages = async (): Promise<void> => {
    for (const widget of widgets) {
      const sentMessages = await widget.getSentMessages();
      const newMessages = sentMessages.slice(handledMessageCounts.get(widget) ?? 0);
      // Stored before the messages are handled, so any that a widget sends in reply to an event
      // are left for a later pass.
      handledMessageCounts.set(widget, sentMessages.length);
      for (const [method, payload] of newMessages) {
        const [channel, widgetEvent] = FORWARDED_MESSAGES[method] ?? [];
        if (!channel) continue;
        // A handler may pass nothing on. The widgets get the event only if the game's list has
        // grown.
        const previousMessageCount = messagesToGame.length;
        messageHandlers[channel](fakeSender, payload);
        if (widgetEvent && messagesToGame.length > previousMessageCount)
          await sendEvent(widgetEvent, payload as never);
      }
    }
  };

  return {
    messagesToGame,
    sendEvent,
    async advanceTime(ms: number): Promise<void> {
      // Messages sent before this call are handled at the old time. With 0 ms, this is all that
      // happens.
      await forwardWidgetMessages();
      for (let remainingMs = ms; remainingMs > 0; remainingMs -= STEP_MS) {
        // The last step may be shorter: 250 ms becomes 100, 100 and 50.
        const step = Math.min(remainingMs, STEP_MS);
        await Promise.all(widgets.map((widget) => widget.advanceTime(step)));
        // The clock moves before the messages are forwarded, so the handlers see the time that the
        // widgets have reached.
        simulatedTimeMs += step;
        await forwardWidgetMessages();
      }
    },
  };
};
