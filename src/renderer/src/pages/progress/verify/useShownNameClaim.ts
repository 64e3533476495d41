import type { HandleClaim } from '../../../../../shared/records/live.ts';
import { useValueFrozenUntilIdle } from '../../../app/useValueFrozenDuringInteraction.ts';
import { useHandleClaimByOtherAccount } from '../../../data/progress/tiktokNameVerification.ts';

/**
 * Like `useHandleClaimByOtherAccount`, for a message on a page. The message moves everything below it, so it only
 * appears while the streamer isn't using the page. When the claim is gone, the message disappears at once.
 */
export function useShownNameClaim(): HandleClaim | null {
  const claim = useHandleClaimByOtherAccount();
  const canAppear = useValueFrozenUntilIdle(claim !== null);
  return canAppear ? claim : null;
}
