import { contextBridge, ipcRenderer } from 'electron';
import {
  API_METHODS,
  type BridgeMethod,
  GAME_API_METHODS,
  LAUNCHER_PAGE_SWITCH,
  type PageServices,
  PUDDLE_METHODS,
  WINDOW_CONTROLS,
} from '../shared/pageBridge.ts';

type Listener = (...args: unknown[]) => void;

/** Without the event object: it would hand the page the way to every channel. */
const listen = (channel: string, listener: Listener): (() => void) => {
  const heard = (_event: unknown, ...args: unknown[]) => listener(...args);
  ipcRenderer.on(channel, heard);
  return () => void ipcRenderer.removeListener(channel, heard);
};

interface Early {
  messages: unknown[][];
  /** The page's last one: each takes the place of the one before. */
  listener: Listener | null;
}

/**
 * A game reads its files before it listens. Viewers give and win meanwhile, and the streamer changes settings or opens a
 * Playground game: these messages wait for it. By channel, until it listens. What an assistant asks for doesn't wait: it
 * has given up by then.
 */
const early = new Map<string, Early>();
const MOST_EARLY = 10_000;
const WAITS = /^tiktok:|:updated$|^actions:test-fire$|^playground:open$/;

function holdWhatComesEarly(): void {
  for (const { kind, channel } of Object.values(GAME_API_METHODS)) {
    if (kind !== 'replace' || !WAITS.test(channel)) continue;
    const messages: unknown[][] = [];
    early.set(channel, { messages, listener: null });
    listen(channel, (...args) => {
      if (messages.length < MOST_EARLY) messages.push(args);
    });
  }
}

/** The page's own script goes on first, as it would before any message. */
function listenFromTheStart(channel: string, waiting: Early, listener: Listener): void {
  const isFirst = waiting.listener === null;
  waiting.listener = listener;
  if (!isFirst) return;
  const hear: Listener = (...args) => waiting.listener?.(...args);
  setTimeout(() => {
    for (const args of waiting.messages) {
      try {
        hear(...args);
      } catch (error) {
        console.error(error);
      }
    }
    early.delete(channel);
    ipcRenderer.removeAllListeners(channel);
    listen(channel, hear);
  });
}

function method(entry: BridgeMethod<(...args: never[]) => unknown>) {
  const { kind, channel } = entry;
  const shaped = (args: unknown[]) => entry.shape?.(...args) ?? args;
  switch (kind) {
    case 'send':
      return (...args: unknown[]) => ipcRenderer.send(channel, ...shaped(args));
    case 'invoke':
      return (...args: unknown[]) => ipcRenderer.invoke(channel, ...shaped(args));
    case 'subscribe':
      return (listener: Listener) => listen(channel, (...args) => listener(...shaped(args)));
    case 'add':
      return (listener: Listener) => void listen(channel, listener);
    case 'replace':
      return (listener: Listener) => {
        const waiting = early.get(channel);
        if (waiting) return listenFromTheStart(channel, waiting, listener);
        ipcRenderer.removeAllListeners(channel);
        listen(channel, listener);
      };
  }
}

const methods = (table: Record<string, BridgeMethod<(...args: never[]) => unknown>>) =>
  Object.fromEntries(Object.entries(table).map(([name, entry]) => [name, method(entry)]));

/** Null for a page whose window has not said that it is the launcher's own. */
const readPageServices = (): PageServices | null => {
  const given = process.argv.find((argument) => argument.startsWith(LAUNCHER_PAGE_SWITCH));
  return given === undefined
    ? null
    : JSON.parse(decodeURIComponent(given.slice(LAUNCHER_PAGE_SWITCH.length)));
};

const windowControls = () => ({
  ipc: {
    send: (channel: unknown) => {
      const control = WINDOW_CONTROLS.find((name) => name === channel);
      if (control) ipcRenderer.send(control);
    },
  },
});

const desktop = (services: PageServices) => ({
  ipc: {
    send: (channel: string, ...args: unknown[]) => ipcRenderer.send(channel, ...args),
    invoke: (channel: string, ...args: unknown[]) => ipcRenderer.invoke(channel, ...args),
    on: listen,
    removeAllListeners: (channel: string) => void ipcRenderer.removeAllListeners(channel),
  },
  services,
});

function expose(name: string, value: unknown): void {
  try {
    if (process.contextIsolated) contextBridge.exposeInMainWorld(name, value);
    else Object.defineProperty(globalThis, name, { value });
  } catch {
    // The page lacks this object; what it is left with still works.
  }
}

const services = readPageServices();
if (services) {
  expose('desktop', desktop(services));
  expose('api', { ...methods(API_METHODS), puddle: methods(PUDDLE_METHODS) });
} else {
  expose('desktop', windowControls());
  holdWhatComesEarly();
}
expose('gameAPI', methods(GAME_API_METHODS));
