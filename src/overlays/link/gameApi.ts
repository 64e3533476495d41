import { channelsReplayedToNewPages } from '../../shared/channels.ts';
import { type BridgeMethodDefinition, GAME_API_METHODS, type GameApi } from '../../shared/pageBridge.ts';

/**
 * How a widget's page reaches the launcher. In a frame, it posts messages to the page around the frame.
 * Without a frame, it sends them to the local server.
 */
export interface LauncherConnection {
  sendMessage(channel: string, args: unknown[]): void;
  callMethod(method: string, args: unknown[]): Promise<unknown>;
}

/**
 * Methods that only exist in the launcher's own windows. For example, widgets get no chat messages. If
 * they need an event, remove its method here, and send the event to them in `src/main/live/liveRouting.ts`.
 */
const METHODS_NOT_AVAILABLE_IN_WIDGETS = [
  'onTiktokChat',
  'bridgeWin',
  'setDynamicActions',
  'onMcpCall',
  'onPlaygroundOpen',
  'mcpResult',
  'mcpReady',
  'diag',
  'onLocale',
  'getSessionToken',
] as const satisfies (keyof GameApi)[];

/** The launcher's API for widgets. */
export type WidgetApi = Omit<GameApi, (typeof METHODS_NOT_AVAILABLE_IN_WIDGETS)[number]>;

/** Methods that do nothing here: a web source must neither end the live connection nor close the launcher. */
const METHODS_IGNORED_IN_WIDGETS = new Set<string>(['tiktokConnect', 'tiktokDisconnect', 'quitApp']);

type Listener = (...args: unknown[]) => void;

/**
 * Creates the `gameAPI` for widgets in frames and in web sources. It is the same as in the launcher's own
 * windows, except for the methods above. Call `deliverEvent` for each event from the launcher.
 */
export const createGameApiForWidget = (
  launcherConnection: LauncherConnection,
): { api: WidgetApi; deliverEvent: (channel: string, args: unknown[]) => void } => {
  const listenersByChannel = new Map<string, Listener>();
  /**
   * The latest event of some channels, such as the volume. A script gets it when it subscribes, because the
   * event may have come while the page was still loading.
   */
  const latestEventArgsByChannel = new Map<string, unknown[]>();

  const deliverEvent = (channel: string, args: unknown[]): void => {
    if ((channelsReplayedToNewPages as readonly string[]).includes(channel))
      latestEventArgsByChannel.set(channel, args);
    try {
      // Games expect `lightning:strike` without arguments.
      listenersByChannel.get(channel)?.(...(channel === 'lightning:strike' ? [] : args));
    } catch (error) {
      console.error(error);
    }
  };

  const createApiMethod = ({
    kind,
    channel,
    convertArgs,
  }: BridgeMethodDefinition<(...args: never[]) => unknown>) => {
    switch (kind) {
      case 'send':
        return (...args: unknown[]) =>
          launcherConnection.sendMessage(channel, convertArgs?.(...args) ?? args.slice(0, 1));
      case 'invoke':
        return (...args: unknown[]) => launcherConnection.callMethod(channel, args);
      default:
        // A new listener replaces the previous one, as in the launcher's own windows.
        return (listener: Listener) => {
          listenersByChannel.set(channel, listener);
          const latestArgs = latestEventArgsByChannel.get(channel);
          // Wait until the script that subscribes has ended: it may not be ready for an event yet.
          if (latestArgs) queueMicrotask(() => deliverEvent(channel, latestArgs));
        };
    }
  };

  const api = Object.fromEntries(
    Object.entries(GAME_API_METHODS)
      .filter(([name]) => !(METHODS_NOT_AVAILABLE_IN_WIDGETS as readonly string[]).includes(name))
      .map(([name, entry]) => [
        name,
        METHODS_IGNORED_IN_WIDGETS.has(name) ? () => {} : createApiMethod(entry),
      ]),
  );

  return { api: api as unknown as WidgetApi, deliverEvent };
};
