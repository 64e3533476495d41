/** What a widget's frame and the page around it say to each other, on whichever surface. */
export type HostMessage =
  | { __zl: 'forward'; channel: string; args: unknown[] }
  | { __zl: 'invokeResult'; id: number; ok: boolean; result?: unknown; error?: string }
  /** Another page is to take its place: what has it counted? */
  | { __zl: 'askTotals' }
  /** What the page before it had counted */
  | { __zl: 'goOn'; totals: unknown }
  /** On Studio's canvas: how large the widget is shown, and whether nobody can see it */
  | { __zl: 'canvas'; scale: number; isResting: boolean };

export type FrameMessage =
  /** Its bridge is listening, and may have missed something */
  | { __zl: 'ready' }
  /** A script or a stylesheet of the page didn't come */
  | { __zl: 'incomplete' }
  | { __zl: 'emit'; channel: string; args: unknown[] }
  | { __zl: 'invoke'; id: number; method: string; args: unknown[] }
  /** It counts, and can go on from what another page has counted */
  | { __zl: 'counting' }
  | { __zl: 'totals'; totals: unknown };

export type BridgeMessage = HostMessage | FrameMessage;

/** Anything may post to a window: only objects that name their kind are ours. */
export const isBridgeMessage = (data: unknown): data is BridgeMessage =>
  typeof data === 'object' && data !== null && '__zl' in data && typeof data.__zl === 'string';
