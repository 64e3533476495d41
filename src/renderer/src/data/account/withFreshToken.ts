import { renewSession } from './accountSession.ts';
import { getCurrentSession } from './supabaseClient.ts';

/**
 * Calls `sendRequest` with the signed-in streamer's access token. If the service refuses the token, renews it
 * and calls `sendRequest` once more. Returns null if nobody is signed in. Rejects if the accounts service
 * can't be reached.
 */
export async function withFreshToken<Result>(
  sendRequest: (token: string) => Promise<Result>,
  isRefused: (result: Result) => boolean,
): Promise<Result | null> {
  const session = await getCurrentSession();
  if (!session) return null;
  const token = session.access_token;
  const result = await sendRequest(token);
  if (!isRefused(result) || (await renewSession(token)) !== 'renewed') return result;
  const renewedSession = await getCurrentSession();
  // Don't repeat the request if another account has signed in meanwhile. That account would otherwise pay for
  // something it didn't buy.
  return renewedSession?.user.id === session.user.id ? sendRequest(renewedSession.access_token) : result;
}
