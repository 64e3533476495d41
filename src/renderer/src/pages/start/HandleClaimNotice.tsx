import { goToPage } from '../../app/navigation.ts';
import { useStableLayoutUntilIdle } from '../../app/useStableLayout.ts';
import {
  dismissHandleClaim,
  useHandleClaim,
  useHandleVerify,
} from '../../data/progress/handleVerification.ts';
import { useTranslator } from '../../i18n/index.ts';
import { PuddleMascot } from '../../people/PuddleMascot.tsx';
import { claimText } from '../progress/verify/claimText.ts';
import { Button } from '../../ui/Button.tsx';

/** The streamer's own TikTok name belongs to another account, so the stream doesn't count. */
export function HandleClaimNotice() {
  const t = useTranslator();
  useHandleVerify();
  const claim = useHandleClaim();
  // It comes once nobody is at the page any more, and goes when it is closed.
  const hasRoom = useStableLayoutUntilIdle(claim !== null);
  if (!claim || !hasRoom) return null;
  return (
    <section
      role="status"
      className="flex animate-fade-in flex-wrap items-center gap-x-4 gap-y-3 rounded-2xl border border-pending/30 bg-pending/10 px-5 py-3"
    >
      <PuddleMascot mood="worried" size={44} bob={false} />
      <p className="min-w-0 flex-[1_1_18rem] text-[13px] leading-relaxed text-gray-100">
        {claimText(t, claim)}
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
