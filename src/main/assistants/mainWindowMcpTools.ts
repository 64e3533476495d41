import type { McpOperation } from '../../shared/playground/mcpTools.ts';
import { type Clock, repeatEvery } from '../clock.ts';
import type { WindowRegistry } from '../windows/windowRegistry.ts';
import {
  createPendingToolCalls,
  toolError,
  type ToolResult,
  type PendingToolCalls,
} from './pendingToolCalls.ts';

const DEFAULT_TIMEOUT_MS = 15_000;
/**
 * How long a launch may take, in ms. The page responds after 40 s at the latest, so this is a little longer.
 */
const LAUNCH_TIMEOUT_MS = 45_000;
/**
 * How often a call is sent again until the page responds, in ms. The page may still be loading. It ignores
 * calls that it has already received.
 */
const RESEND_INTERVAL_MS = 1_000;

/**
 * The AI assistants' tools that run in the main window, because only its page knows the store, the gifts and
 * the translated texts.
 */
export interface MainWindowMcpTools extends Pick<PendingToolCalls, 'handleResult'> {
  runOperation(
    operation: McpOperation,
    args: Record<string, unknown>,
    signal: AbortSignal,
  ): Promise<ToolResult>;
}

export function createMainWindowMcpTools(
  windows: Pick<WindowRegistry, 'mainWindow' | 'sendToMainWindow'>,
  clock: Clock,
): MainWindowMcpTools {
  const calls = createPendingToolCalls(clock);
  return {
    handleResult: calls.handleResult,
    async runOperation(operation, args, signal) {
      if (!windows.mainWindow)
        return toolError("Zanderloop's window is closed. Ask the streamer to open it.");
      const timeout = {
        ms: operation === 'launch' ? LAUNCH_TIMEOUT_MS : DEFAULT_TIMEOUT_MS,
        message: "Zanderloop's window doesn't answer. Try again in a moment.",
      };
      let stopResending = () => {};
      const startSending = (id: string) => {
        const sendCall = () => windows.sendToMainWindow('mcp:renderer-call', { id, op: operation, args });
        stopResending = repeatEvery(RESEND_INTERVAL_MS, sendCall, clock);
        sendCall();
      };
      return calls.startCall(startSending, timeout, signal).finally(() => stopResending());
    },
  };
}
