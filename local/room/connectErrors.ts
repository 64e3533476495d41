import type { ConnectFailure } from './roomEvents.ts';

// The names, texts and nesting of what `tiktok-live-connector` throws: the launcher tells failures apart by them.
class UserOfflineError extends Error {}
class InvalidResponseError extends Error {
  readonly config: { routeId: string; requestErr?: unknown };
  constructor(config: { routeId: string; requestErr?: unknown }, text: string) {
    super(`[${config.routeId}] ${text}`);
    this.config = config;
  }
}
class InvalidResponseCompositeError extends Error {
  readonly config: { routeId: string; requestErrs: unknown[] };
  constructor(config: { routeId: string; requestErrs: unknown[] }, text: string) {
    super(text);
    this.config = config;
  }
}
class SignAPIError extends Error {
  readonly reason: string;
  constructor(reason: string, text: string) {
    super(`[${reason}] ${text}`);
    this.name = new.target.name;
    this.reason = reason;
  }
}

/** Every way to the room id was tried in turn, and each failed for its own reason. */
const noRoomId = (...errors: unknown[]) =>
  new InvalidResponseCompositeError(
    { routeId: 'fetchRoomIdRoute', requestErrs: errors },
    'Failed to retrieve Room ID from all sources.',
  );

const noPage = () =>
  new InvalidResponseError(
    { routeId: 'fetchRoomInfoHtmlRoute' },
    'Failed to extract the SIGI_STATE HTML tag, you might be blocked by TikTok.',
  );

const requestError = (code: string, text: string) => Object.assign(new Error(text), { code });

const FAILURES: Record<ConnectFailure, () => Error> = {
  'unknown-name': () =>
    noRoomId(
      noPage(),
      new InvalidResponseError(
        { routeId: 'fetchRoomInfoApiLiveRoute' },
        'API Error 19881007 (user_not_found)',
      ),
    ),
  offline: () => new UserOfflineError("The requested user isn't online :("),
  // The client's own bug: it looks for the headers of an answer that it doesn't have.
  'rate-limit': () => new TypeError("Cannot read properties of undefined (reading 'retry-after')"),
  blocked: () => noRoomId(noPage()),
  network: () =>
    noRoomId(
      requestError('ECONNRESET', 'read ECONNRESET'),
      requestError('ENOTFOUND', 'getaddrinfo ENOTFOUND www.tiktok.com'),
    ),
  sign: () =>
    new SignAPIError('Sign Error', '[fetchSignedWebSocketFromEulerRoute] Unexpected sign server status 500.'),
  unknown: () => new Error('Something else went wrong.'),
};

export const connectError = (failure: ConnectFailure): Error => FAILURES[failure]();
