import { asRecord, isRecord } from '../../../../shared/fields.ts';
import type { McpOperation, McpOperationArguments } from '../../../../shared/playground/mcpTools.ts';
import type { McpRendererResult } from '../../../../shared/records/playground.ts';
import { McpUserError, mcpErrorText } from './mcpErrors.ts';

/**
 * The functions by which the launcher page handles requests of AI assistants, by operation. They throw if the
 * operation fails.
 */
export type McpHandlers = {
  [Operation in McpOperation]: (args: McpOperationArguments<Operation>) => unknown;
};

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

export const MCP_OPS: ReadonlySet<string> = new Set(Object.keys(SIGNED_OUT_MCP_HANDLERS));

const MAX_REMEMBERED_CALLS = 200;

interface AssistantCallState {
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
    __zlMcpBridge?: AssistantCallState;
  }
}

const isOp = (op: string): op is McpOperation => MCP_OPS.has(op);

async function runOp(
  assistantCalls: AssistantCallState,
  op: string,
  args: Record<string, unknown>,
): Promise<Omit<McpRendererResult, 'id'>> {
  if (!isOp(op)) {
    return { ok: false, error: `Zanderloop's launcher doesn't know the request "${op}".` };
  }
  if (!assistantCalls.active) {
    return { ok: false, error: "Zanderloop's launcher window isn't ready yet. Try again in a few seconds." };
  }
  try {
    // The cast is safe: the main process has checked the arguments against the tool's schema.
    return { ok: true, data: await assistantCalls.active[op](args as never) };
  } catch (error) {
    return { ok: false, error: mcpErrorText(error) };
  }
}

async function handleCall(assistantCalls: AssistantCallState, messageParts: readonly unknown[]) {
  const { id, op, args } = asRecord(messageParts.find((part) => isRecord(part) && 'op' in part));
  if ((typeof id !== 'string' && typeof id !== 'number') || typeof op !== 'string' || op === '') return;
  const key = `${typeof id}:${id}`;
  if (assistantCalls.seen.includes(key)) return;
  assistantCalls.seen = [...assistantCalls.seen, key].slice(-MAX_REMEMBERED_CALLS);
  const result = await runOp(assistantCalls, op, asRecord(args));
  window.api?.mcpRendererResult({ id, ...result });
}

/**
 * Handles requests of AI assistants with `handlers` from now on. Returns a function that removes them, unless
 * newer handlers have replaced them.
 */
export function installMcpBridge(handlers: McpHandlers): () => void {
  const assistantCalls = (window.__zlMcpBridge ??= { installed: false, active: null, seen: [] });
  if (!assistantCalls.installed && window.api) {
    assistantCalls.installed = true;
    window.api.onMcpRendererCall(
      (...messageParts: unknown[]) => void handleCall(assistantCalls, messageParts),
    );
  }
  assistantCalls.active = handlers;
  return () => {
    if (assistantCalls.active === handlers) assistantCalls.active = null;
  };
}
