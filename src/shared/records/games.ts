import type { SessionAuth } from './launcher.ts';

export interface GameDownloadRequest {
  gameId: string;
  /** Ignored */
  supabaseUrl?: string;
  /** The version that the page expects */
  targetVersion?: string;
  auth?: SessionAuth;
}

/** Why a download came to nothing, for a page to tell in the streamer's words. */
export interface DownloadFailure {
  code: /** There is no such game */
    | 'unknown-game'
    /** Nobody is signed in, or the session has ended */
    | 'signed-out'
    /** The web service doesn't hand this game out now */
    | 'refused'
    /** No connection to the web service or to the store of the games */
    | 'unreachable'
    /** It began and broke off; the next try may work */
    | 'cut-off'
    /** What arrived is not the game that was published */
    | 'damaged'
    /** The way to the game leaves HTTPS */
    | 'insecure'
    /** No room for the game */
    | 'disk-full'
    /** The games folder can't be written: locked, write-protected or gone */
    | 'disk-refused';
  /** With "refused": the HTTP status */
  status?: number;
}

export interface DownloadProgress {
  gameId: string;
  status: 'downloading' | 'extracting' | 'complete' | 'error';
  /** 0 to 100 */
  percent: number;
  /** With "error": for support, in English */
  error?: string;
  /** With "error" */
  failure?: DownloadFailure;
}

export interface DownloadComplete {
  gameId: string;
  success: boolean;
  /** Without success: for support, in English */
  error?: string;
  /** Without success */
  failure?: DownloadFailure;
}

export interface GameUpdateInfo {
  gameId: string;
  /** Null when the game is not installed */
  localVersion: string | null;
  remoteVersion: string;
  needsUpdate: boolean;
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
  /** With "boot-failed": the game's own words, for support, without addresses, paths and secrets */
  detail?: string;
  /** With "boot-failed": what the trouble is about */
  cls?: 'graphics' | 'assets' | 'other';
  /**
   * With "boot-failed", when the game was not even begun: its package can't be read and has to be installed anew,
   * or more is saved for it (actions, preferences) than a game can be given
   */
  cause?: 'package-damaged' | 'settings-too-large';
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
