/*
 * Shows the form for a new support ticket and sends it through the given ticket store. Subject,
 * body and category are kept as drafts outside the component's own state and are cleared only
 * after the ticket has been created, so a failed attempt loses no text. Diagnostics are gathered
 * at the moment of sending, and only if the streamer has left that option on. `SendForm` calls
 * `send` and receives its failure, if there is one.
 */
import { useState } from 'react';
import { useDraft } from '../../../data/community/drafts.ts';
import {
  ticketCategories,
  type TicketDiagnostics,
  type SupportTicketStore,
} from '../../../data/community/tickets.ts';
import { collectDiagnostics } from '../../../data/launcher/diagnostics.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { FieldLabel } from '../../../ui/FieldLabel.tsx';
import { Select } from '../../../ui/Select.tsx';
import { TextArea } from '../../../ui/TextArea.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { Toggle } from '../../../ui/Toggle.tsx';
import { SendForm } from '../SendForm.tsx';
import { TextLengthHint } from '../SharedComponents.tsx';

/**
 * Applies to the trimmed subject: " ab " has only 2 characters left and keeps the form incomplete.
 * The ticket itself gets the text as typed, including outer spaces.
 */
const MIN_SUBJECT_LENGTH = 3;
const MAX_LENGTHS = { subject: 120, body: 2_000 };

/**
 * Reduces the launcher's diagnostics to the three fields that a ticket carries, so nothing else
 * that was collected gets sent along.
 */
async function collectTicketDiagnostics(): Promise<TicketDiagnostics> {
  const { appVersion, platform, installedGames = [] } = await collectDiagnostics();
  // Leaves out a version or platform that is missing or empty, while `games` is always present.
  // For example, a known platform without a version and games gives `{ platform, games: [] }`.
  return { ...(appVersion && { version: appVersion }), ...(platform && { platform }), games: installedGames };
}

export function NewTicketForm({ tickets, onClose }: { tickets: SupportTicketStore; onClose: () => void }) {
  const t = useTranslator();
  const [subject, setSubject] = useDraft('ticket/subject');
  const [body, setBody] = useDraft('ticket/body');
  const [categoryDraft, setCategoryDraft] = useDraft('ticket/category');
  // The draft can be any string, so it is matched against the known categories. An empty or
  // unknown draft becomes "bug", which also makes that the selection after a ticket has been sent.
  const category = ticketCategories.find((option) => option === categoryDraft) ?? 'bug';
  // Isn't a draft, unlike the other inputs: the option is on again each time the form opens.
  const [includesDiagnostics, setIncludesDiagnostics] = useState(true);

  const send = async () => {
    // Null tells the store that the streamer doesn't want to attach diagnostics. In that case they
    // aren't even collected.
    const diagnostics = includesDiagnostics ? await collectTicketDiagnostics() : null;
    const failure = await tickets.create({ subject, category, body }, diagnostics);
    // Clearing the drafts must wait for the result. Done earlier, it would leave the streamer with
    // an empty form after an error.
    if (!failure) {
      setSubject('');
      setBody('');
      setCategoryDraft('');
    }
    return failure;
  };

  return (
    <SendForm
      isComplete={subject.trim().length >= MIN_SUBJECT_LENGTH && body.trim() !== ''}
      sendLabel={t('community.tickets.form.send')}
      cancelLabel={t('community.tickets.form.cancel')}
      onSend={send}
      onCancel={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-[1fr_12rem]">
        <FieldLabel
          htmlFor="ticket-subject"
          label={t('community.tickets.form.subject')}
          hint={<TextLengthHint text={subject} maxLength={MAX_LENGTHS.subject} />}
        >
          <TextInput
            id="ticket-subject"
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- the streamer has just asked for this form
            autoFocus
            value={subject}
            maxLength={MAX_LENGTHS.subject}
            placeholder={t('community.tickets.form.subjectPlaceholder')}
            onChange={({ target }) => setSubject(target.value)}
          />
        </FieldLabel>
        <FieldLabel label={t('community.tickets.form.category')}>
          <Select
            label={t('community.tickets.form.category')}
            value={category}
            onChange={setCategoryDraft}
            options={ticketCategories.map((option) => ({
              value: option,
              label: t(`community.tickets.category.${option}`),
            }))}
          />
        </FieldLabel>
      </div>
      <FieldLabel
        htmlFor="ticket-body"
        label={t('community.tickets.form.body')}
        hint={<TextLengthHint text={body} maxLength={MAX_LENGTHS.body} />}
      >
        <TextArea
          id="ticket-body"
          rows={5}
          value={body}
          maxLength={MAX_LENGTHS.body}
          placeholder={t('community.tickets.form.bodyPlaceholder')}
          onChange={({ target }) => setBody(target.value)}
        />
      </FieldLabel>
      <div className="flex items-center gap-3 text-xs text-gray-300">
        <Toggle
          size="sm"
          label={t('community.tickets.form.diag')}
          checked={includesDiagnostics}
          onChange={setIncludesDiagnostics}
        />
        <span>{t('community.tickets.form.diag')}</span>
      </div>
    </SendForm>
  );
}
