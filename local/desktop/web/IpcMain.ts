import { EventEmitter } from 'node:events';
import type { WebContents } from './WebContents.ts';
import type { WebFrame } from './WebFrame.ts';

export interface IpcMainEvent {
  type: 'frame';
  sender: WebContents;
  senderFrame: WebFrame;
  frameId: number;
  processId: number;
  reply(channel: string, ...args: unknown[]): void;
}

type Handler = (event: IpcMainEvent, ...args: unknown[]) => unknown;

/** Receives messages from all pages (`ipcMain`) or from one page (`webContents.ipc`). */
export class IpcMain extends EventEmitter {
  #handlers = new Map<string, Handler>();

  constructor() {
    super();
    // Without a listener, Node's `EventEmitter` throws for events named "error". Here that is an ordinary
    // channel.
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

  getHandler(channel: string): Handler | undefined {
    return this.#handlers.get(channel);
  }
}

export const ipcMain = new IpcMain();

/**
 * Runs the handler for `ipcRenderer.invoke` and returns its result. An error gets the same text as in
 * Electron.
 */
export const runInvokeHandler = async (
  event: IpcMainEvent,
  channel: string,
  args: unknown[],
): Promise<{ ok: boolean; value: unknown }> => {
  try {
    const handler = event.sender.ipc.getHandler(channel) ?? ipcMain.getHandler(channel);
    if (!handler) throw new Error(`No handler registered for '${channel}'`);
    return { ok: true, value: await handler(event, ...args) };
  } catch (error) {
    return { ok: false, value: new Error(`Error invoking remote method '${channel}': ${String(error)}`) };
  }
};
