import { getBrowser } from '../processState.ts';
import type { PageMessage } from '../pageScripts/runPreloadScript.ts';
import { type IpcMainEvent, runInvokeHandler, ipcMain } from './IpcMain.ts';
import type { DevToolsPageConnection } from './DevToolsPageConnection.ts';
import { handlePermissionMessage } from './permissions.ts';
import type { WebContents } from './WebContents.ts';
import type { WebFrame } from './WebFrame.ts';

const createEvent = (
  sender: WebContents,
  connection: DevToolsPageConnection,
  senderFrame: WebFrame,
): IpcMainEvent => ({
  type: 'frame',
  sender,
  senderFrame,
  frameId: senderFrame.frameTreeNodeId,
  processId: sender.id,
  reply: (channel, ...args) => connection.send(senderFrame, ['event', channel, args]),
});

/** Passes a message from a page to the app's listeners. `frame` is the sender, as reported by the browser. */
export const handlePageMessage = (
  page: WebContents,
  connection: DevToolsPageConnection,
  frame: WebFrame,
  message: PageMessage,
): void => {
  // Reply only to the document that has sent the request. Another one may have replaced it meanwhile.
  const requestContext = frame.preloadContext;
  const sendReply = (id: number, ok: boolean, value: unknown) => {
    if (frame.preloadContext === requestContext) connection.send(frame, ['answer', id, ok, value]);
  };
  switch (message[0]) {
    case 'send': {
      const [, channel, args] = message;
      const event = createEvent(page, connection, frame);
      page.emit('ipc-message', event, channel, ...args);
      page.ipc.emit(channel, event, ...args);
      ipcMain.emit(channel, event, ...args);
      return;
    }
    case 'invoke': {
      const [, id, channel, args] = message;
      void runInvokeHandler(createEvent(page, connection, frame), channel, args).then(({ ok, value }) => {
        try {
          sendReply(id, ok, value);
        } catch (error) {
          // If the result can't be sent, e.g. because it contains a function, send this error instead.
          sendReply(id, false, error);
        }
      });
      return;
    }
    case 'ask': {
      const [, id, permissionMessage] = message;
      if (permissionMessage.kind === 'open') {
        const { url, name: frameName, features } = permissionMessage;
        page.requestWindow({
          url,
          frameName,
          features,
          disposition: features ? 'new-window' : 'foreground-tab',
        });
        sendReply(id, true, 0);
        return;
      }
      void handlePermissionMessage(getBrowser().pipe.rootSession, page, frame, permissionMessage).then(
        (grantId) => sendReply(id, true, grantId),
        (error: unknown) => sendReply(id, false, error),
      );
      return;
    }
    case 'title':
      page.updateTitle(message[1]);
      return;
    case 'preload-error':
      page.emit('preload-error', {}, '', message[1]);
  }
};
