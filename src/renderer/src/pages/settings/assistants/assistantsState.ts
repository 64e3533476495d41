import type {
  ClaudeSetupOutcome,
  McpClient,
  McpPanelState,
} from '../../../../../shared/records/playground.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import type { TextKey } from '../../../i18n/index.ts';

interface Assistants {
  /** Undefined until the main process has responded. Null if this launcher has no server for assistants. */
  panel: McpPanelState | null | undefined;
  isConnecting: boolean;
  /** The result of connecting Claude Desktop, or of creating a new key. */
  outcome: { of: 'claude' | 'key'; is?: ClaudeSetupOutcome; text: TextKey; isGood: boolean } | null;
  /** The app whose configuration has just been copied. Its button says so for a moment. */
  copied: McpClient | null;
}

const COPIED_MS = 2_000;

const assistants = createStore<Assistants>(
  { panel: undefined, isConnecting: false, outcome: null, copied: null },
  () => {
    let isFollowed = true;
    const take = (panel: McpPanelState | null) => isFollowed && assistants.change({ panel });
    const stop = window.api?.onMcpState(take);
    void (window.api?.mcpGetState() ?? Promise.resolve(null)).catch(() => null).then(take);
    return () => {
      isFollowed = false;
      stop?.();
      assistants.change({ outcome: null });
    };
  },
);

export const useAssistants = () => useStore(assistants);

/** Switches the server for assistants on or off. The main process then sends the new state of the panel. */
export const letAssistantsIn = (on: boolean) => void window.api?.mcpSetEnabled(on).catch(() => {});

const CLAUDE_TEXTS = {
  opened: 'mcp.claude.opened',
  notInstalled: 'mcp.claude.notInstalled',
  openFailed: 'mcp.claude.openFailed',
  noBundle: 'mcp.claude.noBundle',
} as const;

export async function connectClaude() {
  assistants.change({ isConnecting: true, outcome: null });
  const is = (await window.api?.mcpInstallClaude().catch(() => 'openFailed' as const)) ?? 'openFailed';
  assistants.change({
    isConnecting: false,
    outcome: { of: 'claude', is, text: CLAUDE_TEXTS[is], isGood: is === 'opened' },
  });
}

export async function renewKey() {
  const isDone = (await window.api?.mcpRotateToken().catch(() => false)) === true;
  if (!isDone) return;
  assistants.change({ copied: null, outcome: { of: 'key', text: 'mcp.reset.done', isGood: true } });
}

let timer: ReturnType<typeof setTimeout> | undefined;

export async function copyConfiguration(client: McpClient) {
  const text = assistants.get().panel?.configurations[client];
  if (text === undefined) return;
  try {
    await navigator.clipboard.writeText(text);
  } catch {
    // The streamer can still copy the text by hand.
    return;
  }
  assistants.change({ copied: client });
  clearTimeout(timer);
  timer = setTimeout(() => assistants.change({ copied: null }), COPIED_MS);
}
