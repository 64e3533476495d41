import type { LanguageCode } from '../languages.ts';
import type { VolumeInPercent } from './sounds.ts';

/** A desktop notification for a chat message in the community. */
export interface CommunityChatNotification {
  /** The launcher cuts it to 80 characters. */
  title: string;
  /** The launcher cuts it to 180 characters. */
  body: string;
  /** The id of the community channel: at most 24 characters of a-z, 0-9 and "-". */
  channel: string;
  /** The id of the chat message: 1 to 15 digits. */
  id: string;
}

export interface CommunityChatNotificationClick {
  channel: string;
  id: string;
}

/**
 * A desktop notification about the streamer's weekly streak: how many weeks in a row they have reached their
 * goal of live days. It is shown when the streak is about to break.
 */
export interface WeeklyStreakReminder {
  /** The launcher cuts it to 80 characters. */
  title: string;
  /** The launcher cuts it to 180 characters. May be empty. */
  body: string;
}

/**
 * The settings that are synced with the account, in the order in which they are uploaded. Each key stands for
 * one JSON document.
 */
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

/** Sent when the streamer has changed synced settings on this computer. */
export interface CloudLocalChange {
  key: SettingKey;
  /** The whole settings document after the change. */
  data: DocumentChangedOnThisComputer;
}

type DocumentChangedOnThisComputer = Record<string, unknown>;

/** A row of the table `user_settings` in the account's database. */
export interface AccountSettingRow {
  key: string;
  value: unknown;
  updated_at: string;
}

/** Studio's preferences. They are the same on all computers of the account. */
export interface StudioPrefs {
  /** The volume of all overlays. */
  volume?: VolumeInPercent;
  /** The TikTok name, as the streamer typed it. */
  tiktokUsername?: string;
}

/** The switches on the settings page, in their order there, with their defaults. */
export const DEFAULT_APP_SWITCHES = {
  /** The launcher checks for its own updates regularly. */
  autoUpdate: true,
  /** Show a desktop notification when somebody mentions the streamer in the community, or replies. */
  notifications: true,
  /** Show a desktop notification when the weekly streak is about to break. */
  streakReminders: true,
};
export type AppSwitches = typeof DEFAULT_APP_SWITCHES;

/** The switches and the language. They are the same on all computers of the account. */
export interface AppPrefs extends AppSwitches {
  locale: LanguageCode;
}

/** The preferences of the launcher page and of Studio, by their key in `SETTING_KEYS`. */
export type StudioAndAppPrefs = Partial<Record<'studio-prefs' | 'app-prefs', Record<string, unknown>>>;

/** The `updated_at` of a row in the account's table, as ISO 8601 text. */
type RowUpdateTime = string;
type ReplacedRowUpdateTime = RowUpdateTime;

/** A settings document that the launcher page must write into the account's table. */
export interface SettingUpload {
  key: SettingKey;
  value: Record<string, unknown>;
  updated_at: RowUpdateTime;
  /**
   * The `updated_at` of the row that this upload replaces. If the row has changed since, another computer was
   * faster, and the upload must not replace it. Null if the table has no row for this key yet.
   */
  over: ReplacedRowUpdateTime | null;
}

/** The result of merging the account's settings with this computer's. */
export interface AccountSettingsMergeResult {
  /** Settings that are newer on this computer, and must be uploaded. */
  uploads: SettingUpload[];
  /** Preferences that the account has changed. The page must apply them. */
  prefs: PrefsChangedByAccount;
}

type PrefsChangedByAccount = StudioAndAppPrefs;

/** The installer file was changed after its download. */
type InstallerFileChanged = 'changed';

/** Why an update of the launcher failed. The page shows a text for it in the streamer's language. */
export type LauncherUpdateFailure =
  /** No connection to the update service */
  | 'unreachable'
  /** The update service responded, but without an update */
  | 'refused'
  /** The connection was lost during the download */
  | 'cut-off'
  /** The downloaded file isn't the published one, or the update service sent no checksum for it */
  | 'damaged'
  /** The download URL, or a redirect, doesn't use HTTPS */
  | 'insecure'
  /** The disk is full */
  | 'disk-full'
  /** The launcher can't write to the temporary folder */
  | 'disk-refused'
  | InstallerFileChanged
  /** Windows didn't start the installer */
  | 'not-started';

export interface LauncherUpdateStatus {
  status: 'idle' | 'checking' | 'available' | 'downloading' | 'downloaded' | 'not-available' | 'error';
  /** The new version. Missing with "checking" and "error". */
  version?: string;
  /** With "downloading": the progress, 0 to 100. */
  percent?: number;
  /** With "downloaded". */
  installerPath?: string;
  /** With "error": an English text for support. */
  error?: string;
  /** With "error". */
  failure?: LauncherUpdateFailure;
  /** True if the launcher has checked by itself. False if the streamer has clicked "Check for updates". */
  background?: boolean;
}

export interface UpdateCheckResult {
  ok: boolean;
  /** With `ok`: the available version; null if there is none. */
  version?: string | null;
  /** Without `ok`: "dev-build", or an error message. */
  reason?: string;
}

export interface UpdateDownloadResult {
  ok: boolean;
  /** Without `ok`: "dev-build", "no-update-info", or an error message. */
  reason?: string;
}

/** The result of starting the local server that the browser opens after the sign-in with Google. */
export interface GoogleSignInStartResult {
  /** The port of the local server. */
  port?: number;
  /** Set if all possible ports are in use. */
  error?: string;
}

/** What Google has sent to the local server: a code for the sign-in, or an error. */
export interface GoogleSignInResult {
  code: string | null;
  error: string | null;
}

export interface SessionAuth {
  accessToken?: string;
}
