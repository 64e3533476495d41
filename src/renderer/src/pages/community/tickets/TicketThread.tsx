import { useState } from 'react';
import { useChatState } from '../../../data/community/community.ts';
import { useDraft } from '../../../data/community/drafts.ts';
import type { SupportTicket, TicketMessage, SupportTicketStore } from '../../../data/community/tickets.ts';
import { useStore } from '../../../data/createStore.ts';
import { momentTime, type Translator, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { classes } from '../../../ui/classes.ts';
import { AuthorAvatar, FailureLine, LoadingPlaceholders, ReplyBox } from '../SharedComponents.tsx';
import { useFollowListEnd } from '../useFollowListEnd.ts';

/**
 * A support ticket as a conversation. The reader's own messages are on the right, for staff and users alike.
 */
export function TicketThread({ tickets, id }: { tickets: SupportTicketStore; id: string }) {
  const t = useTranslator();
  const openedTicket = useStore(tickets.state, (state) => state.openEntry);
  const isOnline = useChatState(({ conn }) => conn === 'online');
  const { ticket = null, messages = null, failure = null } = openedTicket ?? {};
  const isStaffView = ticket?.userId !== undefined;
  const replyField = useFollowListEnd(messages?.length, true);

  return (
    <>
      <header className="flex flex-wrap items-center gap-2">
        <Button variant="ghost" icon="arrowLeft" className="mr-auto -ml-3" onClick={tickets.leave}>
          {t('community.tickets.back')}
        </Button>
        {ticket && (
          <StatusButton tickets={tickets} ticket={ticket} isStaffView={isStaffView} isOnline={isOnline} />
        )}
      </header>
      {ticket && <Summary ticket={ticket} isStaffView={isStaffView} />}
      {!messages && !failure && <LoadingPlaceholders count={2} className="h-20" />}
      {messages && messages.length > 0 && (
        <ol className="flex flex-col gap-3">
          {messages.map((message) => (
            <Bubble key={message.id} message={message} isOwn={message.staff === isStaffView} />
          ))}
        </ol>
      )}
      {ticket?.status === 'closed' && (
        <p className="rounded-xl border border-white/8 bg-white/4 px-4 py-3 text-xs text-gray-300">
          {t(isStaffView ? 'community.tickets.doneNote' : 'community.tickets.closedNote')}
        </p>
      )}
      <FailureLine failure={failure} />
      <div ref={replyField}>
        {ticket && <ReplyComposer tickets={tickets} id={id} isStaffView={isStaffView} isOnline={isOnline} />}
      </div>
    </>
  );
}

interface StatusButtonProps {
  tickets: SupportTicketStore;
  ticket: SupportTicket;
  isStaffView: boolean;
  isOnline: boolean;
}

function StatusButton({ tickets, ticket, isStaffView, isOnline }: StatusButtonProps) {
  const t = useTranslator();
  const [isBusy, setIsBusy] = useState(false);
  const setStatus = async (status: 'open' | 'closed') => {
    setIsBusy(true);
    const hasChanged = await tickets.setOpenTicketStatus(status);
    setIsBusy(false);
    if (hasChanged && isStaffView && status === 'closed') tickets.leave();
  };
  const isClosed = ticket.status === 'closed';
  return (
    <Button
      variant={isClosed || isStaffView ? 'secondary' : 'ghost'}
      icon={isClosed ? 'refresh' : 'check'}
      disabled={isBusy || !isOnline}
      onClick={() => void setStatus(isClosed ? 'open' : 'closed')}
    >
      {t(
        isClosed
          ? 'community.tickets.reopen'
          : isStaffView
            ? 'community.tickets.markDone'
            : 'community.tickets.close',
      )}
    </Button>
  );
}

/** The information about the user's launcher that was sent with the ticket. */
function formatDiagnostics({ meta }: SupportTicket): string {
  const { version, platform, games } = meta ?? {};
  const ids = Array.isArray(games) ? games.filter((id) => typeof id === 'string') : [];
  return [
    typeof version === 'string' && version !== '' && `v${version}`,
    typeof platform === 'string' && platform,
    ids.join(', '),
  ]
    .filter(Boolean)
    .join(' · ');
}

const getStatusText = (t: Translator, { status }: SupportTicket, isStaffView: boolean) =>
  t(isStaffView ? `community.tickets.staffStatus.${status}` : `community.tickets.status.${status}`);

function Summary({ ticket, isStaffView }: { ticket: SupportTicket; isStaffView: boolean }) {
  const t = useTranslator();
  const diagnostics = isStaffView ? formatDiagnostics(ticket) : '';
  return (
    <div>
      <p className="text-[11px] font-semibold wrap-anywhere text-gray-400">
        {[
          `#${ticket.id}`,
          t(`community.tickets.category.${ticket.category}`),
          getStatusText(t, ticket, isStaffView),
          ...(isStaffView ? [ticket.name] : []),
        ].join(' · ')}
      </p>
      <h2 className="mt-1 clip-accents text-lg leading-snug font-bold wrap-anywhere text-white">
        {ticket.subject}
      </h2>
      {diagnostics && (
        <p className="mt-1 text-[11px] wrap-anywhere text-gray-400">
          {t('community.tickets.diagnostics')}: {diagnostics}
        </p>
      )}
    </div>
  );
}

function Bubble({ message, isOwn }: { message: TicketMessage; isOwn: boolean }) {
  const t = useTranslator();
  const { name, staff, body, at } = message;
  const author = staff ? t('community.tickets.team') : isOwn ? t('community.tickets.you') : name;
  return (
    <li className={classes('flex items-end gap-2', isOwn && 'flex-row-reverse')}>
      <AuthorAvatar name={name} isMe={isOwn} staff={staff} />
      <div
        className={classes(
          'max-w-[80%] rounded-2xl border px-4 py-2.5',
          isOwn ? 'rounded-br-md border-white/15 bg-white/10' : 'rounded-bl-md border-white/8 bg-zl-panel',
        )}
      >
        <p className="text-[11px] text-gray-400">
          <span className="font-semibold text-gray-200">{author}</span> · {momentTime(at, t.locale)}
        </p>
        <p className="mt-1 clip-accents text-[13px] leading-relaxed wrap-anywhere whitespace-pre-wrap text-gray-100">
          {body}
        </p>
      </div>
    </li>
  );
}

interface ComposerProps {
  tickets: SupportTicketStore;
  id: string;
  isStaffView: boolean;
  isOnline: boolean;
}

function ReplyComposer({ tickets, id, isStaffView, isOnline }: ComposerProps) {
  const t = useTranslator();
  const [text, setText, removeSent] = useDraft(`ticket/${id}`);
  const [isBusy, setIsBusy] = useState(false);
  const canSend = !isBusy && isOnline && text.trim() !== '';
  const send = async (shouldClose: boolean) => {
    if (!canSend) return;
    setIsBusy(true);
    if (await tickets.reply(text, { shouldClose })) removeSent(text);
    setIsBusy(false);
  };
  return (
    <ReplyBox
      text={text}
      onText={setText}
      placeholder={t('community.tickets.reply.placeholder')}
      maxLength={2000}
      onSend={() => void send(false)}
    >
      {isStaffView && (
        <Button icon="check" disabled={!canSend} onClick={() => void send(true)}>
          {t('community.tickets.sendDone')}
        </Button>
      )}
      <Button variant="primary" icon="send" disabled={!canSend} onClick={() => void send(false)}>
        {t('community.tickets.reply.send')}
      </Button>
    </ReplyBox>
  );
}
