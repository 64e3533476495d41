import { renewSession } from './accountSession.ts';
import { getCurrentSession } from './supabaseClient.ts';

/**
 * Asks in the name of whoever is signed in, with the newest token; one that is refused is renewed once. Null while nobody
 * is signed in. Rejects when the account can't be reached.
 */
export async function withFreshToken<Answer>(
  ask: (token: string) => Promise<Answer>,
  isRefused: (answer: Answer) => boolean,
): Promise<Answer | null> {
  const session = await getCurrentSession();
  if (!session) return null;
  const token = session.access_token;
  const answer = await ask(token);
  if (!isRefused(answer) || (await renewSession(token)) !== 'renewed') return answer;
  const renewed = await getCurrentSession();
  // Somebody else may have signed in meanwhile: they would pay for what they never chose.
  return renewed?.user.id === session.user.id ? ask(renewed.access_token) : answer;
}
