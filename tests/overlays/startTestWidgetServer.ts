import { readFile } from 'node:fs/promises';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import type { SceneElementWithUrl, ScenePayload } from '../../src/shared/records/studio.ts';

const MIME_TYPES: Record<string, string> = {
  js: 'text/javascript',
  css: 'text/css',
  html: 'text/html; charset=utf-8',
};

/**
 * Starts a minimal server for web sources. It serves the pages of widgets, sends events to them, and collects
 * their messages to the launcher.
 */
export const startTestWidgetServer = async (widgetFolder: string) => {
  let scene: ScenePayload = { canvas: { width: 800, height: 600, background: 'transparent' }, items: [] };
  const eventStreams = new Set<ServerResponse>();
  const widgetMessages: unknown[] = [];
  const truncatedFiles = new Set<string>();
  const writeEvent = (stream: ServerResponse, name: string, data: unknown) =>
    stream.write(`retry: 10\nid: last\nevent: ${name}\ndata: ${JSON.stringify(data)}\n\n`);

  const server = createServer((request, response) => {
    const path = new URL(request.url ?? '', 'http://localhost').pathname;
    const sendJson = (value: unknown) =>
      response.setHeader('content-type', 'application/json').end(JSON.stringify(value));
    const sendFile = async (name: string) => {
      const type = MIME_TYPES[name.split('.').pop() ?? ''] ?? 'application/octet-stream';
      const bytes = await readFile(join(widgetFolder, name));
      const body =
        request.url?.startsWith('/w/') && type.startsWith('text/html')
          ? bytes.toString().replace('<head>', '<head><script src="/_bridge.js"></script>')
          : bytes;
      response.setHeader('content-type', type);
      if (!truncatedFiles.delete(name)) return response.end(body);
      response.setHeader('content-length', body.length);
      response.write(body.slice(0, body.length / 2));
    };
    if (path === '/api/scene') return void sendJson(scene);
    if (path === '/api/events') {
      response.writeHead(200, { 'content-type': 'text/event-stream' });
      writeEvent(response, 'scene', scene);
      response.on('close', () => eventStreams.delete(response));
      return void eventStreams.add(response);
    }
    if (path.startsWith('/api/')) {
      let body = '';
      request.on('data', (chunk) => (body += chunk));
      request.on('end', () => {
        if (path === '/api/emit') widgetMessages.push(JSON.parse(body));
        sendJson(path === '/api/emit' ? { ok: true } : { ok: false, error: 'unknown invoke' });
      });
      return;
    }
    const name = path === '/overlay' ? '_link_host.html' : path.replace(/^\/(w\/)?/, '');
    sendFile(name).catch(() => response.writeHead(404).end());
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    widgetMessages,
    eventStreams,
    /** The server sends only half of this file when it is requested the next time. */
    truncateNextResponse: (name: string) => truncatedFiles.add(name),
    showScene(items: SceneElementWithUrl[], evening = 'monday') {
      scene = { ...scene, items, evening };
      for (const stream of eventStreams) writeEvent(stream, 'scene', scene);
    },
    sendMessage(channel: string, ...args: unknown[]) {
      for (const stream of eventStreams) writeEvent(stream, 'forward', { channel, args });
    },
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
};
