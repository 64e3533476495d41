/**
 * The part of Electron's interface that the launcher uses, drawn in a browser found on the machine. The built main
 * process runs on it unchanged: the runner leads `import 'electron'` here. Unit tests get it too; importing it
 * starts nothing.
 *
 * A window is a page of that browser, reached through its debugging protocol:
 * browser/      the process, the pipe to it, its command line
 * worlds/       code that runs in every frame before the page's own: preload, messages, permissions
 * web/          pages: navigation, messages, permissions, frames
 * window/       windows and views, with the state that only a real desktop would have, or as that screen shows them
 * scheme/       the app's own schemes, served on loopback
 * application/  the app's life, folders and switches
 * system/       screen, shell, dialogs and notifications, on record instead of on screen
 */
import { app } from './application/app.ts';
import { clipboard } from './system/clipboard.ts';
import { dialog } from './system/dialog.ts';
import { Menu } from './system/Menu.ts';
import { nativeImage } from './system/nativeImage.ts';
import { Notification } from './system/Notification.ts';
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
  Menu,
  nativeImage,
  net,
  Notification,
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
  Menu,
  nativeImage,
  net,
  Notification,
  protocol,
  recorded,
  safeStorage,
  screen,
  session,
  shell,
  webContents,
  WebContentsView,
};
