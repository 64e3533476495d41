import type { SessionAuth } from './launcher.ts';

export interface GameDownloadRequest {
  gameId: string;
  /** Not used */
  supabaseUrl?: string;
  /** The version the page expects to install */
  targetVersion?: string;
  auth?: SessionAuth;
}

export interface DownloadProgress {
  /** The game */
  gameId: string;
  /** downloading, extracting, complete or error */
  status: 'downloading' | 'extracting' | 'complete' | 'error';
  /** 0 to 100 */
  percent: number;
  /** With error: the failure text */
  error?: string;
}

export interface DownloadComplete {
  /** The game */
  gameId: string;
  /** The package is in place and recorded */
  success: boolean;
  /** When not successful: the text of the last error progress event; missing on success */
  error?: string;
}

export interface GameUpdateInfo {
  /** The game */
  gameId: string;
  /** The installed version from versions.json; null when the game is not installed or has no entry */
  localVersion: string | null;
  /** The published version */
  remoteVersion: string;
  /** Always true in the list */
  needsUpdate: true;
  /** True when the game is not installed */
  needsInstall: boolean;
}

export interface LaunchGameRequest {
  /** The game to launch or bring forward */
  gameId: string;
  /** The account's access token; the main process takes it as its session token */
  token?: string;
  /** The page's current locale */
  lang: string;
  /** A Playground document id of 1 to 40 characters of a to z, 0 to 9 and hyphens; only for the game "playground" */
  pg?: string;
  /** Only with pg */
  channel?: 'live' | 'draft' | 'review';
  /** Bring the running game forward */
  focus?: true;
}

export interface RunningStatus {
  /** A running game exists and its handle is alive */
  game: boolean;
  /** runningGameId */
  gameId: string | null;
}

export interface RunningStatusAnswer {
  game: boolean;
  gameId: string | null;
  giftUi: false;
}

export interface LaunchBlocked {
  /** The requested game */
  gameId: string;
  /** unknown-game, launcher-update-required, not-signed-in or boot-failed */
  reason: 'unknown-game' | 'launcher-update-required' | 'not-signed-in' | 'boot-failed';
  /** With launcher-update-required: the running launcher's version */
  currentVersion?: string;
  /** With launcher-update-required: the version the update service offers */
  requiredVersion?: string;
  /** With boot-failed: the sanitised failure text */
  detail?: string;
  /** With boot-failed: graphics, assets or other */
  cls?: 'graphics' | 'assets' | 'other';
  /** With boot-failed: true, the game window is still up */
  running?: true;
}

export interface PlaygroundOpen {
  /** The Playground document */
  id: string;
  channel: 'live' | 'draft' | 'review' | null;
}

export interface GiftUiRequest {
  /** Only wire-snip has a gift window */
  gameId: string;
}

export interface GameDiag {
  /** At most 40 characters */
  gameId?: string;
  /** "boot.failed" marks a boot failure; any other kind is plain diagnostics */
  kind?: string;
  detail?: string;
  /** Text beginning "Render: " marks a render failure */
  message?: string;
  /** The WebGL status of the process that hosts the page; a game child adds it; at most 40 characters */
  webgl?: string;
}
