import { type FrameMessage, isBridgeMessage } from '../../shared/scenes/frameMessages.ts';
import { repaintAfterEachPageChange } from './repaintAfterEachPageChange.ts';
import { createGameApiForWidget, type LauncherConnection } from './gameApi.ts';
import { sendToLauncher, callLauncher, openLauncherEventStream } from './launcherClient.ts';

// Provides `gameAPI`, the launcher's API, to pages that don't have it: widgets in web sources and in frames.
// It must be the first script of the page.

const INVOKE_TIMEOUT_MS = 8000;

/** For a widget that is opened without a scene around it. It calls the local server directly. */
const serverConnection: LauncherConnection = {
  sendMessage: sendToLauncher,
  async callMethod(method, args) {
    const response = await callLauncher(method, args);
    if (!response?.ok) throw new Error(response?.error || 'invoke failed');
    return response.result;
  },
};

interface PendingInvoke {
  resolve: (result: unknown) => void;
  reject: (error: unknown) => void;
}
const pendingInvokes = new Map<number, PendingInvoke>();
let lastInvokeId = 0;

const postToHost = (message: FrameMessage): void => window.parent.postMessage(message, '*');

/** For a widget in a frame. It sends all messages to the host, the page around the frame. */
const frameConnection: LauncherConnection = {
  sendMessage(channel, args) {
    try {
      postToHost({ __zl: 'emit', channel, args });
    } catch {
      // `postMessage` throws if the arguments can't be cloned. The widget must continue.
    }
  },
  callMethod: (method, args) =>
    new Promise((resolve, reject) => {
      const id = ++lastInvokeId;
      postToHost({ __zl: 'invoke', id, method, args });
      pendingInvokes.set(id, { resolve, reject });
      setTimeout(() => {
        if (pendingInvokes.delete(id)) reject(new Error('invoke timed out'));
      }, INVOKE_TIMEOUT_MS);
    }),
};

const start = (): void => {
  const isInFrame = window.parent !== window;
  const { api, deliverEvent } = createGameApiForWidget(isInFrame ? frameConnection : serverConnection);
  Object.assign(window, { gameAPI: api });
  if (!isInFrame) {
    openLauncherEventStream(deliverEvent);
    return;
  }
  repaintAfterEachPageChange();
  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (source !== window.parent || !isBridgeMessage(data)) return;
    if (data.__zl === 'forward') deliverEvent(data.channel, data.args);
    if (data.__zl === 'invokeResult') {
      const pendingInvoke = pendingInvokes.get(data.id);
      pendingInvokes.delete(data.id);
      if (data.ok) pendingInvoke?.resolve(data.result);
      else pendingInvoke?.reject(new Error(data.error || 'invoke failed'));
    }
  });
  postToHost({ __zl: 'ready' });
  // Only widgets report missing files, so that the host reloads them. The pages of game packages may refer to
  // files that never existed.
  if (!location.pathname.includes('/w/')) return;
  const reportMissingFile = ({ target }: Event): void => {
    if (target instanceof HTMLScriptElement || target instanceof HTMLLinkElement)
      postToHost({ __zl: 'incomplete' });
  };
  // The `error` event of an element doesn't bubble, so listen in the capture phase.
  window.addEventListener('error', reportMissingFile, true);
};

/**
 * Returns whether this page needs a `gameAPI`. Pages in the launcher's own windows already have one. A page
 * that was opened from disk has no launcher to talk to.
 */
const needsGameApi = (): boolean => {
  const isOnDisk = location.protocol === 'file:';
  if (window.gameAPI) return false;
  if (window.parent === window) return !isOnDisk;
  try {
    // A frame inside a game's page uses the `gameAPI` of that page. The capture window's sound engine is a
    // frame from disk, and needs its own.
    return isOnDisk || !window.parent.gameAPI;
  } catch {
    // Reading `gameAPI` has failed, because the page around this one has another origin.
    return true;
  }
};
if (needsGameApi()) start();
