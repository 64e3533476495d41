import { emitAllowlist, type SendChannel, channelsReplayedToNewPages } from '../channels.ts';
import { type HostMessage, isBridgeMessage } from './frameMessages.ts';

export interface LauncherResponse {
  ok?: boolean;
  result?: unknown;
  error?: string;
}

/** Sends messages from the host, the page around the frames, to the launcher. */
export interface LauncherConnection {
  sendMessage(channel: SendChannel, args: unknown[]): void;
  callMethod(method: string, args: unknown[]): Promise<LauncherResponse | null>;
}

export interface WidgetFrameBridge {
  /**
   * Creates the message with which an event is sent to the frames. Remembers the latest event of some
   * channels, such as the volume, for frames that load later.
   */
  createReplayableMessage(channel: string, args: unknown[]): HostMessage;
  /** Handles a message from a frame. `replyToFrame` must send a message back to this frame. */
  handleMessage(data: unknown, replyToFrame: (message: HostMessage) => void): void;
}

const isAllowedChannel = (channel: unknown): channel is SendChannel =>
  (emitAllowlist as readonly unknown[]).includes(channel);

/**
 * Connects widgets in frames with the launcher. A widget can't call the launcher itself, so it posts its
 * messages to the page around the frames, which passes them on. Only channels that widgets may use are passed
 * on.
 */
export function createWidgetFrameBridge(launcher: LauncherConnection): WidgetFrameBridge {
  /** The latest event of some channels, such as the volume. New frames get them at once. */
  const latestEventArgsByChannel = new Map<string, unknown[]>();
  return {
    createReplayableMessage(channel, args) {
      if ((channelsReplayedToNewPages as readonly string[]).includes(channel))
        latestEventArgsByChannel.set(channel, args);
      return { __zl: 'forward', channel, args };
    },
    handleMessage(data, replyToFrame) {
      if (!isBridgeMessage(data)) return;
      if (data.__zl === 'ready') {
        // Send the latest events again, such as the volume. Otherwise, a widget that loads late would play
        // sounds at full volume until the streamer moves the slider.
        for (const [channel, args] of latestEventArgsByChannel)
          replyToFrame({ __zl: 'forward', channel, args });
      } else if (data.__zl === 'emit') {
        if (isAllowedChannel(data.channel))
          launcher.sendMessage(data.channel, Array.isArray(data.args) ? data.args : []);
      } else if (data.__zl === 'invoke') {
        const { id, method, args } = data;
        launcher.callMethod(method, args).then(
          (response) =>
            replyToFrame({
              __zl: 'invokeResult',
              id,
              ok: Boolean(response?.ok),
              result: response?.result,
              error: response?.error,
            }),
          (error: unknown) => replyToFrame({ __zl: 'invokeResult', id, ok: false, error: String(error) }),
        );
      }
    },
  };
}
