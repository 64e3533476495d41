import { TikTokLiveConnection } from 'tiktok-live-connector';
import type { LiveClient, LiveClientEvents, LiveConnection } from './liveClient.ts';

/** The real TikTok LIVE, through its event client. */
export const createConnection: LiveClient['createConnection'] = (username) => {
  const connection = new TikTokLiveConnection(username, {});
  const emitter = connection as unknown as {
    on(event: keyof LiveClientEvents, handler: (record: never) => void): void;
    removeAllListeners(): void;
  };
  return {
    connect: () => connection.connect(),
    fetchAvailableGifts: () => connection.fetchAvailableGifts(),
    on: (event, handler) => emitter.on(event, handler),
    removeAllListeners() {
      emitter.removeAllListeners();
      // An error that nobody listens for would be thrown.
      emitter.on('error', () => {});
    },
    disconnect: () => connection.disconnect(),
  } satisfies LiveConnection;
};
