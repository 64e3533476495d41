export interface SiteRequest {
  /** Null asks as nobody. */
  token: string | null;
  /** Sent as JSON; without one, the request only asks. */
  body?: unknown;
  timeoutMs: number;
  headers?: Record<string, string>;
  /** A longer answer counts as none at all, in characters. */
  maxLength?: number;
}

export interface SiteAnswer {
  status: number;
  /** What the text holds as JSON; null for anything else. */
  json: unknown;
  /**
   * A page for people, or JSON that was cut off on the way, whatever the status: the network's or the server's own, where
   * the service can't be reached. A word in plain text is an answer.
   */
  isForeign: boolean;
}

export interface Site {
  siteUrl: string;
  fetch?: typeof fetch;
}

/** Undefined for what is none. */
const readJson = (text: string): unknown => {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
};

/** "" for a longer one: whoever answers without end must not fill the memory. */
export async function readAnswerText(answer: Response, maxLength: number): Promise<string> {
  const decoder = new TextDecoder();
  const pieces: string[] = [];
  let length = 0;
  for await (const bytes of (answer.body ?? []) as AsyncIterable<Uint8Array>) {
    const piece = decoder.decode(bytes, { stream: true });
    length += piece.length;
    // Leaving the loop ends the request.
    if (length > maxLength) return '';
    pieces.push(piece);
  }
  return pieces.join('');
}

/** One request to the web service. Null when no answer came in time, whatever the reason. */
export async function askSite(
  path: string,
  { token, body, timeoutMs, headers, maxLength = 2_048 }: SiteRequest,
  { siteUrl, fetch = globalThis.fetch }: Site,
): Promise<SiteAnswer | null> {
  try {
    const answer = await fetch(`${siteUrl}${path}`, {
      method: body === undefined ? 'GET' : 'POST',
      headers: {
        ...headers,
        ...(token !== null && { Authorization: `Bearer ${token}` }),
        ...(body !== undefined && { 'Content-Type': 'application/json' }),
      },
      ...(body !== undefined && { body: JSON.stringify(body) }),
      signal: AbortSignal.timeout(timeoutMs),
    });
    const text = await readAnswerText(answer, maxLength);
    const json = readJson(text);
    const isWebPage = answer.headers.get('content-type')?.startsWith('text/html') ?? false;
    return {
      status: answer.status,
      json: json ?? null,
      isForeign: isWebPage || (json === undefined && /^\s*[<{[]/.test(text)),
    };
  } catch {
    return null;
  }
}
