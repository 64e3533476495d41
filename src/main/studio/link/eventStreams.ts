import type { ServerResponse } from 'node:http';
import { type Clock, every } from '../../clock.ts';

const RETRY_MS = 2_000;
/** Keeps streaming software and proxies from taking a quiet evening for a dead line. */
const PING_MS = 20_000;
/** A page that has stopped reading: a browser that runs takes thousands of events before this much waits for it. */
const MAX_WAITING_BYTES = 8 * 1024 * 1024;

export interface EventStreams {
  /** Opens a stream for this page; `first` are the events that it begins with. */
  open(response: ServerResponse, first: readonly string[]): void;
  /** Every page gets every event, in the order of the calls. */
  send(event: string): void;
  /** Ends them all. */
  end(): void;
}

export const eventText = (name: string, data: unknown): string =>
  `event: ${name}\ndata: ${JSON.stringify(data)}\n\n`;

export function createEventStreams(clock: Clock): EventStreams {
  const streams = new Set<ServerResponse>();

  const write = (stream: ServerResponse, text: string) => {
    // It connects again by itself, and gets the whole scene anew.
    if (stream.writableLength > MAX_WAITING_BYTES) stream.destroy();
    else if (!stream.destroyed) stream.write(text);
  };

  return {
    open(response, first) {
      response.writeHead(200, {
        'content-type': 'text/event-stream',
        'cache-control': 'no-store',
        connection: 'keep-alive',
        // A proxy would hold events back.
        'x-accel-buffering': 'no',
      });
      write(response, [`retry: ${RETRY_MS}\n\n`, ...first].join(''));
      streams.add(response);
      const stopPing = every(PING_MS, () => write(response, ': ping\n\n'), clock);
      response.on('close', () => {
        stopPing();
        streams.delete(response);
      });
    },
    send(event) {
      for (const stream of streams) write(stream, event);
    },
    end() {
      for (const stream of streams) stream.end();
      streams.clear();
    },
  };
}
