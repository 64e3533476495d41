import { useState } from 'react';
import { useDraft } from '../../../data/community/drafts.ts';
import {
  ticketCategories,
  type TicketDiagnostics,
  type TicketsModel,
} from '../../../data/community/tickets.ts';
import { collectDiagnostics } from '../../../data/launcher/diagnostics.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { FieldLabel } from '../../../ui/FieldLabel.tsx';
import { Select } from '../../../ui/Select.tsx';
import { TextArea } from '../../../ui/TextArea.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { Toggle } from '../../../ui/Toggle.tsx';
import { EntryForm } from '../EntryForm.tsx';
import { LengthCount } from '../PaneParts.tsx';

const LEAST_SUBJECT = 3;
const MOST = { subject: 120, body: 2_000 };

async function collectTicketDiagnostics(): Promise<TicketDiagnostics> {
  const { appVersion, platform, installedGames = [] } = await collectDiagnostics();
  return { ...(appVersion && { version: appVersion }), ...(platform && { platform }), games: installedGames };
}

export function NewTicketForm({ tickets, onClose }: { tickets: TicketsModel; onClose: () => void }) {
  const t = useTranslator();
  const [subject, setSubject] = useDraft('ticket/subject');
  const [body, setBody] = useDraft('ticket/body');
  const [chosen, setCategory] = useDraft('ticket/category');
  const category = ticketCategories.find((one) => one === chosen) ?? 'bug';
  const [hasDiagnostics, setHasDiagnostics] = useState(true);

  const send = async () => {
    const meta = hasDiagnostics ? await collectTicketDiagnostics() : null;
    const failure = await tickets.create({ subject, category, body }, meta);
    if (!failure) {
      setSubject('');
      setBody('');
      setCategory('');
    }
    return failure;
  };

  return (
    <EntryForm
      isComplete={subject.trim().length >= LEAST_SUBJECT && body.trim() !== ''}
      sendLabel={t('community.tickets.form.send')}
      cancelLabel={t('community.tickets.form.cancel')}
      onSend={send}
      onCancel={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-[1fr_12rem]">
        <FieldLabel
          htmlFor="ticket-subject"
          label={t('community.tickets.form.subject')}
          hint={<LengthCount text={subject} most={MOST.subject} />}
        >
          <TextInput
            id="ticket-subject"
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- the streamer has just asked for this form
            autoFocus
            value={subject}
            maxLength={MOST.subject}
            placeholder={t('community.tickets.form.subjectPlaceholder')}
            onChange={({ target }) => setSubject(target.value)}
          />
        </FieldLabel>
        <FieldLabel label={t('community.tickets.form.category')}>
          <Select
            label={t('community.tickets.form.category')}
            value={category}
            onChange={setCategory}
            options={ticketCategories.map((one) => ({
              value: one,
              label: t(`community.tickets.category.${one}`),
            }))}
          />
        </FieldLabel>
      </div>
      <FieldLabel
        htmlFor="ticket-body"
        label={t('community.tickets.form.body')}
        hint={<LengthCount text={body} most={MOST.body} />}
      >
        <TextArea
          id="ticket-body"
          rows={5}
          value={body}
          maxLength={MOST.body}
          placeholder={t('community.tickets.form.bodyPlaceholder')}
          onChange={({ target }) => setBody(target.value)}
        />
      </FieldLabel>
      <div className="flex items-center gap-3 text-xs text-gray-300">
        <Toggle
          size="sm"
          label={t('community.tickets.form.diag')}
          checked={hasDiagnostics}
          onChange={setHasDiagnostics}
        />
        <span>{t('community.tickets.form.diag')}</span>
      </div>
    </EntryForm>
  );
}
