/*
 * Shows the dialog in which a streamer chooses or changes their chat name. The typed text is
 * normalized on each render, and that normalized name is what gets checked and sent. While typing,
 * an invalid name only recolors and replaces the rules below the field; errors from saving appear
 * in a separate alert until the next keystroke. After a success, the dialog reports the name from
 * the server's response and closes.
 */
import { type FormEvent, useId, useState } from 'react';
import { isValidChatName, normalizeChatName } from '../../../data/community/chatNames.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import {
  errorCodeText,
  type Message,
  translateMessage,
  momentTime,
  useTranslator,
} from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { classes } from '../../../ui/classes.ts';
import { Modal } from '../../../ui/Modal.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { AlertLine } from '../SharedComponents.tsx';

/**
 * The most letters that fit into the field: one more than a valid name may have. With that letter, a message
 * explains the limit.
 */
const MAX_TYPED_LENGTH = 25;

interface ChatNamePickerProps {
  /** The name that is in the field at first. */
  initial: string;
  /** Whether the streamer already has a chosen name. */
  isChanging: boolean;
  /** Whether the dialog has opened without a click of the streamer. */
  opensByItself?: boolean;
  onClose: () => void;
  /**
   * Receives the name as the server returned it, which needn't be what was typed. Called before
   * `onClose`.
   */
  onSaved: (name: string) => void;
}

export function ChatNamePicker({
  initial,
  isChanging,
  opensByItself,
  onClose,
  onSaved,
}: ChatNamePickerProps) {
  const t = useTranslator();
  // Keeps the raw text, so normalizing doesn't change the field under the cursor. `initial` is
  // only read on mounting; later changes to it don't overwrite what has been typed.
  const [text, setText] = useState(initial);
  const [isSaving, setIsSaving] = useState(false);
  const [errorText, setErrorText] = useState<string | null>(null);
  // Connects the submit button in the footer to the form, since the button is rendered outside of
  // it. The IDs of the field and of its rules are also built from this.
  const formId = useId();
  const name = normalizeChatName(text);
  const isValid = isValidChatName(name);
  // An empty field isn't marked as wrong, so a streamer who has just cleared it sees the neutral
  // rules and not an error.
  const isInvalid = name !== '' && !isValid;

  const save = async (event: FormEvent) => {
    // Stops the browser's own form submission, which would reload the page.
    event.preventDefault();
    if (isSaving) return;
    // An unchanged name needs no request. For a first choice this doesn't apply: accepting the
    // suggestion as it stands must still be sent, or it wouldn't become the chosen name.
    if (isChanging && name === initial) return onClose();
    if (!isValid) return setErrorText(t('community.name.errors.invalid'));
    setIsSaving(true);
    setErrorText(null);
    const response = await getCommunityClient().setName(name);
    setIsSaving(false);
    if (!response.ok) {
      const { code, until } = response;
      // Other codes have a general text. A cooldown is handled separately because its message can
      // name the time when the next change is possible.
      if (code !== 'cooldown')
        return setErrorText(errorCodeText(t, code, 'community.name.errors.unavailable'));
      // If the server gave no end time, the message does without one.
      const message: Message = until
        ? { key: 'community.name.errors.cooldown', values: { time: momentTime(until, t.locale) } }
        : { key: 'community.name.errors.cooldownSoon' };
      return setErrorText(translateMessage(t, message));
    }
    onSaved(response.name);
    onClose();
  };

  return (
    <Modal
      open
      opensByItself={opensByItself}
      icon="users"
      title={t(isChanging ? 'community.name.titleChange' : 'community.name.title')}
      subtitle={t('community.name.subtitle')}
      onClose={onClose}
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {t('community.name.cancel')}
          </Button>
          <Button variant="primary" icon="check" type="submit" form={formId} disabled={isSaving || !isValid}>
            {t(isSaving ? 'community.name.saving' : 'community.name.save')}
          </Button>
        </>
      }
    >
      <form id={formId} onSubmit={(event) => void save(event)} className="flex flex-col gap-2 p-5">
        <label htmlFor={`${formId}-name`} className="text-xs font-semibold text-gray-300">
          {t('community.name.label')}
        </label>
        <TextInput
          id={`${formId}-name`}
          autoFocus
          autoComplete="off"
          spellCheck={false}
          maxLength={MAX_TYPED_LENGTH}
          value={text}
          placeholder={t('community.name.placeholder')}
          aria-invalid={isInvalid || errorText !== null}
          aria-describedby={`${formId}-rules`}
          onChange={({ target }) => {
            setText(target.value);
            // The error was about the previous text, so it goes as soon as that changes.
            setErrorText(null);
          }}
          className="text-sm!"
        />
        <p
          id={`${formId}-rules`}
          className={classes('text-[11px] leading-relaxed', isInvalid ? 'text-pending' : 'text-gray-400')}
        >
          {t(isInvalid ? 'community.name.errors.invalid' : 'community.name.rules')}
        </p>
        <p className="text-[11px] leading-relaxed text-gray-400">{t('community.name.cooldownNote')}</p>
        {errorText && <AlertLine>{errorText}</AlertLine>}
      </form>
    </Modal>
  );
}
