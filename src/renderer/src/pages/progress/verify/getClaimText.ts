import type { HandleClaim } from '../../../../../shared/records/live.ts';
import type { Translator } from '../../../i18n/index.ts';

/** Why the streamer's own name doesn't count as theirs. */
export const getClaimText = (t: Translator, { code, username }: HandleClaim) =>
  t(code === 'handle-verified' ? 'streak.verify.claim.verified' : 'streak.verify.claim.taken', {
    handle: username,
  });
