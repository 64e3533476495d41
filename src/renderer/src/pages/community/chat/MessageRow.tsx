import { memo, type MouseEvent, useMemo, useRef, useState } from 'react';
import { chatSegments, mentionsMe } from '../../../data/community/chatSegments.ts';
import { clockTime } from '../../../data/community/chatTimes.ts';
import { type ChatMessage, messageBadges } from '../../../data/community/chatProtocol.ts';
import { momentTime, useTranslator } from '../../../i18n/index.ts';
import { AvatarInitial } from '../../../people/AvatarInitial.tsx';
import { PersonName } from '../../../people/PersonName.tsx';
import { TitleChip } from '../../../people/TitleChip.tsx';
import { classes } from '../../../ui/classes.ts';
import { ChatBadges } from '../ChatBadges.tsx';
import { ChatGameCard } from './ChatGameCard.tsx';
import { FailedSendRow } from './FailedSendRow.tsx';
import { InlineMessageEditor } from './InlineMessageEditor.tsx';
import { MessageBody } from './MessageBody.tsx';
import { MessageToolbar } from './MessageToolbar.tsx';
import { ReactionsBar } from './Reactions.tsx';
import { ReplyQuote } from './ReplyQuote.tsx';
import { useRowContext } from './messageRowContext.ts';

const MAX_GAME_CARDS = 2;
/**
 * How long the pointer must be over a message before its buttons appear, in ms. They also stay that long
 * after the pointer has left. On the way to a message's buttons, the pointer crosses other messages.
 */
const HOVER_DELAY_MS = 150;

export interface MessageRowProps {
  message: ChatMessage;
  /** Whether the row shows the sender and the time. Rows that follow from the same sender don't. */
  showsSender: boolean;
  /** Whether the sender is blocked. The streamer has opened the hidden messages. */
  isFromBlockedUser: boolean;
  isEditing: boolean;
  /** Whether the streamer has just jumped to this message, e.g. from a reply. */
  isHighlighted: boolean;
  /** Whether the message that this one replies to is in the list. */
  hasQuotedMessage: boolean;
  isQuotedUserBlocked: boolean;
  /** Whether Tab moves the focus to this message when it enters the list. */
  isTabStop: boolean;
}

/** A message in the list. Only renders again if the message or a prop has changed. */
export const MessageRow = memo(function MessageRow({
  message,
  showsSender: isHead,
  isFromBlockedUser: isDim,
  isEditing,
  isHighlighted: isLit,
  hasQuotedMessage: hasParent,
  isQuotedUserBlocked: isParentBlocked,
  isTabStop: isEntry,
}: MessageRowProps) {
  const t = useTranslator();
  const rowContext = useRowContext();
  /** Whether the pointer or the focus is on the message. Only then does it have buttons. */
  const [isActive, setIsActive] = useState(false);
  const hoverTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const setActiveAfterDelay = (hasPointer: boolean) => {
    clearTimeout(hoverTimer.current);
    hoverTimer.current = setTimeout(setIsActive, HOVER_DELAY_MS, hasPointer);
  };
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const { id, userId, name, body, at, editedAt, reply, local, cosmetics, streamer } = message;
  const { myId, myName, names } = rowContext;
  const isMine = userId === myId;
  const mentionsStreamer = useMemo(
    () => !local && myId !== null && mentionsMe(message, { id: myId, name: myName ?? '' }),
    [message, local, myId, myName],
  );
  const linkedGameIds = useMemo(() => (local ? [] : getLinkedGameIds(body)), [body, local]);
  const badges = messageBadges(message);
  /**
   * Tab only goes through the buttons of one message. Otherwise the way through the list would take hundreds
   * of steps.
   */
  const tabIndex = isActive ? 0 : -1;
  const showProfile = (event: MouseEvent<HTMLElement>) =>
    rowContext.onProfile({
      name,
      isMe: isMine,
      badges,
      button: event.currentTarget,
      ...(streamer && { streamer }),
      ...(cosmetics && { cosmetics }),
    });

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- they only show its buttons
    <article
      data-message={local ? undefined : id}
      aria-label={name}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrow keys lead from message to message
      tabIndex={isEntry ? 0 : -1}
      // React doesn't call `onPointerEnter` when a confirmed message replaces its unsent copy under the
      // pointer.
      onPointerOver={() => setActiveAfterDelay(true)}
      onPointerLeave={() => setActiveAfterDelay(false)}
      onFocus={() => {
        clearTimeout(hoverTimer.current);
        setIsActive(true);
      }}
      onBlur={({ currentTarget, relatedTarget }) => {
        if (!currentTarget.contains(relatedTarget)) setIsActive(false);
      }}
      className={classes(
        'group focus-ring relative flex gap-3 px-4 py-0.5 -outline-offset-2 focus-visible:ring-inset',
        isHead && 'mt-3',
        isDim && 'opacity-60',
        isLit
          ? 'bg-white/10 transition-colors duration-300'
          : mentionsStreamer
            ? 'bg-pending/8 shadow-[inset_2px_0_0_var(--color-pending)] hover:bg-pending/12'
            : 'hover:bg-white/3',
      )}
    >
      <div className="w-8 shrink-0">
        {isHead ? (
          <button
            type="button"
            tabIndex={tabIndex}
            aria-label={name}
            onClick={showProfile}
            className={classes('focus-ring block rounded-full', reply && 'mt-4.5')}
          >
            <AvatarInitial name={name} frame={cosmetics?.frame} isMe={isMine} />
          </button>
        ) : (
          isActive && (
            <time
              dateTime={at}
              className="-ml-4 block w-12 text-right text-[10px] leading-5 whitespace-nowrap text-gray-500 tabular-nums"
            >
              {clockTime(at, t.locale)}
            </time>
          )
        )}
      </div>
      <div className="min-w-0 flex-1">
        {reply && (
          <ReplyQuote
            reply={reply}
            isBlocked={isParentBlocked}
            tabIndex={tabIndex}
            onJump={hasParent ? () => rowContext.onJump(reply.id) : null}
          />
        )}
        {isHead && (
          <p className="flex flex-wrap items-center gap-x-1.5 gap-y-0.5 text-sm leading-5">
            <button
              type="button"
              tabIndex={tabIndex}
              onClick={showProfile}
              className="focus-ring max-w-full rounded-sm text-left hover:underline"
            >
              <PersonName name={name} cosmetics={cosmetics} />
            </button>
            {isMine && <span className="text-[11px] text-gray-400">{t('community.list.you')}</span>}
            <TitleChip id={cosmetics?.title} />
            <ChatBadges badges={badges} {...(streamer && { streamer })} />
            <time
              dateTime={at}
              title={isActive ? momentTime(at, t.locale) : undefined}
              className="text-[11px] text-gray-500 tabular-nums"
            >
              {clockTime(at, t.locale)}
            </time>
          </p>
        )}
        {isEditing ? (
          <InlineMessageEditor message={message} onDone={() => rowContext.onEdit(null)} />
        ) : (
          <MessageBody message={message} names={names} me={myName} tabIndex={tabIndex}>
            {editedAt && (
              <span
                title={isActive ? momentTime(editedAt, t.locale) : undefined}
                className="ml-1.5 text-[10px] text-gray-500"
              >
                {t('community.list.edited')}
              </span>
            )}
          </MessageBody>
        )}
        {linkedGameIds.map((gameId) => (
          <ChatGameCard key={gameId} id={gameId} tabIndex={tabIndex} />
        ))}
        {!local && <ReactionsBar message={message} canReact={rowContext.canReact} tabIndex={tabIndex} />}
        {local?.state === 'pending' && (
          <p className="text-[10px] text-gray-500">{t('community.list.sending')}</p>
        )}
        {local?.state === 'failed' && <FailedSendRow local={local} />}
      </div>
      {!local && !isEditing && (isActive || isMenuOpen) && (
        <MessageToolbar message={message} isBlocked={isDim} onMenuToggle={setIsMenuOpen} />
      )}
    </article>
  );
});

const getLinkedGameIds = (body: string): string[] => {
  const gameIds = chatSegments(body, { names: [], me: null }).flatMap(({ game }) => game ?? []);
  return [...new Set(gameIds)].slice(0, MAX_GAME_CARDS);
};
