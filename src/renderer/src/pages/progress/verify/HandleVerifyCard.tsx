import { type MouseEvent, type ReactNode, useState } from 'react';
import type { HandleClaim } from '../../../../../shared/records/live.ts';
import { useScrollToSectionRef } from '../../../app/useHandleRequestedContent.ts';
import { useValueFrozenDuringInteraction } from '../../../app/useValueFrozenDuringInteraction.ts';
import {
  cancelHandleVerify,
  isVerificationRunning,
  type PendingVerification,
  useHandleVerify,
} from '../../../data/progress/tiktokNameVerification.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { PuddleMascot } from '../../../people/PuddleMascot.tsx';
import { Button } from '../../../ui/Button.tsx';
import { classes } from '../../../ui/classes.ts';
import { recoverLostFocus } from '../../../ui/focusFirstControl.ts';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { TitledCard } from '../TitledCard.tsx';
import { VerificationCode } from './VerificationCode.tsx';
import { TikTokNameForm } from './TikTokNameForm.tsx';
import { getNameTakenText } from './getNameTakenText.ts';
import { useShownNameClaim } from './useShownNameClaim.ts';

/** Lets the streamer prove that a TikTok name is theirs. */
export function HandleVerifyCard({ className }: { className?: string | undefined }) {
  const t = useTranslator();
  const section = useScrollToSectionRef<HTMLElement>('verify-handle');
  const { pending } = useHandleVerify();
  const takenName = useShownNameClaim();
  return (
    <section ref={section} id="verify-handle" className={classes('rounded-2xl', className)}>
      <TitledCard
        icon="shield"
        accent="#7dd3fc"
        title={t('streak.verify.title')}
        subtitle={t('streak.verify.subtitle')}
      >
        {takenName && (
          <p className="rounded-xl border border-pending/30 bg-pending/10 px-3.5 py-2.5 text-xs leading-relaxed text-gray-100">
            {getNameTakenText(t, takenName)}
          </p>
        )}
        {pending?.state === 'verified' ? (
          <Verified handle={pending.handle} />
        ) : pending && isVerificationRunning(pending) ? (
          <RunningVerification pending={pending} />
        ) : (
          <VerifiedHandles takenName={takenName} />
        )}
      </TitledCard>
    </section>
  );
}

function Verified({ handle }: { handle: string }) {
  const t = useTranslator();
  return (
    <div className="flex items-center gap-3 rounded-xl border border-live/30 bg-live/10 px-4 py-3">
      <PuddleMascot mood="cheer" size={56} bob={false} />
      <div className="min-w-0 text-xs leading-relaxed text-gray-200">
        <p className="font-display text-base font-bold text-white">{t('streak.verify.done.title')}</p>
        <p>{t('streak.verify.done.body', { handle })}</p>
      </div>
    </div>
  );
}

function RunningVerification({ pending }: { pending: PendingVerification }) {
  const t = useTranslator();
  const { handle, code } = pending;
  const cancel = async ({ currentTarget }: MouseEvent) => {
    const card = currentTarget.closest('section');
    await cancelHandleVerify();
    recoverLostFocus(card);
  };
  return (
    <>
      <ol className="flex flex-col gap-3 text-[13px] text-gray-100">
        <Step number={1}>{t('streak.verify.steps.live', { handle })}</Step>
        <Step number={2}>
          {t('streak.verify.steps.type')}
          <VerificationCode key={code} code={code} />
        </Step>
        <Step number={3}>
          {t('streak.verify.steps.wait')}
          <HandleVerifyStateLine pending={pending} />
        </Step>
      </ol>
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        <p className="min-w-0 flex-[1_1_16rem] text-xs leading-relaxed text-pending">
          {t('streak.verify.warn')}
        </p>
        <Button variant="ghost" size="sm" onClick={(event) => void cancel(event)}>
          {t('streak.verify.cancel')}
        </Button>
      </div>
    </>
  );
}

const Step = ({ number, children }: { number: number; children: ReactNode }) => (
  <li className="flex gap-3">
    <span
      aria-hidden
      className="flex size-5.5 shrink-0 items-center justify-center rounded-full bg-white/10 text-[11px] font-bold"
    >
      {number}
    </span>
    <div className="flex min-w-0 flex-1 flex-col items-start gap-2 pt-0.5 leading-snug">{children}</div>
  </li>
);

/** Shows how far the verification is. */
function HandleVerifyStateLine({ pending }: { pending: PendingVerification }) {
  const t = useTranslator();
  const { state, handle } = pending;
  const isListening = state === 'listening' || state === 'saving';
  const textKey = isListening
    ? 'streak.verify.state.listening'
    : state === 'waiting'
      ? 'streak.verify.state.waiting'
      : state === 'expired'
        ? 'streak.verify.state.expired'
        : 'streak.verify.state.unavailable';
  const tone = isListening ? 'live' : state === 'waiting' ? 'pending' : undefined;
  return (
    <p role="status" className="flex items-center gap-2.5 text-xs text-gray-300">
      <StatusDot tone={tone} pulse={isVerificationRunning(pending)} />
      <span className="min-w-0">{t(textKey, { handle })}</span>
    </p>
  );
}

/** The verified TikTok names, and the form to verify another one. */
function VerifiedHandles({ takenName }: { takenName: HandleClaim | null }) {
  const t = useTranslator();
  const { verified, pending, isUnreachable } = useHandleVerify();
  const [isFormOpen, setIsFormOpen] = useState(false);
  // While the streamer is using the page, the form stays: they may be typing before the names have been loaded.
  const needsForm = useValueFrozenDuringInteraction(verified.length === 0 || takenName !== null);
  return (
    <>
      {verified.length > 0 && (
        <ul className="flex flex-wrap gap-2">
          {verified.map((handle) => (
            <li
              key={handle}
              className="flex max-w-full flex-wrap items-center gap-x-2.5 gap-y-1 rounded-xl border border-white/8 bg-white/4 px-3.5 py-2 text-[13px]"
            >
              <b className="min-w-0 wrap-anywhere">@{handle}</b>
              <span className="flex items-center gap-1 text-[11px] font-semibold text-live">
                <Icon name="check" strokeWidth={3} className="size-3" />
                {t('streak.verify.verifiedTag')}
              </span>
            </li>
          ))}
        </ul>
      )}
      {pending && <HandleVerifyStateLine pending={pending} />}
      {!needsForm && !isFormOpen ? (
        <Button size="sm" className="self-start" onClick={() => setIsFormOpen(true)}>
          {t('streak.verify.another')}
        </Button>
      ) : (
        <>
          {verified.length === 0 && (
            <p className="text-xs leading-relaxed text-gray-300">{t('streak.verify.why')}</p>
          )}
          <TikTokNameForm defaultHandle={takenName?.username} autoFocus={isFormOpen} />
          {isUnreachable && verified.length === 0 && (
            <p className="text-xs text-pending">{t('streak.verify.err.offline')}</p>
          )}
        </>
      )}
    </>
  );
}
