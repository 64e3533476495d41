/** What a widget's frame and the page around it say to each other, on whichever surface. */
export type HostMessage =
  | { __zl: 'forward'; channel: string; args: unknown[] }
  | { __zl: 'invokeResult'; id: number; ok: boolean; result?: unknown; error?: string };

export type FrameMessage =
  /** Its bridge is listening, and may have missed something */
  | { __zl: 'ready' }
  | { __zl: 'emit'; channel: string; args: unknown[] }
  | { __zl: 'invoke'; id: number; method: string; args: unknown[] };

export type BridgeMessage = HostMessage | FrameMessage;

/** Anything may post to a window: only objects that name their kind are ours. */
export const isBridgeMessage = (data: unknown): data is BridgeMessage =>
  typeof data === 'object' && data !== null && '__zl' in data && typeof data.__zl === 'string';
