import { app, BrowserWindow, ipcMain } from 'electron';
import { childRelayChannels, gameOnlyRelayChannels } from '../../shared/channels.ts';
import { isRecord } from '../../shared/fields.ts';
import { systemClock } from '../clock.ts';
import { connectParentPipe, type ParentPipe } from '../pipe/parentPipe.ts';
import { tellPage } from '../windows/tellPage.ts';
import { openGamePackage, serveGamePackage } from '../games/process/gamePackage.ts';
import { openGamesFolder } from '../games/install/gamesFolder.ts';
import { showGameSplash } from '../games/process/gameSplash.ts';
import { TOKEN_PLACEHOLDER } from '../games/launch/gameUrl.ts';
import { bringForward, openGameWindow, type GameWindowParts } from '../games/process/gameWindow.ts';

const TOKEN_PATIENCE_MS = 15_000;

/** What the role's start read from its environment and command line. */
export interface GameChildInput extends GameWindowParts {
  gameId: string;
  /** With a placeholder where the access token belongs. */
  url: string;
  title: string;
  userDataDir: string;
  resourcesDir: string;
  isPackaged: boolean;
}

/** The launcher copies these lines into its diary. */
const say = (line: string) => void process.stderr.write(`[game-child] ${line}\n`);

/** The query of a game's address holds the access token. */
const withoutQuery = (address: string) => address.split('?', 1)[0] ?? '';

/** The body of a game's own process, once the shell is ready. */
export async function runGameChild(input: GameChildInput): Promise<void> {
  const { gameId, url, title, resourcesDir, isPackaged } = input;
  say(`boot game=${gameId} urlLen=${url.length}`);
  if (!url) {
    say('no ZANDERLOOP_GAME_URL — nothing to load');
    app.quit();
    return;
  }
  try {
    if (process.platform === 'win32') {
      app.setAppUserModelId(isPackaged ? `com.zanderloop.game.${gameId || 'unknown'}` : process.execPath);
    }
    const window = openGameWindow(gameId, title, input);
    reportTrouble(window);
    const session = createSessionToken();
    const pipe = connectParentPipe('game-child', (channel, args) =>
      receive(window, session.receive, channel, args),
    );
    answerPages(window, session.current, pipe);
    const splash = showGameSplash(window, resourcesDir);
    say('window created');

    if (url.startsWith('zlgame:')) {
      const file = openGamesFolder({ ...input, workingDir: process.cwd() }).packageFile(gameId);
      if (file === null) throw new Error(`there is no package of ${gameId}`);
      serveGamePackage(await openGamePackage(file));
    }
    const address = url.includes(TOKEN_PLACEHOLDER)
      ? url.replace(TOKEN_PLACEHOLDER, encodeURIComponent(await session.first()))
      : url;
    await splash;
    if (window.isDestroyed()) return;
    window.webContents.once('did-finish-load', () => {
      say('did-finish-load — window ready');
      process.stdout.write('READY\n');
    });
    say('loading game URL');
    // A failed load is told by its event.
    window.loadURL(address).catch(() => {});
  } catch (error) {
    say(`FATAL during init: ${String((error as Error)?.stack ?? error)}`);
    app.quit();
  }
}

function reportTrouble(window: BrowserWindow) {
  // Streaming programs find the window by the name that it was given.
  window.on('page-title-updated', (event) => event.preventDefault());
  window.on('close', () => say('window close requested'));
  window.on('closed', () => {
    say('window closed — quitting');
    app.quit();
  });
  window.webContents.on('did-fail-load', (_event, code, description, address) =>
    say(`did-fail-load code=${code} desc=${description} url=${withoutQuery(address)}`),
  );
  window.webContents.on('render-process-gone', (_event, { reason }) =>
    say(`render-process-gone reason=${reason}`),
  );
  app.on('child-process-gone', (_event, { type, reason, exitCode }) =>
    say(`child-process-gone type=${type} reason=${reason} exitCode=${exitCode}`),
  );
}

/** The access token comes over the pipe, never through the environment, and again whenever it is renewed. */
function createSessionToken() {
  let kept = '';
  let arrived = () => {};
  const firstMessage = new Promise<void>((resolve) => (arrived = resolve));
  return {
    current: () => kept || null,
    receive(raw: unknown) {
      if (isRecord(raw) && typeof raw.token === 'string' && raw.token) kept = raw.token;
      arrived();
    },
    async first(): Promise<string> {
      const stopWaiting = systemClock.after(TOKEN_PATIENCE_MS, arrived);
      await firstMessage;
      stopWaiting();
      if (!kept) say('no session token arrived over the pipe');
      return kept;
    },
  };
}

function receive(
  window: BrowserWindow,
  receiveSession: (raw: unknown) => void,
  channel: string,
  args: unknown[],
) {
  if (channel === '__session__') return receiveSession(args[0]);
  if (window.isDestroyed()) return;
  if (channel === '__control__') {
    const [control] = args;
    const cmd = isRecord(control) ? control.cmd : null;
    if (cmd === 'quit') window.close();
    if (cmd === 'focus') bringForward(window);
    return;
  }
  // The overlay inside the game (`__ingame__`) and the co-host (`__puddle__`, `host:`) have views of their own
  // to come; none of it is for the game's page.
  if (channel.startsWith('__') || channel.startsWith('host:')) return;
  tellPage(window.webContents, channel, args);
}

/** What the game's page may ask of its own process, and what is passed up to the launcher. */
function answerPages(window: BrowserWindow, token: () => string | null, pipe: ParentPipe | null) {
  const close = () => {
    if (!window.isDestroyed()) window.close();
  };
  ipcMain.on('minimize-window', () => window.minimize());
  ipcMain.on('maximize-window', () => (window.isMaximized() ? window.unmaximize() : window.maximize()));
  ipcMain.on('close-window', close);
  ipcMain.on('app:quit', close);
  ipcMain.handle('bindings:get-images', () => ({}));
  ipcMain.handle('game:session-token', token);
  for (const channel of [...childRelayChannels, ...gameOnlyRelayChannels]) {
    ipcMain.on(channel, (_event, ...args: unknown[]) => {
      if (channel === 'game:diag') pipe?.send(channel, withWebgl(args[0]));
      else pipe?.send(channel, ...args);
    });
  }
}

/** The launcher can't see how this process draws. */
const withWebgl = (diag: unknown) =>
  isRecord(diag) ? { ...diag, webgl: String(app.getGPUFeatureStatus().webgl).slice(0, 40) } : diag;
