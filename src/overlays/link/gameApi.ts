import { replayedChannels } from '../../shared/channels.ts';
import { type BridgeMethod, GAME_API_METHODS, type GameApi } from '../../shared/pageBridge.ts';

/** Sends messages to the launcher: through the page around the frame, or directly to the local server. */
export interface LauncherTransport {
  emit(channel: string, args: unknown[]): void;
  invoke(method: string, args: unknown[]): Promise<unknown>;
}

/** Methods that only exist in the launcher's own windows. */
const MISSING_METHODS = new Set<string>([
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
]);
/** Methods that do nothing here: a web source must neither end the live connection nor close the launcher. */
const DISABLED_METHODS = new Set<string>(['tiktokConnect', 'tiktokDisconnect', 'quitApp']);

type Listener = (...args: unknown[]) => void;

/**
 * Creates the `gameAPI` for widgets in frames and in web sources. It is the same as in the launcher's own
 * windows, except for the methods above. Call `deliverEvent` for each event from the launcher.
 */
export const createGameApi = (
  transport: LauncherTransport,
): { api: GameApi; deliverEvent: (channel: string, args: unknown[]) => void } => {
  const listeners = new Map<string, Listener>();
  /**
   * The latest event of some channels, such as the volume. A script gets it when it subscribes, because the
   * event may have come while the page was still loading.
   */
  const latestEvents = new Map<string, unknown[]>();

  const deliverEvent = (channel: string, args: unknown[]): void => {
    if ((replayedChannels as readonly string[]).includes(channel)) latestEvents.set(channel, args);
    try {
      // Games expect `lightning:strike` without arguments.
      listeners.get(channel)?.(...(channel === 'lightning:strike' ? [] : args));
    } catch (error) {
      console.error(error);
    }
  };

  const createMethod = ({ kind, channel, convertArgs }: BridgeMethod<(...args: never[]) => unknown>) => {
    switch (kind) {
      case 'send':
        return (...args: unknown[]) => transport.emit(channel, convertArgs?.(...args) ?? args.slice(0, 1));
      case 'invoke':
        return (...args: unknown[]) => transport.invoke(channel, args);
      default:
        // A new listener replaces the previous one, as in the launcher's own windows.
        return (listener: Listener) => {
          listeners.set(channel, listener);
          const latestArgs = latestEvents.get(channel);
          // Wait until the script that subscribes has ended: it may not be ready for an event yet.
          if (latestArgs) queueMicrotask(() => deliverEvent(channel, latestArgs));
        };
    }
  };

  const api = Object.fromEntries(
    Object.entries(GAME_API_METHODS)
      .filter(([name]) => !MISSING_METHODS.has(name))
      .map(([name, entry]) => [name, DISABLED_METHODS.has(name) ? () => {} : createMethod(entry)]),
  );

  return { api: api as unknown as GameApi, deliverEvent };
};
