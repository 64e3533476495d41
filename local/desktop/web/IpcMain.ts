import { EventEmitter } from 'node:events';
import type { WebContents } from './WebContents.ts';
import type { WebFrame } from './WebFrame.ts';

export interface MessageEvent {
  type: 'frame';
  sender: WebContents;
  senderFrame: WebFrame;
  frameId: number;
  processId: number;
  reply(channel: string, ...args: unknown[]): void;
}

type Handler = (event: MessageEvent, ...args: unknown[]) => unknown;

/** Messages of all pages (`ipcMain`), or of one (`webContents.ipc`). */
export class IpcMain extends EventEmitter {
  #handlers = new Map<string, Handler>();

  constructor() {
    super();
    // A channel named "error" is a message like any other.
    this.on('error', () => {});
  }

  handle(channel: string, handler: Handler): void {
    if (typeof handler !== 'function')
      throw new Error(`Expected handler to be a function, but found type '${typeof handler}'`);
    if (this.#handlers.has(channel)) {
      throw new Error(`Attempted to register a second handler for '${channel}'`);
    }
    this.#handlers.set(channel, handler);
  }

  handleOnce(channel: string, handler: Handler): void {
    this.handle(channel, (event, ...args) => {
      this.removeHandler(channel);
      return handler(event, ...args);
    });
  }

  removeHandler(channel: string): void {
    this.#handlers.delete(channel);
  }

  handlerOf(channel: string): Handler | undefined {
    return this.#handlers.get(channel);
  }
}

export const ipcMain = new IpcMain();

/** The answer to a page's invocation, or its refusal in the words that pages get. */
export const answerInvocation = async (
  event: MessageEvent,
  channel: string,
  args: unknown[],
): Promise<{ ok: boolean; value: unknown }> => {
  try {
    const handler = event.sender.ipc.handlerOf(channel) ?? ipcMain.handlerOf(channel);
    if (!handler) throw new Error(`No handler registered for '${channel}'`);
    return { ok: true, value: await handler(event, ...args) };
  } catch (error) {
    return { ok: false, value: new Error(`Error invoking remote method '${channel}': ${String(error)}`) };
  }
};
