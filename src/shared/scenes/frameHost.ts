import { emitAllowlist, type SendChannel, stickyChannels } from '../channels.ts';
import { type HostMessage, isBridgeMessage } from './frameMessages.ts';

export interface InvokeAnswer {
  ok?: boolean;
  result?: unknown;
  error?: string;
}

/** The way from the page around the frames to the launcher. */
export interface FrameHostRoad {
  emit(channel: SendChannel, args: unknown[]): void;
  invoke(method: string, args: unknown[]): Promise<InvokeAnswer | null>;
}

export interface FrameHost {
  /** Takes an event for the widgets: post the answer to every frame. */
  forward(channel: string, args: unknown[]): HostMessage;
  /** Takes what a frame's window has posted. `reply` posts to that window alone. */
  hear(data: unknown, reply: (message: HostMessage) => void): void;
}

const isAllowed = (channel: unknown): channel is SendChannel =>
  (emitAllowlist as readonly unknown[]).includes(channel);

/** What every page does that shows widgets in frames. Frames have no bridge of their own: they speak through it. */
export function createFrameHost(road: FrameHostRoad): FrameHost {
  const sticky = new Map<string, unknown[]>();
  return {
    forward(channel, args) {
      if ((stickyChannels as readonly string[]).includes(channel)) sticky.set(channel, args);
      return { __zl: 'forward', channel, args };
    },
    hear(data, reply) {
      if (!isBridgeMessage(data)) return;
      if (data.__zl === 'ready') {
        // Else a widget that loads late plays at full volume until somebody touches the slider.
        for (const [channel, args] of sticky) reply({ __zl: 'forward', channel, args });
      } else if (data.__zl === 'emit') {
        if (isAllowed(data.channel)) road.emit(data.channel, Array.isArray(data.args) ? data.args : []);
      } else if (data.__zl === 'invoke') {
        const { id, method, args } = data;
        road.invoke(method, args).then(
          (answer) =>
            reply({
              __zl: 'invokeResult',
              id,
              ok: Boolean(answer?.ok),
              result: answer?.result,
              error: answer?.error,
            }),
          (error: unknown) => reply({ __zl: 'invokeResult', id, ok: false, error: String(error) }),
        );
      }
    },
  };
}
