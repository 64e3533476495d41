import type { RequestFailure } from '../../data/community/createSenderPreventingDuplicates.ts';
import type { Translator } from '../../i18n/index.ts';

/** The message for a suggestion, a ticket or a reply that the server has refused. */
export function communityErrorText(t: Translator, { code, match = '' }: RequestFailure): string {
  const key = `community.errors.${code}`;
  return t(t.has(key) ? key : 'community.errors.generic', { match });
}
