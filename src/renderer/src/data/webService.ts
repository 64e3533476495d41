/** Base address of the web service. */
export const SITE_URL = window.desktop?.services.siteUrl ?? '';

interface Question {
  token?: string;
  /** Makes it a POST. */
  body?: object;
}

/**
 * Rejects only when no answer arrives. `body` is unread JSON, and undefined where the answer held none: each caller
 * reads it before use.
 */
export async function askWebService(
  path: string,
  { token, body }: Question = {},
): Promise<{ ok: boolean; body: unknown }> {
  const headers = new Headers();
  if (token) headers.set('authorization', `Bearer ${token}`);
  if (body) headers.set('content-type', 'application/json');
  const answer = await fetch(SITE_URL + path, {
    method: body ? 'POST' : 'GET',
    cache: 'no-store',
    headers,
    body: body && JSON.stringify(body),
  });
  return { ok: answer.ok, body: await answer.json().catch(() => undefined) };
}

/** In the streamer's own browser, not in the launcher. */
export const openInBrowser = (address: string) => window.api?.openExternal(address);

/** Opens a page of the web site. */
export const openSitePage = (path: string) => openInBrowser(`${SITE_URL}/${path}`);
