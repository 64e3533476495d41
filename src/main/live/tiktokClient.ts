import { TikTokLiveConnection } from 'tiktok-live-connector';
import type { LiveClient, LiveClientEvents, LiveConnection } from './liveClient.ts';

type Options = ConstructorParameters<typeof TikTokLiveConnection>[1];
type WebOptions = NonNullable<Options['webClientOptions']>;

/** The client asks TikTok over plain HTTP, cookies included. */
const askOverHttps = (request: { url?: string | URL | undefined }) => {
  const url = new URL(request.url ?? '');
  url.protocol = 'https:';
  request.url = url;
};

/**
 * A request that fails is not repeated: the relay, or the session's next try, brings gifts sooner. The type asks for a
 * cookie jar, in whose place the client puts its own.
 */
const WEB_OPTIONS = {
  retry: { limit: 0 },
  hooks: { beforeRequest: [askOverHttps] },
} as Partial<WebOptions> as WebOptions;

/** The real TikTok LIVE, through its event client. */
export const createConnection: LiveClient['createConnection'] = (username) => {
  const connection = new TikTokLiveConnection(username, { webClientOptions: WEB_OPTIONS });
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
