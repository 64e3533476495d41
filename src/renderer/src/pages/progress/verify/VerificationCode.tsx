import { useEffect, useState } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';

const SHOW_COPIED_MS = 1_600;

/**
 * The code that the streamer types into the chat to verify a TikTok name. It is large, because they may have
 * to copy it from the screen to a phone.
 */
export function VerificationCode({ code }: { code: string }) {
  const t = useTranslator();
  const [isCopied, setIsCopied] = useState(false);
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), SHOW_COPIED_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);
  const copy = () =>
    navigator.clipboard.writeText(code).then(
      () => setIsCopied(true),
      () => {
        // If copying isn't allowed, do nothing: the streamer can still type the code.
      },
    );
  return (
    <div className="flex max-w-full flex-wrap items-center gap-3 rounded-xl border border-white/10 bg-zl-inset py-2 pr-2 pl-5">
      <span className="font-display text-3xl leading-none font-bold tracking-[0.25em] wrap-anywhere text-white select-text">
        {code}
      </span>
      <Button
        size="sm"
        icon={isCopied ? 'check' : 'copy'}
        alternateText={t(isCopied ? 'streak.verify.copy' : 'streak.verify.copied')}
        onClick={() => void copy()}
      >
        {t(isCopied ? 'streak.verify.copied' : 'streak.verify.copy')}
      </Button>
    </div>
  );
}
