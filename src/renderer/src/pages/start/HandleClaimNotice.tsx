import { goToPage } from '../../app/navigation.ts';
import { dismissHandleClaim, useHandleVerify } from '../../data/progress/tiktokNameVerification.ts';
import { useTranslator } from '../../i18n/index.ts';
import { PuddleMascot } from '../../people/PuddleMascot.tsx';
import { getNameTakenText } from '../progress/verify/getNameTakenText.ts';
import { useShownNameClaim } from '../progress/verify/useShownNameClaim.ts';
import { Button } from '../../ui/Button.tsx';

/**
 * Tells the streamer that their TikTok name is linked to another account. Their stream isn't shown on
 * Zanderloop then.
 */
export function HandleClaimNotice() {
  const t = useTranslator();
  useHandleVerify();
  const takenName = useShownNameClaim();
  if (!takenName) return null;
  return (
    <section
      role="status"
      className="flex animate-fade-in flex-wrap items-center gap-x-4 gap-y-3 rounded-2xl border border-pending/30 bg-pending/10 px-5 py-3"
    >
      <PuddleMascot mood="worried" size={44} bob={false} />
      <p className="min-w-0 flex-[1_1_18rem] text-[13px] leading-relaxed text-gray-100">
        {getNameTakenText(t, takenName)}
      </p>
      <div className="ml-auto flex flex-wrap gap-2">
        <Button
          size="sm"
          variant="primary"
          onClick={() => goToPage('progress', { tab: 'streak', section: 'verify-handle' })}
        >
          {t('streak.verify.claim.cta')}
        </Button>
        <Button size="sm" variant="ghost" onClick={dismissHandleClaim}>
          {t('streak.verify.claim.dismiss')}
        </Button>
      </div>
    </section>
  );
}
