/** What a widget's frame and the link host page say to each other. */
export type HostMessage =
  | { __zl: 'forward'; channel: string; args: unknown[] }
  | { __zl: 'invokeResult'; id: number; ok: boolean; result?: unknown; error?: string };

export type FrameMessage =
  | { __zl: 'ready' }
  | { __zl: 'emit'; channel: string; args: unknown[] }
  | { __zl: 'invoke'; id: number; method: string; args: unknown[] };

/** Anything may post to a window: only objects that name their kind are ours. */
export const isLinkMessage = (data: unknown): data is HostMessage | FrameMessage =>
  typeof data === 'object' && data !== null && '__zl' in data && typeof data.__zl === 'string';

/** A forwarded event as the server writes it, or nothing when it can't be read. */
export const readForward = (text: string): { channel: string; args: unknown[] } | undefined => {
  try {
    const { channel, args } = JSON.parse(text) as { channel?: unknown; args?: unknown };
    return typeof channel === 'string' ? { channel, args: Array.isArray(args) ? args : [] } : undefined;
  } catch {
    return undefined;
  }
};
