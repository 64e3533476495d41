import type { SessionAuth } from './launcher.ts';

export interface GameDownloadRequest {
  gameId: string;
  /** Ignored */
  supabaseUrl?: string;
  /** The version that the page expects */
  targetVersion?: string;
  auth?: SessionAuth;
}

export interface DownloadProgress {
  gameId: string;
  status: 'downloading' | 'extracting' | 'complete' | 'error';
  /** 0 to 100 */
  percent: number;
  /** With "error" */
  error?: string;
}

export interface DownloadComplete {
  gameId: string;
  success: boolean;
  /** Without success */
  error?: string;
}

export interface GameUpdateInfo {
  gameId: string;
  /** Null when the game is not installed */
  localVersion: string | null;
  remoteVersion: string;
  needsUpdate: true;
  needsInstall: boolean;
}

export interface LaunchGameRequest {
  gameId: string;
  /** The account's access token */
  token?: string;
  lang: string;
  /** The document that the Playground opens */
  pg?: string;
  /** Of the document */
  channel?: 'live' | 'draft' | 'review';
  /** Bring the game forward if it runs */
  focus?: true;
}

export interface RunningStatus {
  /** Whether one runs */
  game: boolean;
  gameId: string | null;
}

export interface RunningStatusAnswer {
  game: boolean;
  gameId: string | null;
  giftUi: false;
}

export interface LaunchBlocked {
  gameId: string;
  reason: 'unknown-game' | 'launcher-update-required' | 'not-signed-in' | 'boot-failed';
  /** With "launcher-update-required" */
  currentVersion?: string;
  /** With "launcher-update-required" */
  requiredVersion?: string;
  /** With "boot-failed" */
  detail?: string;
  /** With "boot-failed": what the trouble is about */
  cls?: 'graphics' | 'assets' | 'other';
  /** With "boot-failed": the window is still there */
  running?: true;
}

export interface PlaygroundOpen {
  id: string;
  channel: 'live' | 'draft' | 'review' | null;
}

export interface GiftUiRequest {
  gameId: string;
}

export interface GameDiag {
  /** At most 40 characters */
  gameId?: string;
  /** "boot.failed", or any word */
  kind?: string;
  detail?: string;
  /** "Render: …" tells of a picture that failed */
  message?: string;
  /** Added by the process that shows the game */
  webgl?: string;
}
