import { app, type BrowserWindow, screen } from 'electron';
import { fieldsOf } from '../../shared/fields.ts';
import type { StudioOverlaysReply } from '../../shared/records/studio.ts';
import { systemClock } from '../clock.ts';
import { openGamesFolder } from '../games/install/gamesFolder.ts';
import { lendGamePackages } from '../games/process/gamePackage.ts';
import type { EventLog } from '../log/eventLog.ts';
import { connectParentPipe, type ParentPipe } from '../pipe/parentPipe.ts';
import { readServices } from '../services.ts';
import {
  centreWindow,
  loadCapturePage,
  openCaptureWindow,
  tuckWindow,
} from '../studio/capture/captureWindow.ts';
import { createPackageLender } from '../studio/overlayPackage.ts';
import { readSceneKey } from '../studio/readScene.ts';
import { tellPage } from '../windows/tellPage.ts';
import { answerChildPages } from './childPages.ts';

/** What the role's start read from its environment and command line. */
export interface OverlayChildInput {
  gameId: string;
  userDataDir: string;
  resourcesDir: string;
  isPackaged: boolean;
  log: EventLog;
}

const say = (line: string) => void process.stderr.write(`[overlay-child] ${line}\n`);

/** The body of the capture window's own process, once the shell is ready. */
export async function runOverlayChild(input: OverlayChildInput): Promise<void> {
  say('runAsOverlayProcess entered');
  try {
    if (process.platform === 'win32') app.setAppUserModelId('com.zanderloop.capture');
    const window = openCaptureWindow({ ...input, services: readServices(process.env) });
    const { width, height } = screen.getPrimaryDisplay().size;
    say(`display ${width}x${height}, window ${window.getSize().join('x')}`);
    reportTrouble(window);
    window.webContents.once('did-finish-load', () => {
      const [contentWidth = 0, contentHeight = 1] = window.getContentSize();
      const ratio = (contentWidth / contentHeight).toFixed(4);
      say(`content ${contentWidth}x${contentHeight}, ratio ${ratio} of 0.5625`);
      process.stdout.write('READY\n');
    });

    const pipe = connectParentPipe('overlay-child', (channel, args) => receive(window, channel, args));
    /** The game whose own pages show. */
    let { gameId } = input;
    answerChildPages('overlay-child', pipe, {
      'studio:get-overlays'(scene) {
        gameId = readSceneKey(scene)?.gameId ?? '';
        return askForOverlays(pipe, scene);
      },
    });
    const gamesFolder = openGamesFolder({ ...input, workingDir: process.cwd() });
    lendGamePackages(createPackageLender(gamesFolder, () => gameId || null, systemClock));
    await loadCapturePage(window, gameId);
  } catch (error) {
    say(`FATAL during init: ${String((error as Error)?.stack ?? error)}`);
    app.quit();
  }
}

function reportTrouble(window: BrowserWindow) {
  window.on('closed', () => {
    say('window closed — quitting');
    app.quit();
  });
  window.webContents.on('did-fail-load', (_event, code, description, address) =>
    say(`did-fail-load code=${code} desc=${description} url=${address}`),
  );
  window.webContents.on('render-process-gone', (_event, { reason, exitCode }) =>
    say(`render-process-gone reason=${reason} exitCode=${exitCode}`),
  );
}

function receive(window: BrowserWindow, channel: string, args: unknown[]) {
  if (window.isDestroyed()) return;
  if (channel !== '__control__') return tellPage(window.webContents, channel, args);
  const { cmd } = fieldsOf(args[0]);
  if (cmd === 'tuck') tuckWindow(window);
  if (cmd === 'reposition') centreWindow(window);
  if (cmd === 'quit') app.quit();
}

async function askForOverlays(pipe: ParentPipe | null, scene: unknown): Promise<unknown> {
  try {
    if (!pipe) throw new Error('no parent link');
    return await pipe.invoke('studio:get-overlays', scene);
  } catch (error) {
    say(`get-overlays proxy failed: ${error instanceof Error ? error.message : String(error)}`);
    // The page keeps the language that it has.
    return { overlays: [], saved: null } satisfies Partial<StudioOverlaysReply>;
  }
}
