import { contextBridge, ipcRenderer } from 'electron';
import {
  API_METHODS,
  type BridgeMethod,
  GAME_API_METHODS,
  GAME_SURFACE_SWITCH,
  PAGE_SETTINGS_SWITCH,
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
        ipcRenderer.removeAllListeners(channel);
        listen(channel, listener);
      };
  }
}

const methods = (table: Record<string, BridgeMethod<(...args: never[]) => unknown>>) =>
  Object.fromEntries(Object.entries(table).map(([name, entry]) => [name, method(entry)]));

const readSettings = () => {
  const given = process.argv.find((argument) => argument.startsWith(PAGE_SETTINGS_SWITCH));
  return given === undefined ? {} : JSON.parse(decodeURIComponent(given.slice(PAGE_SETTINGS_SWITCH.length)));
};

const gameSurfaceDesktop = () => ({
  ipc: {
    send: (channel: unknown) => {
      const control = WINDOW_CONTROLS.find((name) => name === channel);
      if (control) ipcRenderer.send(control);
    },
  },
});

const desktop = () => ({
  ipc: {
    send: (channel: string, ...args: unknown[]) => ipcRenderer.send(channel, ...args),
    invoke: (channel: string, ...args: unknown[]) => ipcRenderer.invoke(channel, ...args),
    on: listen,
    removeAllListeners: (channel: string) => void ipcRenderer.removeAllListeners(channel),
  },
  settings: readSettings(),
});

function expose(name: string, value: unknown): void {
  try {
    if (process.contextIsolated) contextBridge.exposeInMainWorld(name, value);
    else Object.defineProperty(globalThis, name, { value });
  } catch {
    // The page lacks this object; what it is left with still works.
  }
}

if (process.argv.includes(GAME_SURFACE_SWITCH)) {
  expose('desktop', gameSurfaceDesktop());
} else {
  expose('desktop', desktop());
  expose('api', { ...methods(API_METHODS), puddle: methods(PUDDLE_METHODS) });
}
expose('gameAPI', methods(GAME_API_METHODS));
