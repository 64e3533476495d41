import { fieldsOf, isRecord, textOf } from '../../shared/fields.ts';
import type { CommunityListingAnswer } from '../../shared/records/playground.ts';
import { askSite, type Site } from '../account/siteRequest.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';

const TIMEOUT_MS = 12_000;
/** A page of games brings their pictures along, in characters. */
const MAX_ANSWER = 16_000_000;
const MOST_GAMES = 24;
const USUAL_GAMES = 12;

/** What of a page's request the realtime server can take, as a query. */
export function readListingQuery(raw: unknown): string {
  const { sort, limit, cursor, q } = fieldsOf(raw);
  const wanted = Math.trunc(Number(typeof limit === 'number' ? limit : textOf(limit))) || USUAL_GAMES;
  const query = new URLSearchParams({
    sort: sort === 'new' ? 'new' : 'popular',
    limit: String(Math.min(MOST_GAMES, Math.max(1, wanted))),
  });
  if (typeof cursor === 'string' && /^\d{1,6}$/.test(cursor)) query.set('cursor', cursor);
  const text = typeof q === 'string' ? q.trim().slice(0, 60) : '';
  if (text) query.set('q', text);
  return query.toString();
}

/** One page of the games that streamers have published. The server's own refusals pass through. */
export async function fetchCommunityGames(
  request: unknown,
  ownToken: string | null,
  realtime: Site,
): Promise<CommunityListingAnswer> {
  const token = textOf(fieldsOf(request).token) ?? ownToken;
  if (!token) return { ok: false, code: 'auth' };
  const answer = await askSite(
    `/playground/community?${readListingQuery(request)}`,
    { token, timeoutMs: TIMEOUT_MS, maxLength: MAX_ANSWER },
    realtime,
  );
  if (!answer) return { ok: false, code: 'offline' };
  // The page reads it field by field.
  if (isRecord(answer.json)) return answer.json as unknown as CommunityListingAnswer;
  return { ok: false, code: answer.status === 404 ? 'not-deployed' : 'unavailable' };
}

export const createPublishedGamesHandlers = ({
  session,
  services,
}: Launcher): Pick<Handlers, 'playground:community'> => ({
  'playground:community': (_sender, request) =>
    fetchCommunityGames(request, session.token, { siteUrl: services.realtimeUrl }),
});
