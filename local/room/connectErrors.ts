import type { ConnectFailure } from './roomEvents.ts';

// These errors have the same names, messages and structure as those of the package `tiktok-live-connector`.
// The launcher uses them to find out what went wrong.
class UserOfflineError extends Error {}
class InvalidResponseError extends Error {
  readonly config: { routeId: string; requestErr?: unknown };
  constructor(config: { routeId: string; requestErr?: unknown }, message: string) {
    super(`[${config.routeId}] ${message}`);
    this.config = config;
  }
}
class InvalidResponseCompositeError extends Error {
  readonly config: { routeId: string; requestErrs: unknown[] };
  constructor(config: { routeId: string; requestErrs: unknown[] }, message: string) {
    super(message);
    this.config = config;
  }
}
class SignAPIError extends Error {
  readonly reason: string;
  constructor(reason: string, message: string) {
    super(`[${reason}] ${message}`);
    this.name = new.target.name;
    this.reason = reason;
  }
}

/**
 * The client tries several sources for the id of the room. If all of them fail, it throws one error that
 * contains all others.
 */
const createRoomIdError = (...errors: unknown[]) =>
  new InvalidResponseCompositeError(
    { routeId: 'fetchRoomIdRoute', requestErrs: errors },
    'Failed to retrieve Room ID from all sources.',
  );

const createPageError = () =>
  new InvalidResponseError(
    { routeId: 'fetchRoomInfoHtmlRoute' },
    'Failed to extract the SIGI_STATE HTML tag, you might be blocked by TikTok.',
  );

const createRequestError = (code: string, message: string) => Object.assign(new Error(message), { code });

const ERROR_FACTORIES: Record<ConnectFailure, () => Error> = {
  'unknown-name': () =>
    createRoomIdError(
      createPageError(),
      new InvalidResponseError(
        { routeId: 'fetchRoomInfoApiLiveRoute' },
        'API Error 19881007 (user_not_found)',
      ),
    ),
  offline: () => new UserOfflineError("The requested user isn't online :("),
  // This message comes from a bug in the client: it reads the headers of a response that doesn't exist.
  'rate-limit': () => new TypeError("Cannot read properties of undefined (reading 'retry-after')"),
  blocked: () => createRoomIdError(createPageError()),
  network: () =>
    createRoomIdError(
      createRequestError('ECONNRESET', 'read ECONNRESET'),
      createRequestError('ENOTFOUND', 'getaddrinfo ENOTFOUND www.tiktok.com'),
    ),
  sign: () =>
    new SignAPIError('Sign Error', '[fetchSignedWebSocketFromEulerRoute] Unexpected sign server status 500.'),
  unknown: () => new Error('Something else went wrong.'),
};

/** Returns the error that the real TikTok client library would throw for this failure. */
export const createConnectError = (failure: ConnectFailure): Error => ERROR_FACTORIES[failure]();
