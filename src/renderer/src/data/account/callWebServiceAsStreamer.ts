import { callWebService, type WebServiceResponse } from './webService.ts';
import { withFreshToken } from './withFreshToken.ts';

const LIMIT_MS = 15_000;

/**
 * Asks the web service in the name of whoever is signed in, with the newest token; one that is refused is renewed once.
 * Null while nobody is signed in. Rejects when no answer has arrived in 15 s, renewal included.
 */
export function callWebServiceAsStreamer(path: string, body?: object): Promise<WebServiceResponse | null> {
  const limit = new AbortController();
  const { signal } = limit;
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      // Also what isn't sent yet, because it waits for a token, is never sent now.
      limit.abort();
      reject(new Error(`No answer in time: ${path}`));
    }, LIMIT_MS);
    withFreshToken(
      (token) => callWebService(path, { token, body, signal }),
      ({ status }) => status === 401,
    )
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
}
