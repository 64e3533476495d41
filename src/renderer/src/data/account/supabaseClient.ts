import { createClient, type SupabaseClient } from '@supabase/supabase-js';

const services = window.desktop?.services;
const LEAVING_MS = 2_000;

let isLeaving = false;

/**
 * A session lasts so many seconds from now. The moment that the service names as well goes by its own clock: a computer
 * that is hours behind would go on with a token that nobody accepts any more.
 */
async function withoutMoment(answer: Response): Promise<Response> {
  const text = await answer.text();
  const { status, headers } = answer;
  return new Response(text.replace(/("expires_at"\s*:\s*)\d+/, '$10'), { status, headers });
}

async function fetchAccount(...[address, request]: Parameters<typeof fetch>): Promise<Response> {
  const answer = await fetch(address, request);
  const url = address instanceof Request ? address.url : String(address);
  const isSession = answer.ok && /\/auth\/v1\/(token|signup)\b/.test(url);
  return isSession ? withoutMoment(answer) : answer;
}

/** Leaving an account needs no network: a service that can't be reached counts as one that knows no such session. */
async function ask(...[address, request]: Parameters<typeof fetch>): Promise<Response> {
  if (!isLeaving) return fetchAccount(address, request);
  const unknown = new Response('{}', { status: 401 });
  const answer = await fetch(address, { ...request, signal: AbortSignal.timeout(LEAVING_MS) }).catch(
    () => unknown,
  );
  return answer.ok ? answer : unknown;
}

/** The page's one way to the account. Without an address there is none, and everybody counts as signed out. */
export const supabaseClient: SupabaseClient | null =
  services?.accountsUrl && services.accountsKey
    ? createClient(services.accountsUrl, services.accountsKey, {
        auth: {
          persistSession: true,
          autoRefreshToken: true,
          detectSessionInUrl: false,
          flowType: 'pkce',
          storage: localStorage,
        },
        global: { fetch: ask },
      })
    : null;

/** What a hosted link is started with; nothing while nobody is signed in, and when the account can't be reached. */
export async function currentAccessToken(): Promise<string | undefined> {
  try {
    return (await supabaseClient?.auth.getSession())?.data.session?.access_token;
  } catch {
    return undefined;
  }
}

/** Ends this computer's session; the account's other computers stay signed in. */
export async function signOut(): Promise<void> {
  isLeaving = true;
  const result = await supabaseClient?.auth.signOut({ scope: 'local' });
  isLeaving = false;
  if (result?.error) console.error('The session could not be ended', result.error);
}
