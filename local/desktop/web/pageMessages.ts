import { runningBrowser } from '../desktop.ts';
import type { PageMessage } from '../worlds/preloadWorld.ts';
import { type MessageEvent, answerInvocation, ipcMain } from './IpcMain.ts';
import type { PageLink } from './PageLink.ts';
import { answerQuestion } from './permissions.ts';
import type { WebContents } from './WebContents.ts';
import type { WebFrame } from './WebFrame.ts';

const eventOf = (sender: WebContents, link: PageLink, senderFrame: WebFrame): MessageEvent => ({
  type: 'frame',
  sender,
  senderFrame,
  frameId: senderFrame.frameTreeNodeId,
  processId: sender.id,
  reply: (channel, ...args) => link.send(senderFrame, ['event', channel, args]),
});

/** Leads a page's message to the app's listeners. The frame is the browser's word, not the page's. */
export const takePageMessage = (
  page: WebContents,
  link: PageLink,
  frame: WebFrame,
  message: PageMessage,
): void => {
  // The answer belongs to the document that asked, not to the one that may have taken its place.
  const world = frame.preloadWorld;
  const answer = (id: number, ok: boolean, value: unknown) => {
    if (frame.preloadWorld === world) link.send(frame, ['answer', id, ok, value]);
  };
  switch (message[0]) {
    case 'send': {
      const [, channel, args] = message;
      const event = eventOf(page, link, frame);
      page.emit('ipc-message', event, channel, ...args);
      page.ipc.emit(channel, event, ...args);
      ipcMain.emit(channel, event, ...args);
      return;
    }
    case 'invoke': {
      const [, id, channel, args] = message;
      void answerInvocation(eventOf(page, link, frame), channel, args).then(({ ok, value }) => {
        try {
          answer(id, ok, value);
        } catch (error) {
          // An answer that can't travel, for example one that holds a function.
          answer(id, false, error);
        }
      });
      return;
    }
    case 'ask': {
      const [, id, question] = message;
      if (question.kind === 'open') {
        const { url, name: frameName, features } = question;
        page.askForWindow({
          url,
          frameName,
          features,
          disposition: features ? 'new-window' : 'foreground-tab',
        });
        answer(id, true, 0);
        return;
      }
      void answerQuestion(runningBrowser().pipe.root, page, frame, question).then(
        (ticket) => answer(id, true, ticket),
        (error: unknown) => answer(id, false, error),
      );
      return;
    }
    case 'title':
      page.retitle(message[1]);
      return;
    case 'preload-error':
      page.emit('preload-error', {}, '', message[1]);
  }
};
