import { fieldsOf } from '../../../../shared/fields.ts';

/** All that needs the account waits for a renewal. */
const ANSWER_MS = 10_000;
const RETRY_MS = 2_000;

/** The account library deletes the session for nearly any other refusal, once the token has run out. */
const putOff = () => new Response('{}', { status: 503 });

function readFields(text: string) {
  try {
    return fieldsOf(JSON.parse(text));
  } catch {
    return {};
  }
}

/**
 * One request for a new token. Only the accounts service itself can refuse it for good, in its own words: not its limits
 * on how often it is asked, and not the page of a hotel's Wi-Fi that answers in its place.
 */
async function requestOnce(...[address, request]: Parameters<typeof fetch>): Promise<Response> {
  const answer = await fetch(address, { ...request, signal: AbortSignal.timeout(ANSWER_MS) });
  const { ok, status, headers } = answer;
  const text = await answer.text();
  const fields = readFields(text);
  // 409: it is still busy with another request for the same session, another window's or one that was given up.
  const isBusy = [408, 409, 429].includes(status) || status >= 500;
  const isRefusal = !isBusy && ['code', 'error_code', 'error'].some((name) => fields[name] != null);
  return (ok ? 'access_token' in fields : isRefusal) ? new Response(text, { status, headers }) : putOff();
}

/** Asks until there is an answer for as long as `isAwaited`: the library itself would rest for a minute. */
export async function requestTokenRenewal(
  address: Parameters<typeof fetch>[0],
  request: RequestInit | undefined,
  isAwaited: () => boolean,
): Promise<Response> {
  for (;;) {
    const answer = await requestOnce(address, request).catch(putOff);
    if (answer.status !== 503 || !isAwaited()) return answer;
    await new Promise((done) => setTimeout(done, RETRY_MS));
  }
}
