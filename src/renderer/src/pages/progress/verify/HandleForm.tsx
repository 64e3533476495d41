import { type FormEvent, useState } from 'react';
import { HANDLE_PATTERN, normaliseHandle, startHandleVerify } from '../../../data/progress/handleVerification.ts';
import { readStudioPrefs } from '../../../data/settings/studioPrefs.ts';
import { type TextKey, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { recoverLostFocus } from '../../../ui/focusFirstControl.ts';
import { TextInput } from '../../../ui/TextInput.tsx';

const REFUSALS: ReadonlyMap<string, TextKey> = new Map<string, TextKey>([
  ['rate', 'streak.verify.err.rate'],
  ['busy', 'streak.verify.err.busy'],
  ['bad-handle', 'streak.verify.err.handle'],
]);

const bare = (text: string) => text.trimStart().replace(/^@/, '');

interface HandleFormProps {
  defaultHandle?: string | undefined;
  autoFocus?: boolean;
}

/**
 * The form that starts the verification of a TikTok name. At first it contains the name that the streamer
 * goes live with.
 */
export function HandleForm({ defaultHandle = '', autoFocus = false }: HandleFormProps) {
  const t = useTranslator();
  const [text, setText] = useState(() => bare(readStudioPrefs().tiktokUsername?.trim() || defaultHandle));
  const [isStarting, setIsStarting] = useState(false);
  const [refusal, setRefusal] = useState<TextKey | null>(null);
  const handle = normaliseHandle(text);
  const canStart = HANDLE_PATTERN.test(handle) && !isStarting;

  const start = async (event: FormEvent) => {
    event.preventDefault();
    if (!canStart) return;
    const card = event.currentTarget.closest('section');
    setIsStarting(true);
    setRefusal(null);
    const result = await startHandleVerify(handle);
    setIsStarting(false);
    if (result.ok) recoverLostFocus(card);
    else setRefusal(REFUSALS.get(result.code) ?? 'streak.verify.err.generic');
  };
  return (
    <form onSubmit={(event) => void start(event)} className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <div className="relative flex-[0_1_18rem]">
          <span
            aria-hidden
            className="pointer-events-none absolute inset-y-0 left-3 flex items-center text-xs text-gray-400"
          >
            @
          </span>
          <TextInput
            className="h-9 pl-7"
            value={text}
            autoFocus={autoFocus}
            placeholder={t('streak.verify.placeholder')}
            aria-label={t('streak.verify.placeholder')}
            autoComplete="off"
            spellCheck={false}
            onChange={(event) => setText(bare(event.target.value))}
          />
        </div>
        <Button type="submit" variant="primary" disabled={!canStart}>
          {t('streak.verify.start')}
        </Button>
      </div>
      {refusal && (
        <p role="alert" className="text-xs text-red-300">
          {t(refusal)}
        </p>
      )}
    </form>
  );
}
