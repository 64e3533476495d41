import type { SupabaseClient } from '@supabase/supabase-js';
import { supabaseClient } from './supabaseClient.ts';
import { withFreshToken } from './withFreshToken.ts';

const LIMIT_MS = 15_000;

export type DatabaseFailure = {
  ok: false;
  /** What the database says; null where no answer came, or one that is no database's. */
  message: string | null;
};
type DatabaseRows = { ok: true; rows: readonly unknown[] };

interface DatabaseResponse {
  data: unknown;
  error: { message: string; code: string } | null;
  status: number;
}
export type DatabaseQuery = (database: SupabaseClient) => PromiseLike<DatabaseResponse>;

const NO_ANSWER: DatabaseResponse = { data: null, error: { message: '', code: '' }, status: 0 };

/** Asks in the name of whoever is signed in. Their token is renewed once if it is refused. */
export async function sendDatabaseQuery(question: DatabaseQuery): Promise<DatabaseResponse> {
  const client = supabaseClient;
  if (!client) return NO_ANSWER;
  const ask = async () => question(client);
  const answer = await withFreshToken<DatabaseResponse>(ask, ({ status }) => status === 401).catch(
    () => null,
  );
  return answer ?? NO_ANSWER;
}

/** Asks for rows that belong to the signed-in account. */
export async function queryDatabase(question: DatabaseQuery): Promise<DatabaseRows | DatabaseFailure> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<DatabaseResponse>((end) => (timer = setTimeout(end, LIMIT_MS, NO_ANSWER)));
  const { data, error } = await Promise.race([sendDatabaseQuery(question), tooLate]);
  clearTimeout(timer);
  if (error) return { ok: false, message: error.code ? error.message : null };
  return { ok: true, rows: Array.isArray(data) ? data : [] };
}
