import { createClient, type SupabaseClient } from '@supabase/supabase-js';

const services = window.desktop?.services;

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
      })
    : null;
