import { type FormEvent, useState } from 'react';
import {
  HANDLE_PATTERN,
  normalizeTikTokName,
  startHandleVerify,
} from '../../../data/progress/tiktokNameVerification.ts';
import { readStudioPrefs } from '../../../data/settings/studioPrefs.ts';
import { type TextKey, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { recoverLostFocus } from '../../../ui/focusFirstControl.ts';
import { TextInput } from '../../../ui/TextInput.tsx';

const ERROR_TEXTS: ReadonlyMap<string, TextKey> = new Map<string, TextKey>([
  ['rate', 'streak.verify.err.rate'],
  ['busy', 'streak.verify.err.busy'],
  ['bad-handle', 'streak.verify.err.handle'],
]);

const removeAtSign = (text: string) => text.trimStart().replace(/^@/, '');

interface TikTokNameFormProps {
  defaultHandle?: string | undefined;
  autoFocus?: boolean;
}

/**
 * The form that starts the verification of a TikTok name. At first it contains the name that the streamer
 * goes live with.
 */
export function TikTokNameForm({ defaultHandle = '', autoFocus = false }: TikTokNameFormProps) {
  const t = useTranslator();
  const [text, setText] = useState(() =>
    removeAtSign(readStudioPrefs().tiktokUsername?.trim() || defaultHandle),
  );
  const [isStarting, setIsStarting] = useState(false);
  const [errorKey, setErrorKey] = useState<TextKey | null>(null);
  const tiktokName = normalizeTikTokName(text);
  const canStart = HANDLE_PATTERN.test(tiktokName) && !isStarting;

  const startVerification = async (event: FormEvent) => {
    event.preventDefault();
    if (!canStart) return;
    const card = event.currentTarget.closest('section');
    setIsStarting(true);
    setErrorKey(null);
    const result = await startHandleVerify(tiktokName);
    setIsStarting(false);
    if (result.ok) recoverLostFocus(card);
    else setErrorKey(ERROR_TEXTS.get(result.code) ?? 'streak.verify.err.generic');
  };
  return (
    <form onSubmit={(event) => void startVerification(event)} className="flex flex-col gap-2">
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
            onChange={(event) => setText(removeAtSign(event.target.value))}
          />
        </div>
        <Button type="submit" variant="primary" disabled={!canStart}>
          {t('streak.verify.start')}
        </Button>
      </div>
      {errorKey && (
        <p role="alert" className="text-xs text-red-300">
          {t(errorKey)}
        </p>
      )}
    </form>
  );
}
