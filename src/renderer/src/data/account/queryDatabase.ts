import type { SupabaseClient } from '@supabase/supabase-js';
import { supabaseClient } from './supabaseClient.ts';
import { withFreshToken } from './withFreshToken.ts';

const TIMEOUT_MS = 15_000;

export type DatabaseFailure = {
  ok: false;
  /**
   * The database's error message. Null if there was no response, or one that didn't come from the database.
   */
  message: string | null;
};
type DatabaseRows = { ok: true; rows: readonly unknown[] };

interface DatabaseResponse {
  data: unknown;
  error: { message: string; code: string } | null;
  status: number;
}
/** Builds a query with the given client, e.g. `(database) => database.from('table').select('id')`. */
export type DatabaseQuery = (database: SupabaseClient) => PromiseLike<DatabaseResponse>;

const NO_RESPONSE: DatabaseResponse = { data: null, error: { message: '', code: '' }, status: 0 };

/**
 * Runs a query as the signed-in streamer, without a time limit. If the access token is refused, it is renewed
 * once.
 */
export async function queryDatabaseWithoutTimeout(query: DatabaseQuery): Promise<DatabaseResponse> {
  const client = supabaseClient;
  if (!client) return NO_RESPONSE;
  const runQuery = async () => query(client);
  const response = await withFreshToken<DatabaseResponse>(runQuery, ({ status }) => status === 401).catch(
    () => null,
  );
  return response ?? NO_RESPONSE;
}

/** Runs a query as the signed-in streamer, who can only access the account's own rows. Fails after 15 s. */
export async function queryDatabase(query: DatabaseQuery): Promise<DatabaseRows | DatabaseFailure> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<DatabaseResponse>((end) => (timer = setTimeout(end, TIMEOUT_MS, NO_RESPONSE)));
  const { data, error } = await Promise.race([queryDatabaseWithoutTimeout(query), timeout]);
  clearTimeout(timer);
  if (error) return { ok: false, message: error.code ? error.message : null };
  return { ok: true, rows: Array.isArray(data) ? data : [] };
}
