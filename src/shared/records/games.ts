import type { PlaygroundGameId } from './actions.ts';
import type { SessionAuth } from './launcher.ts';

export interface GameDownloadRequest {
  gameId: string;
  /** No longer used. */
  supabaseUrl?: string;
  /** The version to download: the one that the launcher page offers. */
  targetVersion?: string;
  auth?: SessionAuth;
}

/** Why a download failed. The page shows a text for it in the streamer's language. */
export interface DownloadFailure {
  code: /** There is no game with this id */
    | 'unknown-game'
    /** No account is signed in, or its session has expired */
    | 'signed-out'
    /** The web service has refused the download */
    | 'refused'
    /** No connection to the web service, or to the server with the games' files */
    | 'unreachable'
    /** The connection was lost during the download. The next attempt may work */
    | 'cut-off'
    /** The downloaded file isn't the published one */
    | 'damaged'
    /** The download URL, or a redirect, doesn't use HTTPS */
    | 'insecure'
    /** The disk is full */
    | 'disk-full'
    /** The launcher can't write to the games folder: it is locked, write-protected or missing */
    | 'disk-refused';
  /** With "refused": the HTTP status. */
  status?: number;
}

export interface DownloadProgress {
  gameId: string;
  status: 'downloading' | 'extracting' | 'complete' | 'error';
  /** 0 to 100. */
  percent: number;
  /** With "error": an English text for support. */
  error?: string;
  /** With "error". */
  failure?: DownloadFailure;
}

export interface DownloadComplete {
  gameId: string;
  success: boolean;
  /** Without `success`: an English text for support. */
  error?: string;
  /** Without `success`. */
  failure?: DownloadFailure;
}

export interface GameUpdateInfo {
  gameId: string;
  /** Null if the game isn't installed. */
  localVersion: string | null;
  remoteVersion: string;
  needsUpdate: boolean;
  needsInstall: boolean;
}

/** The version of a game that was built in Playground: the published one, the draft, or the one in review. */
type PlaygroundGameVersion = 'live' | 'draft' | 'review';

export interface LaunchGameRequest {
  gameId: string;
  /** The account's access token. */
  token?: string;
  /** The language of the launcher, such as "de". */
  lang: string;
  /** The game that Playground opens. */
  pg?: PlaygroundGameId;
  channel?: PlaygroundGameVersion;
  /** If the game is already running, bring its window to the front. */
  focus?: true;
}

export interface RunningStatus {
  /** Whether a game is running. */
  game: boolean;
  gameId: string | null;
}

/** The same as `RunningStatus`, plus the field `giftUi`. It is always false, but pages still expect it. */
export interface LegacyRunningGameStatus {
  game: boolean;
  gameId: string | null;
  giftUi: false;
}

/** "assets" are files of the game that could not be loaded. */
type BootErrorKind = 'graphics' | 'assets' | 'other';
type ErrorMessage = string;

/** Why a game didn't start. */
export interface LaunchBlocked {
  gameId: string;
  reason: 'unknown-game' | 'launcher-update-required' | 'not-signed-in' | 'boot-failed';
  /** With "launcher-update-required": the launcher's version. */
  currentVersion?: string;
  /** With "launcher-update-required": the lowest version that can run the game. */
  requiredVersion?: string;
  /** With "boot-failed": the game's error message, for support. URLs, paths and secrets have been removed. */
  detail?: ErrorMessage;
  /** With "boot-failed": the kind of error. */
  cls?: BootErrorKind;
  /**
   * With "boot-failed", if the game's page wasn't even loaded:
   * - package-damaged: The game's package can't be read. The game must be installed again.
   * - settings-too-large: The saved actions and preferences are too large for the game's URL.
   */
  cause?: 'package-damaged' | 'settings-too-large';
  /** With "boot-failed": the game's window is still open. */
  running?: true;
}

/** The game that Playground must open. */
export interface PlaygroundGameToOpen {
  id: PlaygroundGameId;
  channel: PlaygroundGameVersion | null;
}

export interface OpenGiftWindowRequest {
  gameId: string;
}

/** A game's report about an error. */
export interface GameDiag {
  /** At most 40 characters. */
  gameId?: string;
  /** Begins with "Render: " if a picture could not be drawn. */
  message?: ErrorMessage;
  /** The kind of error: "boot.failed" if the game could not start. Games may also send other texts. */
  kind?: GameErrorKind;
  detail?: ErrorMessage;
  /** The WebGL status of the game's process, such as "enabled" or "software". The game's process adds it. */
  webgl?: WebGlStatus;
}

type GameErrorKind = string;
type WebGlStatus = string;
