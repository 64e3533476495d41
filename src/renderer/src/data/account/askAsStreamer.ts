import { askWebService, type WebAnswer } from './webService.ts';
import { withNewestToken } from './withNewestToken.ts';

const LIMIT_MS = 15_000;

/**
 * Asks the web service in the name of whoever is signed in, with the newest token; one that is refused is renewed once.
 * Null while nobody is signed in. Rejects when no answer has arrived in 15 s, renewal included.
 */
export function askAsStreamer(path: string, body?: object): Promise<WebAnswer | null> {
  const limit = new AbortController();
  const { signal } = limit;
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      // Also what isn't sent yet, because it waits for a token, is never sent now.
      limit.abort();
      reject(new Error(`No answer in time: ${path}`));
    }, LIMIT_MS);
    withNewestToken(
      (token) => askWebService(path, { token, body, signal }),
      ({ status }) => status === 401,
    )
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
}
