import { asRecord } from '../../../../shared/fields.ts';

/** How long to wait for a response, in ms. Short, because all other requests wait for the new token. */
const RESPONSE_TIMEOUT_MS = 10_000;
const RETRY_MS = 2_000;

/**
 * A response that the Supabase library counts as a temporary failure. After most other errors, it would
 * delete an expired session and so sign the streamer out.
 */
const createUnavailableResponse = () => new Response('{}', { status: 503 });

function parseFields(text: string) {
  try {
    return asRecord(JSON.parse(text));
  } catch {
    return {};
  }
}

/**
 * Sends one request for a new token. Only a refusal by the accounts service itself is passed on to the
 * library. Other errors count as temporary, such as a rate limit or the login page of a hotel's Wi-Fi.
 */
async function fetchNewTokenOnce(...[address, request]: Parameters<typeof fetch>): Promise<Response> {
  const response = await fetch(address, { ...request, signal: AbortSignal.timeout(RESPONSE_TIMEOUT_MS) });
  const { ok, status, headers } = response;
  const text = await response.text();
  const fields = parseFields(text);
  // 409: the service is still handling another request for this session, from another window or from an
  // attempt that has timed out.
  const isBusy = [408, 409, 429].includes(status) || status >= 500;
  const isRefusal = !isBusy && ['code', 'error_code', 'error'].some((name) => fields[name] != null);
  return (ok ? 'access_token' in fields : isRefusal)
    ? new Response(text, { status, headers })
    : createUnavailableResponse();
}

/**
 * Requests a new token. Repeats temporary failures every 2 s while `shouldRetry` returns true. The library
 * itself would wait for a minute.
 */
export async function fetchNewTokenWithRetries(
  address: Parameters<typeof fetch>[0],
  request: RequestInit | undefined,
  shouldRetry: () => boolean,
): Promise<Response> {
  for (;;) {
    const response = await fetchNewTokenOnce(address, request).catch(createUnavailableResponse);
    if (response.status !== 503 || !shouldRetry()) return response;
    await new Promise((done) => setTimeout(done, RETRY_MS));
  }
}
