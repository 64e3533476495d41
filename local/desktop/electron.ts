/**
 * A replacement for Electron that draws the app's windows in a Chromium-based browser. It has the part of
 * Electron's interface that the launcher uses. The built launcher runs on it unchanged, because `run.ts`
 * redirects `import 'electron'` to this file. Unit tests import it, too; that alone starts nothing.
 *
 * Each window is a page of the browser, which is controlled by its debugging protocol:
 * - browser/: the browser's process, the pipes to it, its command line
 * - pageScripts/: code that runs in every frame before the page's own code: preload script, messages,
 *   permissions
 * - web/: pages with their navigation, messages, permissions and frames
 * - window/: windows and views, on the screen or simulated
 * - scheme/: the app's own schemes, served by a local web server
 * - application/: the app's life cycle, folders and switches
 * - system/: screen, links, dialogs and notifications. They are simulated, and recorded for tests
 * - remoteDesktop/: the remote desktop page, a web page that shows the windows of a computer without a
 *   display
 */
import { app } from './application/app.ts';
import { clipboard } from './system/clipboard.ts';
import { dialog } from './system/dialog.ts';
import { SimulatedMenu } from './system/SimulatedMenu.ts';
import { nativeImage } from './system/nativeImage.ts';
import { SimulatedNotification } from './system/SimulatedNotification.ts';
import { recorded } from './system/recorded.ts';
import { safeStorage } from './system/safeStorage.ts';
import { screen } from './system/screen.ts';
import { shell } from './system/shell.ts';
import { protocol } from './scheme/protocol.ts';
import { ipcMain } from './web/IpcMain.ts';
import { session } from './web/session.ts';
import { webContents } from './web/WebContents.ts';
import { BrowserWindow } from './window/BrowserWindow.ts';
import { WebContentsView } from './window/WebContentsView.ts';

const net = { fetch: (...args: Parameters<typeof fetch>) => fetch(...args), isOnline: () => true };

export {
  app,
  BrowserWindow,
  clipboard,
  dialog,
  ipcMain,
  SimulatedMenu as Menu,
  nativeImage,
  net,
  SimulatedNotification as Notification,
  protocol,
  recorded,
  safeStorage,
  screen,
  session,
  shell,
  webContents,
  WebContentsView,
};

/** For `import electron from 'electron'` and `require('electron')`. */
export default {
  app,
  BrowserWindow,
  clipboard,
  dialog,
  ipcMain,
  Menu: SimulatedMenu,
  nativeImage,
  net,
  Notification: SimulatedNotification,
  protocol,
  recorded,
  safeStorage,
  screen,
  session,
  shell,
  webContents,
  WebContentsView,
};
