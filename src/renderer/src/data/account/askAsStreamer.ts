import { renewSession } from './accountSession.ts';
import { currentSession } from './supabaseClient.ts';
import { askWebService, type WebAnswer } from './webService.ts';

const LIMIT_MS = 15_000;

/**
 * Asks the web service in the name of whoever is signed in, with the newest token; one that is refused is renewed once.
 * Null while nobody is signed in. Rejects when no answer has arrived in 15 s, renewal included.
 */
export function askAsStreamer(path: string, body?: object): Promise<WebAnswer | null> {
  const limit = new AbortController();
  const { signal } = limit;
  async function ask(): Promise<WebAnswer | null> {
    const session = await currentSession();
    if (!session) return null;
    const token = session.access_token;
    const answer = await askWebService(path, { token, body, signal });
    if (answer.status !== 401 || (await renewSession(token)) !== 'renewed') return answer;
    const renewed = await currentSession();
    // Somebody else may have signed in meanwhile: they would pay for what they never chose.
    if (renewed?.user.id !== session.user.id) return answer;
    return askWebService(path, { token: renewed.access_token, body, signal });
  }
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      // Also what isn't sent yet, because it waits for a token, is never sent now.
      limit.abort();
      reject(new Error(`No answer in time: ${path}`));
    }, LIMIT_MS);
    ask()
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
}
