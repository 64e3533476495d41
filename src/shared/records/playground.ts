import type { McpOperation, McpToolName } from '../playground/mcpTools.ts';

/** A request for one page of the published Playground games. */
export interface CommunityListingRequest {
  token?: string;
  sort?: 'popular' | 'new';
  /** The number of games on a page, 1 to 24. */
  limit?: number;
  /** The `next` of the previous page. Missing for the first page. */
  cursor?: string;
  /** No longer used. */
  q?: string;
}

export interface CommunityListingResult {
  ok: boolean;
  /** With `ok`. */
  games?: CommunityGameEntry[];
  /** With `ok`: the `cursor` of the next page. Missing on the last page. */
  next?: string;
  /** Without `ok`: "auth", "not-deployed", "unavailable", "offline", or an error code of the server. */
  code?: string;
}

/** The game from which another one was copied and changed. */
export interface RemixSource {
  id: string;
  title: string;
  author: string;
}

/** A published Playground game. */
export interface CommunityGameEntry {
  /** "g-" and ten letters or digits. */
  id: string;
  title: string;
  blurb?: string;
  author?: string;
  /** The thumbnail as a data URL. */
  thumb?: string | null;
  likes?: number;
  plays?: number;
  /** As ISO 8601 text. */
  publishedAt?: string | null;
  /** The game belongs to the signed-in account. */
  mine?: boolean;
  remixOf?: RemixSource | null;
}

/**
 * A request of the MCP server to the launcher page, for instance to launch a game. The MCP server lets AI
 * assistants control Zanderloop.
 */
export interface McpRendererCall {
  id: string | number;
  op: McpOperation;
  args?: Record<string, unknown>;
}

/** The launcher page's response to the call with this `id`. */
export interface McpRendererResult {
  id: string | number;
  ok: boolean;
  /** With `ok`. */
  data?: unknown;
  /** Without `ok`. */
  error?: string;
}

/** The time after which a result is no longer wanted, in ms since 1970. */
type Deadline = number;

/** An AI assistant has called a tool that the Playground game runs. */
export interface PlaygroundToolCall {
  /** Unique. */
  id: string;
  tool: string;
  /** Already validated against the tool's schema. */
  args: unknown;
  /**
   * When the assistant gives up waiting, in ms since 1970. After that, the game must not run the call: the
   * assistant may have called the tool again.
   */
  until: Deadline;
}

/** The Playground game's response to the call with this `id`. */
export interface PlaygroundToolResult {
  id: string;
  ok: boolean;
  /** With `ok`. */
  data?: unknown;
  /** With `ok`: a screenshot for the assistant, in base64. */
  image?: { mimeType: string; data: string };
  /** Without `ok`: an English text for the assistant. */
  error?: string;
}

/** AI apps into which the streamer pastes a configuration to connect them. */
export type McpClient = 'claudeCode' | 'cursor' | 'vscode' | 'windsurf' | 'generic';

/** What the launcher page shows about the MCP server. */
export interface McpPanelState {
  /** The streamer has switched the server on. True even if it could not start. */
  enabled: boolean;
  status: { at: 'off' | 'starting' } | { at: 'on'; address: string } | { at: 'error'; error: string };
  /**
   * The secret key with which apps connect. It is also part of `configurations`. Streamers may be sharing
   * their screen: only show it after a click.
   */
  key: string;
  /**
   * The text to paste into each app. Null before the server's first start: the text contains the port that the
   * server has found then.
   */
  configurations: Record<McpClient, string> | null;
  /**
   * Whether the launcher can set up the connection in the app Claude Desktop, so that the streamer needn't
   * paste `configurations` there.
   */
  canSetUpClaude: boolean;
  /** The last tool calls, the newest first. */
  activity: { id: number; tool: McpToolName; ok: boolean }[];
}

/**
 * The result of installing the connection in Claude Desktop. "noBundle": this build doesn't contain the file
 * for it.
 */
export type ClaudeSetupOutcome = 'opened' | 'notInstalled' | 'openFailed' | 'noBundle';
