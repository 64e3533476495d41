import type { HandleClaim } from '../../../../../shared/records/live.ts';
import type { Translator } from '../../../i18n/index.ts';

/**
 * Explains that a TikTok name belongs to another account, so that streams under this name don't count for the
 * streamer.
 */
export const getNameTakenText = (t: Translator, { code, username }: HandleClaim) =>
  t(code === 'handle-verified' ? 'streak.verify.claim.verified' : 'streak.verify.claim.taken', {
    handle: username,
  });
