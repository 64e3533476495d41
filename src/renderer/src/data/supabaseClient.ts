import { createClient, type SupabaseClient } from '@supabase/supabase-js';

const settings = window.desktop?.settings;

/** The page's one way to the account. Without an address there is none, and everybody counts as signed out. */
export const supabaseClient: SupabaseClient | null =
  settings?.accountsUrl && settings.accountsKey
    ? createClient(settings.accountsUrl, settings.accountsKey, {
        auth: {
          persistSession: true,
          autoRefreshToken: true,
          detectSessionInUrl: false,
          flowType: 'pkce',
          storage: localStorage,
        },
      })
    : null;
