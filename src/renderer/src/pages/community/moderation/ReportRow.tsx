/*
 * Renders one reported chat message as a list item: who wrote it and where, the quoted text, why
 * it was reported, and the buttons to act on it. The row holds no state and sends no requests. It
 * derives its text from the report and passes clicks to the three callbacks, so the parent carries
 * out the action and sets `busy` meanwhile. Reasons are listed by how often they were given, the
 * most frequent first, e.g. `{ spam: 1, other: 3 }` puts the chip ending in 3 before the one
 * ending in 1.
 */
import { type ChatReport, messageBadges } from '../../../data/community/chatProtocol.ts';
import { channelDisplayName } from '../../../data/community/community.ts';
import { momentTime, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { ChatBadges } from '../ChatBadges.tsx';
import { QuoteBlock } from './QuoteBlock.tsx';

interface ReportRowProps {
  report: ChatReport;
  /** The server's name for the message's channel. Shown if the channel has no translated name. */
  channelName: string;
  /**
   * Disables all buttons of the row, so that a second action can't start from it while this is
   * true.
   */
  busy: boolean;
  onDelete: () => void;
  /**
   * Can't be called for a message with `admin` set, because the row then has no ban button.
   */
  onBan: () => void;
  onDismiss: () => void;
}

const Chip = ({ children }: { children: string }) => (
  <span className="rounded-md border border-white/10 bg-white/5 px-1.5 py-0.5 text-[11px] text-gray-200">
    {children}
  </span>
);

export function ReportRow({ report, channelName, busy, onDelete, onBan, onDismiss }: ReportRowProps) {
  const t = useTranslator();
  const { message, reasons, count, latestAt, selfDeleted } = report;
  // Looks up the translation at runtime, because the reasons are plain keys of the report's data.
  // A reason without a translation is shown as its raw key, so an unfamiliar one still gets a
  // readable chip with its count.
  const reasonText = (reason: string) => {
    const key = `community.report.reasons.${reason}`;
    return t.has(key) ? t(key) : reason;
  };
  return (
    <li className="flex flex-col gap-2 rounded-xl border border-white/8 bg-white/3 p-3">
      <p className="flex flex-wrap items-center gap-1.5 text-[11px] text-gray-400">
        <span className="text-[13px] font-semibold wrap-anywhere text-white">{message.name}</span>
        <ChatBadges
          badges={messageBadges(message)}
          {...(message.streamer && { streamer: message.streamer })}
        />
        {t('community.moderation.reports.sent', {
          time: momentTime(message.at, t.locale),
          channel: channelDisplayName(t, message.channel, channelName),
        })}
      </p>
      <QuoteBlock>{message.body}</QuoteBlock>
      <p className="flex flex-wrap items-center gap-1.5 text-[11px] text-gray-400">
        <Chip>{t('community.moderation.reports.count', { count })}</Chip>
        {Object.entries(reasons)
          .toSorted(([, count1], [, count2]) => count2 - count1)
          .map(([reason, reasonCount]) => (
            <Chip key={reason}>{`${reasonText(reason)} ${reasonCount}`}</Chip>
          ))}
        {selfDeleted && <Chip>{t('community.moderation.reports.selfDeleted')}</Chip>}
        {t('community.moderation.reports.latest', { time: momentTime(latestAt, t.locale) })}
      </p>
      <div className="flex flex-wrap gap-2">
        <Button size="sm" icon="trash" disabled={busy} onClick={onDelete}>
          {t('community.moderation.reports.delete')}
        </Button>
        {!message.admin && (
          <Button size="sm" variant="danger" icon="lock" disabled={busy} onClick={onBan}>
            {t('community.moderation.reports.ban')}
          </Button>
        )}
        <Button size="sm" variant="ghost" icon="check" disabled={busy} onClick={onDismiss}>
          {t('community.moderation.reports.dismiss')}
        </Button>
      </div>
    </li>
  );
}
