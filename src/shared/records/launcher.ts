import type { LanguageCode } from '../languages.ts';

export interface ChatNotice {
  /** Clipped to 80 characters */
  title: string;
  /** Clipped to 180 characters */
  body: string;
  /** `a-z`, `0-9` and "-", at most 24 */
  channel: string;
  /** 1 to 15 digits */
  id: string;
}

export interface ChatNoticeClick {
  channel: string;
  id: string;
}

export interface StreakNotice {
  /** Clipped to 80 characters */
  title: string;
  /** Clipped to 180 characters; may be empty */
  body: string;
}

/** The settings that the account has a copy of, each a document; in the order in which they are brought there. */
export const SETTING_KEYS = [
  'gift-bindings',
  'game-actions',
  'overlay-layouts',
  'sound-effects',
  'game-prefs',
  'studio-prefs',
  'app-prefs',
] as const;
export type SettingKey = (typeof SETTING_KEYS)[number];

export interface CloudLocalChange {
  key: SettingKey;
  /** The store's whole new content */
  data: Record<string, unknown>;
}

/** A row of the account's table `user_settings`, as a page has read it. */
export interface SettingRow {
  key: string;
  value: unknown;
  updated_at: string;
}

/** What Studio remembers of the streamer on all of the account's computers. */
export interface StudioPrefs {
  /** Of all overlays, 0 to 100. */
  volume?: number;
  /** As typed. */
  tiktokUsername?: string;
}

/** What the launcher does for the streamer unasked. */
export interface AppSwitches {
  /** The launcher looks for its updates by itself. */
  autoUpdate: boolean;
  /** Mentions and replies in the community show on the desktop. */
  notifications: boolean;
  streakReminders: boolean;
}

/** The switches and the language: the same on all of the account's computers. */
export interface AppPrefs extends AppSwitches {
  locale: LanguageCode;
}

/** Preferences of the launcher's pages, as the account has them. */
export type PagePrefs = Partial<Record<'studio-prefs' | 'app-prefs', Record<string, unknown>>>;

export interface SettingUpload {
  key: SettingKey;
  value: Record<string, unknown>;
  updated_at: string;
  /** The `updated_at` of the row that it replaces; null to add the first. */
  over: string | null;
}

/** What came of bringing the account's settings and this computer's together. */
export interface SettingsMeeting {
  /** What the account lacks. */
  uploads: SettingUpload[];
  /** What is new here. */
  prefs: PagePrefs;
}

/** Why an update of the launcher came to nothing, for a page to tell in the streamer's words */
export type UpdateFailure =
  /** No connection to the update service */
  | 'unreachable'
  /** It answered, but has no update to give */
  | 'refused'
  /** The download began and broke off */
  | 'cut-off'
  /** What arrived is not what was published, or nothing tells whether it is */
  | 'damaged'
  /** The way to the update leaves HTTPS */
  | 'insecure'
  /** No room for the update */
  | 'disk-full'
  /** The temporary folder can't be written */
  | 'disk-refused'
  /** The installer was changed on the disk after its download */
  | 'changed'
  /** The system didn't start the installer */
  | 'not-started';

export interface LauncherUpdateStatus {
  status: 'idle' | 'checking' | 'available' | 'downloading' | 'downloaded' | 'not-available' | 'error';
  /** Missing with "checking" and "error" */
  version?: string;
  /** With "downloading", 0 to 100 */
  percent?: number;
  /** With "downloaded" */
  installerPath?: string;
  /** With "error": for support, in English */
  error?: string;
  /** With "error" */
  failure?: UpdateFailure;
  /** From the timer, not from the streamer */
  background?: boolean;
}

export interface UpdateCheckAnswer {
  ok: boolean;
  /** With `ok`: the version on offer, or null */
  version?: string | null;
  /** Without `ok`: "dev-build", or what went wrong */
  reason?: string;
}

export interface UpdateDownloadAnswer {
  ok: boolean;
  /** Without `ok`: "dev-build", "no-update-info", or what went wrong */
  reason?: string;
}

export interface GoogleStartAnswer {
  /** Where the browser brings the sign-in back */
  port?: number;
  /** When none of the ports is free */
  error?: string;
}

export interface GoogleCode {
  code: string | null;
  error: string | null;
}

export interface SessionAuth {
  accessToken?: string;
}
