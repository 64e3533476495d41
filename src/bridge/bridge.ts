import { contextBridge, ipcRenderer } from 'electron';
import {
  API_METHODS,
  type BridgeMethodDefinition,
  GAME_API_METHODS,
  LAUNCHER_PAGE_SWITCH,
  type ServiceAddresses,
  PUDDLE_METHODS,
  WINDOW_CONTROL_CHANNELS,
} from '../shared/pageBridge.ts';

type Listener = (...args: unknown[]) => void;

/**
 * Calls the listener for each message on the channel. The event object isn't passed on, because the page
 * could use it to access every channel.
 */
const subscribe = (channel: string, listener: Listener): (() => void) => {
  const handler = (_event: unknown, ...args: unknown[]) => listener(...args);
  ipcRenderer.on(channel, handler);
  return () => void ipcRenderer.removeListener(channel, handler);
};

interface EarlyChannel {
  messages: unknown[][];
  /** The listener that the page has set last. Each one replaces the previous one. */
  listener: Listener | null;
}

/**
 * Messages that arrive before a game listens to their channel, by channel. A game first loads its files.
 * Meanwhile, viewers may send gifts, and the streamer may change settings: these messages wait until the game
 * listens. Requests of AI assistants don't wait, because they would time out before.
 */
const earlyChannels = new Map<string, EarlyChannel>();
const MAX_EARLY_MESSAGES = 10_000;
const QUEUED_CHANNELS = /^tiktok:|:updated$|^actions:test-fire$|^playground:open$/;

function queueEarlyMessages(): void {
  for (const { kind, channel } of Object.values(GAME_API_METHODS)) {
    if (kind !== 'replace' || !QUEUED_CHANNELS.test(channel)) continue;
    const messages: unknown[][] = [];
    earlyChannels.set(channel, { messages, listener: null });
    subscribe(channel, (...args) => {
      if (messages.length < MAX_EARLY_MESSAGES) messages.push(args);
    });
  }
}

/** Delivers the waiting messages, after the page's current script has finished. */
function deliverQueuedMessages(channel: string, earlyChannel: EarlyChannel, listener: Listener): void {
  const isFirstListener = earlyChannel.listener === null;
  earlyChannel.listener = listener;
  if (!isFirstListener) return;
  const forwardMessage: Listener = (...args) => earlyChannel.listener?.(...args);
  setTimeout(() => {
    for (const args of earlyChannel.messages) {
      try {
        forwardMessage(...args);
      } catch (error) {
        console.error(error);
      }
    }
    earlyChannels.delete(channel);
    ipcRenderer.removeAllListeners(channel);
    subscribe(channel, forwardMessage);
  });
}

function createMethod(entry: BridgeMethodDefinition<(...args: never[]) => unknown>) {
  const { kind, channel } = entry;
  const getArguments = (args: unknown[]) => entry.convertArgs?.(...args) ?? args;
  switch (kind) {
    case 'send':
      return (...args: unknown[]) => ipcRenderer.send(channel, ...getArguments(args));
    case 'invoke':
      return (...args: unknown[]) => ipcRenderer.invoke(channel, ...getArguments(args));
    case 'subscribe':
      return (listener: Listener) => subscribe(channel, (...args) => listener(...getArguments(args)));
    case 'add':
      return (listener: Listener) => void subscribe(channel, listener);
    case 'replace':
      return (listener: Listener) => {
        const earlyChannel = earlyChannels.get(channel);
        if (earlyChannel) return deliverQueuedMessages(channel, earlyChannel, listener);
        ipcRenderer.removeAllListeners(channel);
        subscribe(channel, listener);
      };
  }
}

const createMethods = (table: Record<string, BridgeMethodDefinition<(...args: never[]) => unknown>>) =>
  Object.fromEntries(Object.entries(table).map(([name, entry]) => [name, createMethod(entry)]));

/**
 * The URLs and keys of services, for the launcher page. Null for all other pages, which then only get a small
 * part of the bridge.
 */
const readServiceAddresses = (): ServiceAddresses | null => {
  const servicesArgument = process.argv.find((argument) => argument.startsWith(LAUNCHER_PAGE_SWITCH));
  return servicesArgument === undefined
    ? null
    : JSON.parse(decodeURIComponent(servicesArgument.slice(LAUNCHER_PAGE_SWITCH.length)));
};

const createWindowControls = () => ({
  ipc: {
    send: (channel: unknown) => {
      const control = WINDOW_CONTROL_CHANNELS.find((name) => name === channel);
      if (control) ipcRenderer.send(control);
    },
  },
});

const createDesktop = (services: ServiceAddresses) => ({
  ipc: {
    send: (channel: string, ...args: unknown[]) => ipcRenderer.send(channel, ...args),
    invoke: (channel: string, ...args: unknown[]) => ipcRenderer.invoke(channel, ...args),
    on: subscribe,
    removeAllListeners: (channel: string) => void ipcRenderer.removeAllListeners(channel),
  },
  services,
});

function expose(name: string, value: unknown): void {
  try {
    if (process.contextIsolated) contextBridge.exposeInMainWorld(name, value);
    else Object.defineProperty(globalThis, name, { value });
  } catch {
    // Ignore the error, so that the page at least gets the other objects.
  }
}

const services = readServiceAddresses();
if (services) {
  expose('desktop', createDesktop(services));
  expose('api', { ...createMethods(API_METHODS), puddle: createMethods(PUDDLE_METHODS) });
} else {
  expose('desktop', createWindowControls());
  queueEarlyMessages();
}
expose('gameAPI', createMethods(GAME_API_METHODS));
