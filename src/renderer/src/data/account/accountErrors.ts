import { isAuthError, isAuthRetryableFetchError } from '@supabase/supabase-js';
import type { Message, TextKey } from '../../i18n/index.ts';

/** Maps the accounts service's error codes to the texts that explain them to the streamer. */
const ERROR_TEXT_KEYS: ReadonlyMap<string | undefined, TextKey> = new Map<string, TextKey>([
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

/** Returns the text that explains an error to the streamer. Logs the service's own message. */
export function explainAccountError(error: unknown): Message {
  console.error('The accounts service refused or did not answer', error);
  if (isAuthRetryableFetchError(error) || error instanceof TypeError) return { key: 'login.errors.offline' };
  return { key: (isAuthError(error) && ERROR_TEXT_KEYS.get(error.code)) || 'login.unexpected' };
}
