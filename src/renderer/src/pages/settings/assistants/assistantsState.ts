import type {
  ClaudeSetupOutcome,
  McpClient,
  McpPanelState,
} from '../../../../../shared/records/playground.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import type { TextKey } from '../../../i18n/index.ts';

interface AssistantsState {
  /** Undefined until the main process has responded. Null if this launcher has no server for assistants. */
  serverState: McpPanelState | null | undefined;
  isConnecting: boolean;
  /** The result of connecting Claude Desktop, or of creating a new key. */
  result: {
    action: 'claude' | 'key';
    setupOutcome?: ClaudeSetupOutcome;
    text: TextKey;
    isSuccess: boolean;
  } | null;
  /** The app whose configuration has just been copied. Its button says so for a moment. */
  copiedClient: McpClient | null;
}

const COPIED_MS = 2_000;

const assistants = createStore<AssistantsState>(
  { serverState: undefined, isConnecting: false, result: null, copiedClient: null },
  () => {
    let isSubscribed = true;
    const setServerState = (serverState: McpPanelState | null) =>
      isSubscribed && assistants.change({ serverState });
    const stop = window.api?.onMcpState(setServerState);
    void (window.api?.mcpGetState() ?? Promise.resolve(null)).catch(() => null).then(setServerState);
    return () => {
      isSubscribed = false;
      stop?.();
      assistants.change({ result: null });
    };
  },
);

export const useAssistantsState = () => useStore(assistants);

/** Switches the server for assistants on or off. The main process then sends the new state of the server. */
export const setAssistantServerEnabled = (isOn: boolean) =>
  void window.api?.mcpSetEnabled(isOn).catch(() => {});

const CLAUDE_TEXTS = {
  opened: 'mcp.claude.opened',
  notInstalled: 'mcp.claude.notInstalled',
  openFailed: 'mcp.claude.openFailed',
  noBundle: 'mcp.claude.noBundle',
} as const;

export async function connectClaudeDesktop() {
  assistants.change({ isConnecting: true, result: null });
  const setupOutcome =
    (await window.api?.mcpInstallClaude().catch(() => 'openFailed' as const)) ?? 'openFailed';
  assistants.change({
    isConnecting: false,
    result: {
      action: 'claude',
      setupOutcome,
      text: CLAUDE_TEXTS[setupOutcome],
      isSuccess: setupOutcome === 'opened',
    },
  });
}

export async function renewAssistantKey() {
  const hasNewKey = (await window.api?.mcpRotateToken().catch(() => false)) === true;
  if (!hasNewKey) return;
  assistants.change({
    copiedClient: null,
    result: { action: 'key', text: 'mcp.reset.done', isSuccess: true },
  });
}

let copiedTimer: ReturnType<typeof setTimeout> | undefined;

export async function copyAssistantConfiguration(client: McpClient) {
  const text = assistants.get().serverState?.configurations?.[client];
  if (text === undefined) return;
  try {
    await navigator.clipboard.writeText(text);
  } catch {
    // Copying has failed. The streamer can still select the text and copy it by hand.
    return;
  }
  assistants.change({ copiedClient: client });
  clearTimeout(copiedTimer);
  copiedTimer = setTimeout(() => assistants.change({ copiedClient: null }), COPIED_MS);
}
