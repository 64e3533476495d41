import { fieldsOf, isRecord } from '../../../../shared/fields.ts';
import type { McpRendererCall, McpRendererResult } from '../../../../shared/records/playground.ts';
import { McpUserError, mcpErrorText } from './mcpErrors.ts';

type Op = McpRendererCall['op'];
type Arguments = Readonly<Record<string, unknown>>;
/** What the launcher's page answers to AI assistants. An op that fails throws. */
export type McpHandlers = Record<Op, (args: Arguments) => unknown>;

export const MCP_OPS: ReadonlySet<string> = new Set<Op>(['launch', 'games', 'actions', 'gifts']);

const MOST_SEEN = 200;

interface McpBridge {
  installed: boolean;
  active: McpHandlers | null;
  /** The last calls, so that one which comes twice is answered once. */
  seen: string[];
}

declare global {
  interface Window {
    /** Outlives the components that answer. */
    __zlMcpBridge?: McpBridge;
  }
}

const isOp = (op: string): op is Op => MCP_OPS.has(op);

async function answer(
  bridge: McpBridge,
  op: string,
  args: Arguments,
): Promise<Omit<McpRendererResult, 'id'>> {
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

async function hear(bridge: McpBridge, received: readonly unknown[]) {
  const { id, op, args } = fieldsOf(received.find((part) => isRecord(part) && 'op' in part));
  if ((typeof id !== 'string' && typeof id !== 'number') || typeof op !== 'string' || op === '') return;
  const key = `${typeof id}:${id}`;
  if (bridge.seen.includes(key)) return;
  bridge.seen = [...bridge.seen, key].slice(-MOST_SEEN);
  const answered = await answer(bridge, op, fieldsOf(args));
  window.api?.mcpRendererResult({ id, ...answered });
}

/** Lets these answer from now on. The answer takes them away, unless others have taken their place. */
export function installMcpBridge(handlers: McpHandlers): () => void {
  const bridge = (window.__zlMcpBridge ??= { installed: false, active: null, seen: [] });
  if (!bridge.installed && window.api) {
    bridge.installed = true;
    window.api.onMcpRendererCall((...received: unknown[]) => void hear(bridge, received));
  }
  bridge.active = handlers;
  return () => {
    if (bridge.active === handlers) bridge.active = null;
  };
}

const refuse = () => {
  throw new McpUserError(
    'Zanderloop is signed out. Ask the streamer to sign in to Zanderloop, then try again.',
  );
};
export const SIGNED_OUT_MCP_HANDLERS: McpHandlers = {
  launch: refuse,
  games: refuse,
  actions: refuse,
  gifts: refuse,
};
