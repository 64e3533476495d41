import { randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { dirname, join } from 'node:path';
import { type WebSocket, WebSocketServer } from 'ws';
import { app } from '../application/app.ts';
import type { SimulatedNotification } from '../system/SimulatedNotification.ts';
import { recorded } from '../system/recorded.ts';
import type { BrowserWindow } from '../window/BrowserWindow.ts';
import { windows } from '../window/windows.ts';
import { RemoteDesktopConnection } from './RemoteDesktopConnection.ts';
import remoteDesktopPageHtml from './remoteDesktop.html?raw';

/** The window events after which the remote desktop page needs a new list of windows. */
const WINDOW_EVENTS = [
  'closed',
  'show',
  'hide',
  'minimize',
  'restore',
  'maximize',
  'unmaximize',
  'resize',
  'page-title-updated',
];

/**
 * Starts a web server for the remote desktop page. This page shows the app's windows in any browser on this
 * computer, for computers without a display. Returns the page's address. It contains a secret, so that other
 * pages and programs can't use the windows.
 */
export const startRemoteDesktopServer = async (): Promise<string> => {
  const addressFile = join(app.getPath('userData'), 'viewer-address');
  const { port: savedPort, pathname: secretPath } = new URL(
    readSavedAddress(addressFile) ?? `http://127.0.0.1:0/${randomBytes(18).toString('base64url')}/`,
  );
  const connections = new Set<RemoteDesktopConnection>();
  const forEachConnection = (callback: (connection: RemoteDesktopConnection) => void) => {
    for (const connection of connections) callback(connection);
  };

  const server = createServer((request, response) => {
    if (request.url !== secretPath) {
      response.writeHead(404).end();
      return;
    }
    const headers = {
      'content-type': 'text/html; charset=utf-8',
      'cache-control': 'no-store',
      'referrer-policy': 'no-referrer',
    };
    response.writeHead(200, headers).end(remoteDesktopPageHtml);
  });
  const sockets = new WebSocketServer({ server, path: secretPath });
  sockets.on('connection', (socket: WebSocket) => {
    const connection = new RemoteDesktopConnection(socket);
    connections.add(connection);
    socket.on('message', (data: Buffer) => connection.handleRequest(JSON.parse(data.toString())));
    socket.on('close', () => {
      connections.delete(connection);
      connection.close();
    });
  });

  const subscribeToWindow = (window: BrowserWindow) => {
    for (const eventName of WINDOW_EVENTS)
      window.on(eventName, () =>
        setImmediate(() => forEachConnection((connection) => connection.sendWindows())),
      );
    setImmediate(() => forEachConnection((connection) => connection.sendWindows()));
  };
  app.on('browser-window-created', (_event, window: BrowserWindow) => subscribeToWindow(window));
  for (const window of windows.getAll()) subscribeToWindow(window);
  recorded.on('opened', (address: string) =>
    forEachConnection((connection) => connection.sendOpenedAddress(address)),
  );
  recorded.on('copied', (text: string) => forEachConnection((connection) => connection.sendCopiedText(text)));
  recorded.on('notified', (notification: SimulatedNotification) =>
    forEachConnection((connection) => connection.sendNotification(notification)),
  );

  await listen(server, Number(savedPort)).catch(() => listen(server, 0));
  server.unref();
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}${secretPath}`;
  mkdirSync(dirname(addressFile), { recursive: true });
  writeFileSync(addressFile, address, { mode: 0o600 });
  return address;
};

/**
 * The address from the app's last start. It is used again, so that a remote desktop page that is still open
 * can reconnect.
 */
const readSavedAddress = (file: string): string | undefined => {
  try {
    return new URL(readFileSync(file, 'utf8')).href;
  } catch {
    return undefined;
  }
};

const listen = (server: Server, port: number) =>
  new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });
