import { stickyChannels } from '../../shared/channels.ts';
import { type BridgeMethod, GAME_API_METHODS, type GameApi } from '../../shared/pageBridge.ts';

/** How a page without the launcher's own bridge reaches it. */
export interface Transport {
  emit(channel: string, args: unknown[]): void;
  invoke(method: string, args: unknown[]): Promise<unknown>;
}

/** What only launcher windows offer. */
const ABSENT = new Set<string>([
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
/** A page pasted into a browser source must not drop the live connection, and has no application to quit. */
const INERT = new Set<string>(['tiktokConnect', 'tiktokDisconnect', 'quitApp']);

type Listener = (...args: unknown[]) => void;

/** The `gameAPI` of link surfaces: the launcher's own, less what a browser source has no business with. */
export const linkApi = (
  transport: Transport,
): { api: GameApi; deliver: (channel: string, args: unknown[]) => void } => {
  const listeners = new Map<string, Listener>();
  /** What pages still need who subscribe after it came: their scripts load while the host is already talking. */
  const sticky = new Map<string, unknown[]>();

  const deliver = (channel: string, args: unknown[]): void => {
    if ((stickyChannels as readonly string[]).includes(channel)) sticky.set(channel, args);
    try {
      // A strike carries nothing, whatever was forwarded with it.
      listeners.get(channel)?.(...(channel === 'lightning:strike' ? [] : args));
    } catch (error) {
      console.error(error);
    }
  };

  const method = ({ kind, channel, shape }: BridgeMethod<(...args: never[]) => unknown>) => {
    switch (kind) {
      case 'send':
        return (...args: unknown[]) => transport.emit(channel, shape?.(...args) ?? args.slice(0, 1));
      case 'invoke':
        return (...args: unknown[]) => transport.invoke(channel, args);
      default:
        // One listener a channel, as in the launcher's windows.
        return (listener: Listener) => {
          listeners.set(channel, listener);
          const last = sticky.get(channel);
          // Later, when the script that subscribes has run to its end.
          if (last) queueMicrotask(() => deliver(channel, last));
        };
    }
  };

  const api = Object.fromEntries(
    Object.entries(GAME_API_METHODS)
      .filter(([name]) => !ABSENT.has(name))
      .map(([name, entry]) => [name, INERT.has(name) ? () => {} : method(entry)]),
  );

  return { api: api as unknown as GameApi, deliver };
};
