import { type FormEvent, useId, useState } from 'react';
import { isValidChatName, normalizeChatName } from '../../../data/community/chatNames.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { errorCodeText, type Message, messageText, momentTime, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { classes } from '../../../ui/classes.ts';
import { Modal } from '../../../ui/Modal.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { AlertLine } from '../PaneParts.tsx';

/**
 * One more than a name may have. So a name can get too long, and the streamer sees the rule instead of a
 * field that accepts no more.
 */
const MOST_TYPED = 25;

interface ChatNamePickerProps {
  /** The name that is in the field at first. */
  initial: string;
  /** Whether the streamer already has a chosen name. */
  isChanging: boolean;
  /** Whether the dialog has opened without a click. */
  comesByItself?: boolean;
  onClose: () => void;
  onSaved: (name: string) => void;
}

export function ChatNamePicker({
  initial,
  isChanging,
  comesByItself,
  onClose,
  onSaved,
}: ChatNamePickerProps) {
  const t = useTranslator();
  const [text, setText] = useState(initial);
  const [isSaving, setIsSaving] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);
  const form = useId();
  const name = normalizeChatName(text);
  const isValid = isValidChatName(name);
  const isWrong = name !== '' && !isValid;

  const save = async (event: FormEvent) => {
    event.preventDefault();
    if (isSaving) return;
    if (isChanging && name === initial) return onClose();
    if (!isValid) return setProblem(t('community.name.errors.invalid'));
    setIsSaving(true);
    setProblem(null);
    const answer = await getCommunityClient().setName(name);
    setIsSaving(false);
    if (!answer.ok) {
      const { code, until } = answer;
      if (code !== 'cooldown') return setProblem(errorCodeText(t, code, 'community.name.errors.unavailable'));
      const message: Message = until
        ? { key: 'community.name.errors.cooldown', values: { time: momentTime(until, t.locale) } }
        : { key: 'community.name.errors.cooldownSoon' };
      return setProblem(messageText(t, message));
    }
    onSaved(answer.name);
    onClose();
  };

  return (
    <Modal
      open
      opensByItself={comesByItself}
      icon="users"
      title={t(isChanging ? 'community.name.titleChange' : 'community.name.title')}
      subtitle={t('community.name.subtitle')}
      onClose={onClose}
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {t('community.name.cancel')}
          </Button>
          <Button variant="primary" icon="check" type="submit" form={form} disabled={isSaving || !isValid}>
            {t(isSaving ? 'community.name.saving' : 'community.name.save')}
          </Button>
        </>
      }
    >
      <form id={form} onSubmit={(event) => void save(event)} className="flex flex-col gap-2 p-5">
        <label htmlFor={`${form}-name`} className="text-xs font-semibold text-gray-300">
          {t('community.name.label')}
        </label>
        <TextInput
          id={`${form}-name`}
          autoFocus
          autoComplete="off"
          spellCheck={false}
          maxLength={MOST_TYPED}
          value={text}
          placeholder={t('community.name.placeholder')}
          aria-invalid={isWrong || problem !== null}
          aria-describedby={`${form}-rules`}
          onChange={({ target }) => {
            setText(target.value);
            setProblem(null);
          }}
          className="text-sm!"
        />
        <p
          id={`${form}-rules`}
          className={classes('text-[11px] leading-relaxed', isWrong ? 'text-pending' : 'text-gray-400')}
        >
          {t(isWrong ? 'community.name.errors.invalid' : 'community.name.rules')}
        </p>
        <p className="text-[11px] leading-relaxed text-gray-400">{t('community.name.cooldownNote')}</p>
        {problem && <AlertLine>{problem}</AlertLine>}
      </form>
    </Modal>
  );
}
