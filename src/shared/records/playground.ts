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
