import type { IpcMain, WebContents, WebFrameMain } from 'electron';
import { CHANNEL_SENDERS, type PageRole, type SendChannel } from '../../shared/channels.ts';
import type { EventLog } from '../log/eventLog.ts';
import { tellPage } from '../windows/tellPage.ts';
import type { Handlers, Sender } from './handlers.ts';
import { isInvokeChannel, refusalOf } from './refusals.ts';

const gamesOfPages = new WeakMap<WebContents, string>();

/** From now on this page speaks for this game, also after the next one has begun. */
export const noteGamePage = (page: WebContents, gameId: string): void => void gamesOfPages.set(page, gameId);

const senderOf = (page: WebContents): Sender => ({
  page,
  gameId: gamesOfPages.get(page),
  isGone: () => page.isDestroyed(),
  reply: (channel, ...args) => tellPage(page, channel, args),
});

/** Only a window's own page has the bridge; frames inside it are widgets and strangers. */
const isSubFrame = (frame: WebFrameMain | null) => frame !== null && frame.parent !== null;

export interface Hub {
  /** Takes a one-way message that came from outside this process as if a page had sent it. */
  receive(sender: Sender, channel: SendChannel, args: unknown[]): void;
  /** Registers every channel, once for the life of the launcher. Until then, nobody is heard. */
  open(ipcMain: IpcMain, handlers: Handlers): void;
}

/** `isFrom` tells whose page a sender is. */
export function createHub(isFrom: Record<PageRole, (sender: Sender) => boolean>, { log }: EventLog): Hub {
  const sends = new Map<string, (sender: Sender, ...args: unknown[]) => unknown>();

  const isWelcome = (channel: string, sender: Sender) =>
    !Object.hasOwn(CHANNEL_SENDERS, channel) ||
    CHANNEL_SENDERS[channel as keyof typeof CHANNEL_SENDERS].some((role) => isFrom[role](sender));

  const noteBug = (channel: string, error: unknown) =>
    log('crash', { kind: channel, error: String((error as Error)?.stack ?? error).slice(0, 2000) });

  const receive = (sender: Sender, channel: string, args: unknown[]) => {
    const handle = sends.get(channel);
    if (!handle || !isWelcome(channel, sender)) return;
    try {
      handle(sender, ...args);
    } catch (error) {
      // One broken message must not take down the line that brought it.
      noteBug(channel, error);
    }
  };

  const open = (ipcMain: IpcMain, handlers: Handlers) => {
    for (const [channel, handle] of Object.entries(handlers)) {
      if (isInvokeChannel(channel)) {
        ipcMain.handle(channel, async (event, ...args: unknown[]) => {
          if (isSubFrame(event.senderFrame)) throw new Error(`${channel} is not for frames`);
          const sender = senderOf(event.sender);
          if (!isWelcome(channel, sender)) return refusalOf(channel);
          try {
            return await handle(sender, ...args);
          } catch (error) {
            noteBug(channel, error);
            return refusalOf(channel);
          }
        });
      } else {
        sends.set(channel, handle);
        ipcMain.on(channel, (event, ...args: unknown[]) => {
          if (!isSubFrame(event.senderFrame)) receive(senderOf(event.sender), channel, args);
        });
      }
    }
  };
  return { receive, open };
}
