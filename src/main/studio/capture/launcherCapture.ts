import type { CaptureHandle } from '../../windows/surfaces.ts';
import { tellPage } from '../../windows/tellPage.ts';
import {
  type CaptureWindowNeeds,
  centreWindow,
  loadCapturePage,
  openCaptureWindow,
  tuckWindow,
} from './captureWindow.ts';

/** The capture window in the launcher's own process. */
export function openLauncherCapture(
  gameId: string,
  needs: CaptureWindowNeeds,
  onClosed: (handle: CaptureHandle) => void,
): CaptureHandle {
  const window = openCaptureWindow(needs);
  const page = window.webContents;
  const whileOpen = (act: () => void) => () => {
    if (!window.isDestroyed()) act();
  };
  const handle: CaptureHandle = {
    isAlive: () => !window.isDestroyed(),
    isSender: (sender) => sender.page === page,
    send: (channel, ...args) => tellPage(page, channel, args),
    reposition: whileOpen(() => centreWindow(window)),
    tuck: whileOpen(() => tuckWindow(window)),
    destroy: whileOpen(() => window.close()),
  };
  window.on('closed', () => onClosed(handle));
  loadCapturePage(window, gameId).catch(() => {
    // Closed before it had loaded.
  });
  return handle;
}
