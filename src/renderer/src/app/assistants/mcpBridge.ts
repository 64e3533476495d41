import { asRecord, isRecord } from '../../../../shared/fields.ts';
import type { McpRendererCall, McpRendererResult } from '../../../../shared/records/playground.ts';
import { McpUserError, mcpErrorText } from './mcpErrors.ts';

type Op = McpRendererCall['op'];
type Arguments = Readonly<Record<string, unknown>>;
/**
 * The functions by which the launcher page handles requests of AI assistants, by operation. They throw if the
 * operation fails.
 */
export type McpHandlers = Record<Op, (args: Arguments) => unknown>;

export const MCP_OPS: ReadonlySet<string> = new Set<Op>(['launch', 'games', 'actions', 'gifts']);

const MAX_REMEMBERED_CALLS = 200;

interface McpBridge {
  installed: boolean;
  active: McpHandlers | null;
  /**
   * The latest requests, as `"string:12"` or `"number:12"`: type and value of the id. A request that arrives
   * twice is handled once.
   */
  seen: string[];
}

declare global {
  interface Window {
    /** Stored on `window`, because it must outlive the components that install handlers. */
    __zlMcpBridge?: McpBridge;
  }
}

const isOp = (op: string): op is Op => MCP_OPS.has(op);

async function runOp(bridge: McpBridge, op: string, args: Arguments): Promise<Omit<McpRendererResult, 'id'>> {
  if (!isOp(op)) {
    return { ok: false, error: `Zanderloop's launcher doesn't know the request "${op}".` };
  }
  if (!bridge.active) {
    return { ok: false, error: "Zanderloop's launcher window isn't ready yet. Try again in a few seconds." };
  }
  try {
    return { ok: true, data: await bridge.active[op](args) };
  } catch (error) {
    return { ok: false, error: mcpErrorText(error) };
  }
}

async function handleCall(bridge: McpBridge, listenerArgs: readonly unknown[]) {
  const { id, op, args } = asRecord(listenerArgs.find((part) => isRecord(part) && 'op' in part));
  if ((typeof id !== 'string' && typeof id !== 'number') || typeof op !== 'string' || op === '') return;
  const key = `${typeof id}:${id}`;
  if (bridge.seen.includes(key)) return;
  bridge.seen = [...bridge.seen, key].slice(-MAX_REMEMBERED_CALLS);
  const result = await runOp(bridge, op, asRecord(args));
  window.api?.mcpRendererResult({ id, ...result });
}

/**
 * Handles requests of AI assistants with `handlers` from now on. Returns a function that removes them, unless
 * newer handlers have replaced them.
 */
export function installMcpBridge(handlers: McpHandlers): () => void {
  const bridge = (window.__zlMcpBridge ??= { installed: false, active: null, seen: [] });
  if (!bridge.installed && window.api) {
    bridge.installed = true;
    window.api.onMcpRendererCall((...listenerArgs: unknown[]) => void handleCall(bridge, listenerArgs));
  }
  bridge.active = handlers;
  return () => {
    if (bridge.active === handlers) bridge.active = null;
  };
}

const throwSignedOut = () => {
  throw new McpUserError(
    'Zanderloop is signed out. Ask the streamer to sign in to Zanderloop, then try again.',
  );
};
export const SIGNED_OUT_MCP_HANDLERS: McpHandlers = {
  launch: throwSignedOut,
  games: throwSignedOut,
  actions: throwSignedOut,
  gifts: throwSignedOut,
};
