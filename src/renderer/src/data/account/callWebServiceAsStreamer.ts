import { callWebService, type WebServiceResponse } from './webService.ts';
import { withFreshToken } from './withFreshToken.ts';

const TIMEOUT_MS = 15_000;

/**
 * Sends a request to the web service as the signed-in streamer. If the access token is refused, it is renewed
 * once. Returns null if nobody is signed in. Rejects if there is no response within 15 s, including the
 * renewal.
 */
export function callWebServiceAsStreamer(path: string, body?: object): Promise<WebServiceResponse | null> {
  const abortController = new AbortController();
  const { signal } = abortController;
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      // Also cancels a request that hasn't been sent yet, because it still waits for a token.
      abortController.abort();
      reject(new Error(`No answer in time: ${path}`));
    }, TIMEOUT_MS);
    withFreshToken(
      (token) => callWebService(path, { token, body, signal }),
      ({ status }) => status === 401,
    )
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
}
