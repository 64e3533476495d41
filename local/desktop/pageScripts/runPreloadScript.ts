import type { MessageCodec } from './messageCodec.ts';
import type { AnyFunction, shareFunctionsWithOtherScript } from './shareFunctionsWithOtherScript.ts';
import type { PermissionMessage } from './addPermissionChecksToBrowserApis.ts';

/** A message from a page to the main process. */
export type PageMessage =
  | ['send', channel: string, args: unknown[]]
  | ['invoke', id: number, channel: string, args: unknown[]]
  | ['ask', id: number, request: PermissionMessage]
  | ['title', title: string]
  | ['preload-error', error: unknown];

/**
 * A message from the main process to a page. `answer` is the reply to the `invoke` or `ask` with the same id.
 */
export type MainMessage =
  | ['event', channel: string, args: unknown[]]
  | ['answer', id: number, ok: boolean, value: unknown];

export interface PreloadSetup {
  /** The name of the event with which the preload script connects to the page. See
   * `connectPageToPreloadScript`. */
  preloadReadyEventName: string;
  /**
   * The name of the global function that sends a text to the main process. The browser adds it only to the
   * preload script's execution context.
   */
  sendFunctionName: string;
  /** The name of the global function that the main process calls to send messages. */
  receiveFunctionName: string;
  runsInSubFrames: boolean;
  argv: string[];
  platform: string;
  versions: Record<string, string>;
}

type PreloadFunction = (
  require: (name: string) => unknown,
  module: { exports: unknown },
  exports: unknown,
  process: unknown,
) => void;

/**
 * Connects the frame to the main process and to the page's own code, and then runs the preload script. This
 * happens in a separate execution context: it shares the document with the page, but has its own global
 * variables. Only this context can reach the main process.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const runPreloadScript = (
  setup: PreloadSetup,
  codec: MessageCodec,
  shareFunctions: typeof shareFunctionsWithOtherScript,
  preloadScript: PreloadFunction | null,
): void => {
  const contextGlobals = globalThis as unknown as Record<string, (text: string) => void>;
  const sendTextToMain = contextGlobals[setup.sendFunctionName]!;

  // Send the first message at once. Collect the messages that follow in the same tick, and send them
  // together.
  let queuedTexts: string[] | null = null;
  const postToMain = (message: PageMessage) => {
    const text = codec.encode(message);
    if (queuedTexts) {
      queuedTexts.push(text);
      return;
    }
    queuedTexts = [];
    sendTextToMain(`[${text}]`);
    queueMicrotask(() => {
      const remainingTexts = queuedTexts!;
      queuedTexts = null;
      if (remainingTexts.length > 0) sendTextToMain(`[${remainingTexts.join(',')}]`);
    });
  };

  const pendingRequests = new Map<number, { resolve(value: unknown): void; reject(error: unknown): void }>();
  let nextId = 1;
  const sendRequest = (createMessage: (id: number) => PageMessage) =>
    new Promise((resolve, reject) => {
      const id = nextId++;
      postToMain(createMessage(id));
      pendingRequests.set(id, { resolve, reject });
    });

  type Listener = (event: unknown, ...args: unknown[]) => void;
  const listeners = new Map<string, { listener: Listener; once: boolean }[]>();
  const addListener = (channel: string, listener: Listener, once: boolean) => {
    listeners.set(channel, [...(listeners.get(channel) ?? []), { listener, once }]);
    return ipcRenderer;
  };
  const removeListener = (channel: string, listener: Listener) => {
    const remainingListeners = [...(listeners.get(channel) ?? [])];
    const lastIndex = remainingListeners.findLastIndex((each) => each.listener === listener);
    if (lastIndex !== -1) remainingListeners.splice(lastIndex, 1);
    listeners.set(channel, remainingListeners);
    return ipcRenderer;
  };
  const ipcRenderer = {
    send: (channel: string, ...args: unknown[]) => postToMain(['send', channel, args]),
    invoke: (channel: string, ...args: unknown[]) => sendRequest((id) => ['invoke', id, channel, args]),
    on: (channel: string, listener: Listener) => addListener(channel, listener, false),
    addListener: (channel: string, listener: Listener) => addListener(channel, listener, false),
    once: (channel: string, listener: Listener) => addListener(channel, listener, true),
    off: removeListener,
    removeListener,
    removeAllListeners: (channel?: string) => {
      if (channel === undefined) listeners.clear();
      else listeners.delete(channel);
      return ipcRenderer;
    },
    listenerCount: (channel: string) => listeners.get(channel)?.length ?? 0,
  };

  const handleMessage = (message: MainMessage) => {
    if (message[0] === 'answer') {
      const [, id, ok, value] = message;
      const promise = pendingRequests.get(id);
      pendingRequests.delete(id);
      if (ok) promise?.resolve(value);
      else promise?.reject(value);
      return;
    }
    const [, channel, args] = message;
    for (const { listener, once } of listeners.get(channel) ?? []) {
      if (once) removeListener(channel, listener);
      try {
        listener({ sender: ipcRenderer, ports: [] }, ...args);
      } catch (error) {
        // Report the error and go on, so that the other listeners get the message, too.
        reportError(error);
      }
    }
  };
  contextGlobals[setup.receiveFunctionName] = (text) => {
    for (const message of codec.decode(text) as MainMessage[]) handleMessage(message);
  };

  const node = document.createElement('template');
  const forwardPermissionMessage: AnyFunction = (permissionMessage) =>
    sendRequest((id) => ['ask', id, permissionMessage as PermissionMessage]);
  // Create this end of the bridge first: the event below creates the page's end, which sends messages at
  // once.
  const exposeInPage = shareFunctions(node, 'to-preload', 'to-page', forwardPermissionMessage);
  window.dispatchEvent(new MouseEvent(setup.preloadReadyEventName, { relatedTarget: node }));

  // The browser reports a new title only together with other changes of the page. So report each new title
  // from here.
  const reportTitle = () => {
    const sendTitle = () => document.title && postToMain(['title', document.title]);
    sendTitle();
    const observedChanges = { subtree: true, childList: true, characterData: true };
    if (document.head) new MutationObserver(sendTitle).observe(document.head, observedChanges);
  };
  if (window === window.top) document.addEventListener('DOMContentLoaded', reportTitle);

  if (!preloadScript || (window !== window.top && !setup.runsInSubFrames)) return;
  const electron = {
    ipcRenderer,
    contextBridge: { exposeInMainWorld: (name: string, api: unknown) => void exposeInPage(name, api) },
  };
  const require = (name: string) => {
    if (name === 'electron') return electron;
    throw new Error(`module not found: ${name}`);
  };
  const { argv, platform, versions } = setup;
  const process = { argv, platform, versions, env: {}, type: 'renderer', contextIsolated: true };
  const module = { exports: {} };
  try {
    preloadScript(require, module, module.exports, process);
  } catch (error) {
    console.error(error);
    postToMain(['preload-error', error]);
  }
};
