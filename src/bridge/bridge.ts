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

/**
 * A game reads its files before it listens, and viewers give meanwhile: what comes of the stream waits for its first
 * listener. By channel.
 */
const early = new Map<string, unknown[][]>();
const MOST_EARLY = 50_000;

function holdWhatComesEarly(): void {
  for (const { kind, channel } of Object.values(GAME_API_METHODS)) {
    if (kind !== 'replace' || !channel.startsWith('tiktok:')) continue;
    const held: unknown[][] = [];
    early.set(channel, held);
    listen(channel, (...args) => {
      if (held.length < MOST_EARLY) held.push(args);
    });
  }
}

/** The page's own script goes on first, as it would before any message. */
function listenFromTheStart(channel: string, listener: Listener): void {
  let held = early.get(channel) ?? null;
  early.delete(channel);
  ipcRenderer.removeAllListeners(channel);
  listen(channel, (...args) => {
    if (held) held.push(args);
    else listener(...args);
  });
  setTimeout(() => {
    const waiting = held ?? [];
    held = null;
    for (const args of waiting) {
      try {
        listener(...args);
      } catch (error) {
        console.error(error);
      }
    }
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
        if (early.has(channel)) return listenFromTheStart(channel, listener);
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
