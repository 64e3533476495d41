import { BrowserWindow } from 'electron';
import type { Handlers, MessageSender } from '../ipc/handlers.ts';

const getWindow = ({ page }: MessageSender) => (page ? BrowserWindow.fromWebContents(page) : null);

/** The buttons that a frameless window draws itself. A message acts on the window whose page has sent it. */
export const windowControlHandlers: Pick<Handlers, 'minimize-window' | 'maximize-window' | 'close-window'> = {
  'minimize-window': (sender) => getWindow(sender)?.minimize(),
  'maximize-window': (sender) => {
    const window = getWindow(sender);
    if (window?.isMaximized()) window.unmaximize();
    else window?.maximize();
  },
  'close-window': (sender) => getWindow(sender)?.close(),
};
