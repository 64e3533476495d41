import { fieldsOf, textOf } from '../../shared/fields.ts';

const REFRESH_GAP_MS = 30_000;

/** The signed-in account as the main process knows it: in memory only, never on disk, never in a log. */
export interface Session {
  /** The account's access token, the Bearer token of every server call. */
  readonly token: string | null;
  readonly userId: string | null;
  /** Anything but a non-empty text signs out. */
  setToken(token: unknown): void;
  /** Asks the launcher page for a fresh token, at most every 30 s. */
  requestRefresh(): void;
}

/** Reads who the token names, without trusting it: the servers check its signature. */
function readUserId(token: string | null): string | null {
  try {
    const payload = Buffer.from(token?.split('.')[1] ?? '', 'base64url').toString();
    return textOf(fieldsOf(JSON.parse(payload)).sub);
  } catch {
    return null;
  }
}

export function createSession(askForToken: () => void, now: () => number = Date.now): Session {
  let token: string | null = null;
  let askedAt = -Infinity;
  return {
    get token() {
      return token;
    },
    get userId() {
      return readUserId(token);
    },
    setToken(next) {
      token = textOf(next);
    },
    requestRefresh() {
      if (now() - askedAt < REFRESH_GAP_MS) return;
      askedAt = now();
      askForToken();
    },
  };
}
