/*
 * Provides the dialogs for reporting a message, deleting a message and banning a user. Each
 * exported dialog is a thin wrapper that renders nothing without a target, and otherwise mounts an
 * inner component with a key made from the target. The inner component keeps the form's state and
 * sends its request through `useSubmit`. On success, it passes a notice to `onDone` and then calls
 * `onClose`; on failure, it stays open and shows the problem, so the user can try again with the
 * same input.
 */
import { type ReactNode, useState } from 'react';
import { banLengths } from '../../../data/community/chatModeration.ts';
import { codePointLength, truncateByCodePoints } from '../../../data/community/chatText.ts';
import { REPORT_REASONS, type ReportReason } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient, useChatState } from '../../../data/community/community.ts';
import type { RequestFailure } from '../../../data/community/createSenderPreventingDuplicates.ts';
import { type Message, translateMessage, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { FieldLabel } from '../../../ui/FieldLabel.tsx';
import { Modal } from '../../../ui/Modal.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { Select } from '../../../ui/Select.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { Toggle } from '../../../ui/Toggle.tsx';
import { AlertLine } from '../SharedComponents.tsx';
import { QuoteBlock } from './QuoteBlock.tsx';

/** A message that the page shows for a few seconds, e.g. that a user has been banned. */
export interface ChatNotice {
  text: Message;
  /**
   * Set if part of an action failed although the dialog has closed, e.g. a ban whose purge didn't
   * work.
   */
  isError?: boolean;
}
interface DialogProps<Target> {
  /** The dialog is closed while this is null. */
  target: Target | null;
  /**
   * Called on cancelling and after a success. The parent must set `target` to null here, because
   * the dialog has no open state of its own.
   */
  onClose: () => void;
  /**
   * Called only after the main request has succeeded, right before `onClose`. Failures of that
   * request are shown inside the dialog instead.
   */
  onDone: (notice: ChatNotice) => void;
}
interface QuotedMessage {
  id: string;
  name: string;
  body: string;
}
export interface BanTarget {
  userId: string;
  name: string;
  /**
   * The message that led to the ban, if there is one. Without it, the dialog doesn't offer to
   * delete a message.
   */
  messageId?: string;
}

/** Sends a dialog's request. `problem` is the error of the last request, or null if that succeeded. */
function useSubmit<Problem>() {
  // True from the click until the request has settled. The dialogs disable their submit button
  // with it, which keeps a double click from sending twice.
  const [isBusy, setIsBusy] = useState(false);
  const [problem, setProblem] = useState<Problem | null>(null);
  const submit = async (sendRequest: () => Promise<Problem | null>) => {
    setIsBusy(true);
    // Hides the error of the previous attempt while the new one is running.
    setProblem(null);
    // `sendRequest` reports a failure by returning it, and null means success. Its own `onDone`
    // and `onClose` calls therefore run before the busy state ends.
    setProblem(await sendRequest());
    setIsBusy(false);
  };
  return { isBusy, problem, submit };
}

const DialogBody = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-col gap-4 p-5">{children}</div>
);

/**
 * Failure codes that get their own explanation. A code that isn't listed here falls back to the
 * general "failed" message in `OpenReportDialog`.
 */
const REPORT_FAILURES: Readonly<Record<string, (failure: RequestFailure) => Message>> = {
  // Rounds the waiting time up to whole minutes, so the user isn't told to come back too early:
  // 90,000 ms becomes 2 minutes. A missing time counts as one minute, and 0 ms is also shown as 1
  // rather than 0.
  rate: ({ retryAfterMs = 60_000 }) => ({
    key: 'community.report.rateLimited',
    values: { minutes: Math.max(1, Math.ceil(retryAfterMs / 60_000)) },
  }),
  'not-found': () => ({ key: 'community.report.gone' }),
};

/**
 * The key gives each message a fresh inner component, so the chosen reason and an error don't
 * carry over from one message to the next. Closing unmounts it, with the same effect.
 */
export const ReportDialog = ({ target, ...rest }: DialogProps<QuotedMessage>) =>
  target && <OpenReportDialog key={target.id} target={target} {...rest} />;

function OpenReportDialog({
  target,
  onClose,
  onDone,
}: DialogProps<QuotedMessage> & { target: QuotedMessage }) {
  const t = useTranslator();
  // A reason is preselected, so the report can be sent without touching the field.
  const [reason, setReason] = useState<ReportReason>('spam');
  const { isBusy, problem, submit } = useSubmit<Message>();
  const report = () =>
    submit(async () => {
      // Only the ID and the reason are sent. The quoted text and the name are just for display.
      const response = await getCommunityClient().report(target.id, reason);
      if (!response.ok)
        return REPORT_FAILURES[response.code]?.(response) ?? { key: 'community.report.failed' };
      onDone({ text: { key: 'community.report.sent' } });
      onClose();
      return null;
    });
  return (
    <Modal
      open
      icon="warning"
      title={t('community.report.title')}
      subtitle={t('community.report.subtitle', { name: target.name })}
      onClose={onClose}
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {t('community.report.cancel')}
          </Button>
          <Button variant="danger" icon="send" disabled={isBusy} onClick={() => void report()}>
            {t('community.report.submit')}
          </Button>
        </>
      }
    >
      <DialogBody>
        <QuoteBlock>{target.body}</QuoteBlock>
        <FieldLabel label={t('community.report.reason')}>
          <Select
            label={t('community.report.reason')}
            value={reason}
            onChange={setReason}
            options={REPORT_REASONS.map((option) => ({
              value: option,
              label: t(`community.report.reasons.${option}`),
            }))}
          />
        </FieldLabel>
        <p className="text-[11px] text-gray-400">{t('community.report.note')}</p>
        {problem && <AlertLine>{translateMessage(t, problem)}</AlertLine>}
      </DialogBody>
    </Modal>
  );
}

/**
 * `mine` tells whether the user is deleting their own message. It only changes the title and
 * subtitle; the request is the same in both cases.
 */
type DeleteTarget = QuotedMessage & { mine: boolean };
export const DeleteMessageDialog = ({ target, ...rest }: DialogProps<DeleteTarget>) =>
  target && <OpenDeleteDialog key={target.id} target={target} {...rest} />;

function OpenDeleteDialog({ target, onClose, onDone }: DialogProps<DeleteTarget> & { target: DeleteTarget }) {
  const t = useTranslator();
  const { isBusy, problem, submit } = useSubmit<Message>();
  const deleteMessage = () =>
    submit(async () => {
      const response = await getCommunityClient().deleteMessage(target.id);
      // Every failure gets the same text, unlike in the report dialog, which tells some codes
      // apart.
      if (!response.ok) return { key: 'community.delete.failed' };
      onDone({ text: { key: 'community.delete.done' } });
      onClose();
      return null;
    });
  return (
    <Modal
      open
      icon="trash"
      title={t(target.mine ? 'community.delete.titleOwn' : 'community.delete.titleOther')}
      subtitle={
        target.mine
          ? t('community.delete.subtitleOwn')
          : t('community.delete.subtitleOther', { name: target.name })
      }
      onClose={onClose}
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {t('community.delete.cancel')}
          </Button>
          <Button variant="danger" icon="trash" disabled={isBusy} onClick={() => void deleteMessage()}>
            {t('community.delete.submit')}
          </Button>
        </>
      }
    >
      <DialogBody>
        <QuoteBlock>{target.body}</QuoteBlock>
        {problem && <AlertLine>{translateMessage(t, problem)}</AlertLine>}
      </DialogBody>
    </Modal>
  );
}

/**
 * The key includes the message, so banning the same user because of another message starts with a
 * fresh form. Without a message, it ends in "undefined", which still differs from a key with a
 * message ID.
 */
export const BanDialog = ({ target, ...rest }: DialogProps<BanTarget>) =>
  target && <OpenBanDialog key={`${target.userId} ${target.messageId}`} target={target} {...rest} />;

type BanLength = keyof typeof banLengths;
/**
 * `Object.keys` returns plain strings, hence the cast. The options appear in the order in which
 * `banLengths` declares them, so reordering that object also reorders the control.
 */
const BAN_LENGTHS = Object.keys(banLengths) as BanLength[];
/**
 * Both limits count code points. The counter appears once the reason is longer than 150, so first
 * at 151, and the input is cut at 200.
 */
const REASON_LENGTH = { max: 200, showCountFrom: 150 };

function OpenBanDialog({ target, onClose, onDone }: DialogProps<BanTarget> & { target: BanTarget }) {
  const t = useTranslator();
  /** Whether the server can also delete the recent messages of a banned user. */
  const canPurge = useChatState(({ proto }) => proto >= 2);
  // Holds the key of a ban length. `ban` translates it into the value for the request through
  // `banLengths`.
  const [length, setLength] = useState<BanLength>('day');
  const [reason, setReason] = useState('');
  // On by default, but only has an effect if the target has a message. Deleting the recent
  // messages is off by default, so this wider step needs a deliberate click.
  const [shouldDeleteMessage, setShouldDeleteMessage] = useState(true);
  const [shouldDeleteRecentMessages, setShouldDeleteRecentMessages] = useState(false);
  const { isBusy, problem, submit } = useSubmit<Message>();
  // Counts code points to match how the input is cut. An emoji such as 😀 counts as 1 here, while
  // its string length is 2.
  const count = codePointLength(reason);
  const { userId, name, messageId } = target;

  const ban = () =>
    submit(async () => {
      const client = getCommunityClient();
      // The ban goes first, and the steps below depend on it. `purge` is requested only if the
      // server supports it, whatever the toggle's state says.
      const response = await client.ban(userId, banLengths[length], reason, {
        purge: canPurge && shouldDeleteRecentMessages,
      });
      // Nothing has been deleted at this point, so a new attempt starts over with all of the
      // chosen options.
      if (!response.ok) return { key: 'community.ban.failed' };
      // Deletes the message that led to the ban. If this fails, the ban still counts as done and
      // the notice doesn't mention it.
      if (messageId !== undefined && shouldDeleteMessage && (await client.deleteMessage(messageId)).ok) {
        // Reached only if the message was deleted. Otherwise its report is left unresolved, so it
        // can still be handled.
        await client.resolveReport(messageId);
      }
      // The order of the checks matters: a failed purge is announced as an error even if `removed`
      // has a count. The user is banned in each of the three cases, so the dialog closes.
      const { removed, purgeFailed } = response;
      if (purgeFailed) onDone({ text: { key: 'community.ban.purgeFailed' }, isError: true });
      // Don't say "0 messages deleted": an earlier attempt may already have deleted them.
      else if (!removed) onDone({ text: { key: 'community.ban.done' } });
      else onDone({ text: { key: 'community.ban.removed', values: { count: removed } } });
      onClose();
      return null;
    });

  return (
    <Modal
      open
      icon="lock"
      title={t('community.ban.title', { name })}
      subtitle={t('community.ban.subtitle')}
      onClose={onClose}
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {t('community.report.cancel')}
          </Button>
          <Button variant="danger" icon="lock" disabled={isBusy} onClick={() => void ban()}>
            {t('community.ban.submit')}
          </Button>
        </>
      }
    >
      <DialogBody>
        <FieldLabel label={t('community.ban.length')}>
          <SegmentedControl
            size="sm"
            title={t('community.ban.length')}
            value={length}
            onChange={setLength}
            options={BAN_LENGTHS.map((option) => ({
              value: option,
              label: t(`community.ban.lengths.${option}`),
            }))}
            className="self-start"
          />
        </FieldLabel>
        <FieldLabel
          htmlFor="ban-reason"
          label={t('community.ban.reason')}
          {...(count > REASON_LENGTH.showCountFrom && {
            hint: t('community.ban.reasonCount', { count, max: REASON_LENGTH.max }),
          })}
        >
          <TextInput
            id="ban-reason"
            value={reason}
            placeholder={t('community.ban.reasonPlaceholder')}
            onChange={({ target: field }) => setReason(truncateByCodePoints(field.value, REASON_LENGTH.max))}
          />
        </FieldLabel>
        {messageId !== undefined && (
          <LabeledToggle
            label={t('community.ban.alsoDelete')}
            isOn={shouldDeleteMessage}
            onChange={setShouldDeleteMessage}
          />
        )}
        {canPurge && (
          <LabeledToggle
            label={t('community.ban.purge')}
            isOn={shouldDeleteRecentMessages}
            onChange={setShouldDeleteRecentMessages}
          />
        )}
        {problem && <AlertLine>{translateMessage(t, problem)}</AlertLine>}
      </DialogBody>
    </Modal>
  );
}

interface LabeledToggleProps {
  label: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
}

/**
 * The visible text is a plain `span`, so clicking on it doesn't switch the toggle. The toggle gets
 * the same label as a prop.
 */
const LabeledToggle = ({ label, isOn, onChange }: LabeledToggleProps) => (
  <div className="flex items-center justify-between gap-3 text-xs text-gray-200">
    <span>{label}</span>
    <Toggle size="sm" label={label} checked={isOn} onChange={onChange} />
  </div>
);
