import type { SupabaseClient } from '@supabase/supabase-js';
import { getStreamer, renewSession } from './accountSession.ts';
import { supabaseClient } from './supabaseClient.ts';

const LIMIT_MS = 15_000;

export type Failure = {
  ok: false;
  /** What the database says; null where no answer came, or one that is no database's. */
  message: string | null;
};
type Rows = { ok: true; rows: readonly unknown[] };

interface Answer {
  data: unknown;
  error: { message: string; code: string } | null;
  status: number;
}
export type Question = (database: SupabaseClient) => PromiseLike<Answer>;

const NO_ANSWER: Answer = { data: null, error: { message: '', code: '' }, status: 0 };

/** Asks for rows that belong to the signed-in account. Its token is renewed once if it is refused. */
export async function askDatabase(question: Question): Promise<Rows | Failure> {
  const ask = async (): Promise<Answer> => {
    if (!supabaseClient) return NO_ANSWER;
    const { token } = getStreamer();
    const answer = await question(supabaseClient);
    if (answer.status !== 401 || (await renewSession(token)) !== 'renewed') return answer;
    return question(supabaseClient);
  };
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<Answer>((end) => (timer = setTimeout(end, LIMIT_MS, NO_ANSWER)));
  const { data, error } = await Promise.race([ask().catch(() => NO_ANSWER), tooLate]);
  clearTimeout(timer);
  if (error) return { ok: false, message: error.code ? error.message : null };
  return { ok: true, rows: Array.isArray(data) ? data : [] };
}
