/** The web service's base address. */
export const SITE_URL = window.desktop?.services.siteUrl ?? '';
/** The realtime server's base address. */
export const REALTIME_URL = window.desktop?.services.realtimeUrl ?? '';

/** How long to wait for a response, in ms. Needed because a broken connection may never report an error. */
const RESPONSE_TIMEOUT_MS = 20_000;

interface WebServiceRequest {
  token?: string;
  /** Sent as JSON in a POST request. Without a body, the request is a GET. */
  body?: object;
  /** How long to wait for the response's headers, in ms. */
  timeoutMs?: number;
  /** Cancels the request. */
  signal?: AbortSignal;
}

export interface WebServiceResponse {
  ok: boolean;
  status: number;
  /** The parsed JSON, which callers must check. Undefined if the response contained none. */
  body: unknown;
}

/**
 * Sends a request to the web service. Rejects only if there is no response. The realtime server can be called
 * in the same way: `path` is then a full address that begins with `REALTIME_URL`.
 */
export async function callWebService(
  path: string,
  { token, body, timeoutMs = RESPONSE_TIMEOUT_MS, signal }: WebServiceRequest = {},
): Promise<WebServiceResponse> {
  const headers = new Headers();
  if (token) headers.set('authorization', `Bearer ${token}`);
  if (body) headers.set('content-type', 'application/json');
  const abortController = new AbortController();
  const timer = setTimeout(() => abortController.abort(), timeoutMs);
  const response = await fetch(path.startsWith('/') ? SITE_URL + path : path, {
    method: body ? 'POST' : 'GET',
    cache: 'no-store',
    headers,
    body: body && JSON.stringify(body),
    signal: signal ? AbortSignal.any([signal, abortController.signal]) : abortController.signal,
  }).finally(() => clearTimeout(timer));
  return { ok: response.ok, status: response.status, body: await response.json().catch(() => undefined) };
}

/** Opens an address in the system's browser. */
export const openInBrowser = (url: string) => window.api?.openExternal(url);

/** Opens a page of the web site in the system's browser. */
export const openSitePage = (path: string) => openInBrowser(`${SITE_URL}/${path}`);

const WAKE_TIMEOUT_MS = 8_000;

/**
 * Wakes up the realtime server, which sleeps while nobody plays. Called when a game starts, so that the
 * server is ready for it.
 */
export const wakeRealtimeServer = (): Promise<unknown> =>
  fetch(`${REALTIME_URL}/health`, {
    signal: AbortSignal.timeout(WAKE_TIMEOUT_MS),
  }).catch(() => null);
