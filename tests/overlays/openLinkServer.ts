/*
 * Serves a folder of widget pages over HTTP on a local port and keeps event streams open to them.
 * The current scene is shared state: `show` replaces it and writes it to the open streams, and a
 * stream that connects later gets it as its first event. `forward` reaches only the streams open
 * at that moment. What pages post to `/api/emit` collects in `emits` for the caller.
 */
import { readFile } from 'node:fs/promises';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import type { SceneItem, ScenePayload } from '../../src/shared/records/studio.ts';

const TYPES: Record<string, string> = {
  js: 'text/javascript',
  css: 'text/css',
  html: 'text/html; charset=utf-8',
};

/** The least that a link server does: pages with the bridge, one event stream, and what widgets send back. */
export const openLinkServer = async (folder: string) => {
  let scene: ScenePayload = { canvas: { width: 800, height: 600, background: 'transparent' }, items: [] };
  const streams = new Set<ServerResponse>();
  const emits: unknown[] = [];
  const halves = new Set<string>();
  // `retry: 10` lets a page reconnect 10 ms after its stream breaks. The blank line ends the
  // event.
  const write = (stream: ServerResponse, name: string, data: unknown) =>
    stream.write(`retry: 10\nid: last\nevent: ${name}\ndata: ${JSON.stringify(data)}\n\n`);

  const server = createServer((request, response) => {
    const path = new URL(request.url ?? '', 'http://localhost').pathname;
    const json = (value: unknown) =>
      response.setHeader('content-type', 'application/json').end(JSON.stringify(value));
    const file = async (name: string) => {
      const type = TYPES[name.split('.').pop() ?? ''] ?? 'application/octet-stream';
      const bytes = await readFile(join(folder, name));
      // The bridge script goes first in the head, so it runs before the page's own scripts.
      const body =
        request.url?.startsWith('/w/') && type.startsWith('text/html')
          ? bytes.toString().replace('<head>', '<head><script src="/_bridge.js"></script>')
          : bytes;
      response.setHeader('content-type', type);
      // `delete` is true only while the name is listed, so the next request gets the whole file.
      if (!halves.delete(name)) return response.end(body);
      // The full length is announced but the response never ends, so the client keeps waiting for
      // the rest.
      response.setHeader('content-length', body.length);
      response.write(body.slice(0, body.length / 2));
    };
    if (path === '/api/scene') return void json(scene);
    if (path === '/api/events') {
      response.writeHead(200, { 'content-type': 'text/event-stream' });
      write(response, 'scene', scene);
      response.on('close', () => streams.delete(response));
      return void streams.add(response);
    }
    if (path.startsWith('/api/')) {
      let body = '';
      request.on('data', (chunk) => (body += chunk));
      request.on('end', () => {
        if (path === '/api/emit') emits.push(JSON.parse(body));
        json(path === '/api/emit' ? { ok: true } : { ok: false, error: 'unknown invoke' });
      });
      return;
    }
    // `/w/a.html` and `/a.html` both read `a.html`.
    const name = path === '/overlay' ? '_link_host.html' : path.replace(/^\/(w\/)?/, '');
    file(name).catch(() => response.writeHead(404).end());
  });
  // Port 0 lets the system pick a free one.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    emits,
    streams,
    /** Of this file only half arrives, once. */
    loseHalfOf: (name: string) => halves.add(name),
    show(items: SceneItem[], evening = 'monday') {
      scene = { ...scene, items, evening };
      for (const stream of streams) write(stream, 'scene', scene);
    },
    forward(channel: string, ...args: unknown[]) {
      for (const stream of streams) write(stream, 'forward', { channel, args });
    },
    close() {
      // Event streams stay open by themselves, and `close` alone would wait for them.
      server.closeAllConnections();
      server.close();
    },
  };
};
