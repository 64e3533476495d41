import { isAuthError, isAuthRetryableFetchError } from '@supabase/supabase-js';
import type { Message, TextKey } from '../../i18n/index.ts';

/** What the accounts service refuses for, and what the streamer reads. */
const REFUSALS: ReadonlyMap<string | undefined, TextKey> = new Map<string, TextKey>([
  ['invalid_credentials', 'login.errors.wrongPassword'],
  ['user_already_exists', 'login.errors.emailTaken'],
  ['email_exists', 'login.errors.emailTaken'],
  ['weak_password', 'login.errors.weakPassword'],
  ['email_address_invalid', 'login.errors.invalidEmail'],
  ['validation_failed', 'login.errors.invalidEmail'],
  ['email_not_confirmed', 'login.errors.notConfirmed'],
  ['over_request_rate_limit', 'login.errors.tooOften'],
  ['over_email_send_rate_limit', 'login.errors.tooOften'],
]);

/** In the streamer's language; the log has the service's own words. */
export function explainAccountError(error: unknown): Message {
  console.error('The accounts service refused or did not answer', error);
  if (isAuthRetryableFetchError(error) || error instanceof TypeError) return { key: 'login.errors.offline' };
  return { key: (isAuthError(error) && REFUSALS.get(error.code)) || 'login.unexpected' };
}
