import { BrowserWindow, screen, type BrowserWindowConstructorOptions, type WebContents } from 'electron';
import { GAMES_BY_ID } from '../../../shared/games/games.ts';

/** What a window that shows a game needs from the role that opens it. */
export interface GameWindowParts {
  /** The page bridge's script file. */
  bridgeFile: string;
  iconFile: string;
  /** Called for the few games that listen to the streamer's microphone. */
  allowMicrophone(page: WebContents): void;
}

export interface GameWindowSize {
  width: number;
  height: number;
  centered: boolean;
}

/** Games stand upright, as high as the screen allows: so they fill the frame of a phone's live stream. */
export function gameWindowSize(
  gameId: string,
  workArea: { width: number; height: number } = screen.getPrimaryDisplay().workArea,
): GameWindowSize {
  return GAMES_BY_ID.has(gameId)
    ? { width: Math.min(960, workArea.width), height: workArea.height, centered: true }
    : { width: 800, height: 600, centered: false };
}

function placeOf(gameId: string): BrowserWindowConstructorOptions {
  const { workArea } = screen.getPrimaryDisplay();
  const { width, height, centered } = gameWindowSize(gameId, workArea);
  if (!centered) return { width, height };
  return { width, height, x: workArea.x + Math.floor((workArea.width - width) / 2), y: workArea.y };
}

/** A window without a frame whose page may use the game's half of the bridge, and nothing else of this machine. */
export const gameSurface = (
  { bridgeFile, iconFile }: GameWindowParts,
  options: BrowserWindowConstructorOptions,
): BrowserWindow =>
  new BrowserWindow({
    useContentSize: true,
    frame: false,
    autoHideMenuBar: true,
    icon: iconFile,
    ...options,
    webPreferences: {
      preload: bridgeFile,
      additionalArguments: ['--zl-game-surface'],
      contextIsolation: true,
      nodeIntegration: false,
      ...options.webPreferences,
    },
  });

export function openGameWindow(gameId: string, title: string, parts: GameWindowParts): BrowserWindow {
  const window = gameSurface(parts, { ...placeOf(gameId), title, backgroundColor: '#000000' });
  if (GAMES_BY_ID.get(gameId)?.microphone) parts.allowMicrophone(window.webContents);
  return window;
}

export function bringForward(window: BrowserWindow) {
  if (window.isDestroyed()) return;
  if (window.isMinimized()) window.restore();
  window.focus();
}
