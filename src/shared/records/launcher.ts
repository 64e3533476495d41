export interface ChatNotice {
  /** required; longer texts are clipped by code points; at most 80 characters */
  title: string;
  /** Longer texts are clipped by code points; at most 180 characters */
  body: string;
  /** required; matches ^[a-z0-9-]{1,24}$ */
  channel: string;
  /** required; 1 to 15 digits */
  id: string;
}

export interface ChatNoticeClick {
  channel: string;
  id: string;
}

export interface StreakNotice {
  /** required; longer texts are clipped by code points; at most 80 characters */
  title: string;
  /** May be empty; at most 180 characters */
  body: string;
}

export interface CloudLocalChange {
  key: 'gift-bindings' | 'game-actions' | 'overlay-layouts' | 'sound-effects' | 'game-prefs';
  /** The store's whole new content */
  data: Record<string, unknown>;
}

export interface LauncherUpdateStatus {
  /** "idle", "checking", "available", "downloading", "downloaded", "not-available" or "error" */
  status: 'idle' | 'checking' | 'available' | 'downloading' | 'downloaded' | 'not-available' | 'error';
  /** The version concerned (absent for checking and error) */
  version?: string;
  /** Downloading only: 0 … 100; 0 to 100 */
  percent?: number;
  /** Downloaded only: the installer file */
  installerPath?: string;
  /** Error only: the message */
  error?: string;
  /** True when the status comes from a timer check; added to every published status */
  background?: boolean;
}

export interface UpdateCheckAnswer {
  ok: boolean;
  /** With ok true: the feed's version, or null */
  version?: string | null;
  /** With ok false: "dev-build" in development builds, else the failure's message */
  reason?: string;
}

export interface UpdateDownloadAnswer {
  ok: boolean;
  /** With ok false: "dev-build", "no-update-info" or the failure's message */
  reason?: string;
}

export interface GoogleStartAnswer {
  /** Of the listening catcher */
  port?: 8765 | 8766 | 8767 | 8768 | 8769;
  /** When no catcher could listen; "No free loopback port for sign-in." when all five ports are in use */
  error?: string;
}

export interface GoogleCode {
  /** The code query parameter */
  code: string | null;
  /** error_description, else error */
  error: string | null;
}

export interface SessionAuth {
  /** The account's access token */
  accessToken?: string;
}
