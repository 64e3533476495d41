export interface CommunityListingRequest {
  /** The launcher's current access token */
  token?: string;
  /** "popular" (anything other than "new" reads as "popular"); default "popular" */
  sort?: 'popular' | 'new';
  /** 12 when it is 0 or not a number; then held within 1 to 24; default 12 */
  limit?: number;
  /** 1 to 6 decimal digits */
  cursor?: string;
  /** Left out of the request; at most 60 characters */
  q?: string;
}

export interface CommunityListingAnswer {
  ok: boolean;
  /** With ok true */
  games?: CommunityGameEntry[];
  /** With ok true: the cursor of the following page, absent at the end */
  next?: string;
  /** With ok false: "auth", "not-deployed", "unavailable", "offline" made by the main process, or the server's own code such as "forbidden" (shown as an empty list) */
  code?: string;
}

export interface RemixOf {
  /** At most 20 characters */
  id: string;
  /** At most 60 characters */
  title: string;
  /** At most 40 characters */
  author: string;
}

export interface CommunityGameEntry {
  /** The entry's id as text; must match ^g-[a-z0-9]{10}$ ("g-" and ten lower-case letters or digits), else the entry is dropped; matches ^g-[a-z0-9]{10}$ */
  id: string;
  /** The entry's title when it is a string, cut to 60 characters (not trimmed); empty gives "Untitled game"; at most 60 characters */
  title: string;
  /** blurb, cut to 160 characters; empty when not a string; at most 160 characters */
  blurb?: string;
  /** author, cut to 40 characters; empty when not a string; at most 40 characters */
  author?: string;
  /** A data URL of base64 image data of type webp, jpeg or png */
  thumb?: string | null;
  /** Whole part of the number, at least 0 (0 when not a number) */
  likes?: number;
  /** Whole part of the number, at least 0 (0 when not a number) */
  plays?: number;
  /** A string that parses as a date, cut to its first 40 characters; else null */
  publishedAt?: string | null;
  /** True only when the entry's mine is true (the signed-in streamer's own game) */
  mine?: boolean;
  /** When remixOf is an object whose title (cut to 60) is not empty: id cut to 20, title cut to 60, author cut to 40; else null */
  remixOf?: RemixOf | null;
}

export interface McpRendererCall {
  /** required; identifies the call and its result */
  id: string | number;
  /** required, non-empty */
  op: 'launch' | 'games' | 'actions' | 'gifts';
  /** A plain object (not an array); anything else is read as an empty object */
  args?: Record<string, unknown>;
}

export interface McpRendererResult {
  id: string | number;
  ok: boolean;
  /** With ok true */
  data?: unknown;
  /** With ok false; at most 600 characters */
  error?: string;
}
