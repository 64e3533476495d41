export interface CommunityListingRequest {
  token?: string;
  sort?: 'popular' | 'new';
  /** 1 to 24 */
  limit?: number;
  /** Of the page asked for */
  cursor?: string;
  /** Ignored */
  q?: string;
}

export interface CommunityListingAnswer {
  ok: boolean;
  /** With `ok` */
  games?: CommunityGameEntry[];
  /** With `ok`: the cursor of the following page, if there is one */
  next?: string;
  /** Without `ok`: "auth", "not-deployed", "unavailable", "offline", or a word of the server */
  code?: string;
}

export interface RemixOf {
  id: string;
  title: string;
  author: string;
}

export interface CommunityGameEntry {
  /** "g-" and ten letters or digits */
  id: string;
  title: string;
  blurb?: string;
  author?: string;
  /** A data address */
  thumb?: string | null;
  likes?: number;
  plays?: number;
  /** ISO 8601 */
  publishedAt?: string | null;
  /** Of the signed-in streamer */
  mine?: boolean;
  remixOf?: RemixOf | null;
}

export interface McpRendererCall {
  id: string | number;
  op: 'launch' | 'games' | 'actions' | 'gifts';
  args?: Record<string, unknown>;
}

export interface McpRendererResult {
  id: string | number;
  ok: boolean;
  /** With `ok` */
  data?: unknown;
  /** Without `ok` */
  error?: string;
}

/** A tool call for the Playground game. */
export interface McpCall {
  /** Never used again */
  id: string;
  tool: string;
  /** They fit the tool's schema. */
  args: unknown;
  /** Nobody waits for it any longer after this time, in ms: what comes too late must not happen at all. */
  until: number;
}

export interface McpResult {
  id: string;
  ok: boolean;
  /** With `ok` */
  data?: unknown;
  /** With `ok`: a picture for the assistant, in base64 */
  image?: { mimeType: string; data: string };
  /** Without `ok`: English, for the assistant */
  error?: string;
}

/** Apps that are set up by pasting a configuration. */
export type McpClient = 'claudeCode' | 'cursor' | 'vscode' | 'windsurf' | 'generic';

export interface McpPanelState {
  /** Remembered, whatever became of it. */
  enabled: boolean;
  status: { at: 'off' | 'starting' } | { at: 'on'; address: string } | { at: 'error'; error: string };
  /** It stands in the configurations too. Streamers share their screen: shown only when asked for. */
  key: string;
  configurations: Record<McpClient, string>;
  /** Whether this build can set up Claude Desktop by itself. */
  canSetUpClaude: boolean;
  /** The newest first. */
  activity: { id: number; tool: string; ok: boolean }[];
}

export type ClaudeSetupOutcome = 'opened' | 'notInstalled' | 'openFailed' | 'noBundle';
