import {
  type KeyboardEvent,
  memo,
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { ChannelView } from '../../../data/community/chatState.ts';
import type { ChatMessage } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient, useCommunity } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { listItems, stretchesOf } from './listItems.ts';
import { MessageStretch } from './MessageStretch.tsx';
import { type RowContext, Rows } from './rowActions.ts';
import { useKeptPlace } from './useKeptPlace.ts';

const LIT_MS = 1_400;

interface MessageListProps {
  channel: string;
  /** The translated name. */
  channelName: string;
  topic: string;
  view: ChannelView;
  /** The ids of the blocked users. */
  blocked: ReadonlySet<string>;
  /** The id of the message that the streamer is editing. */
  editing: string | null;
  rows: Omit<RowContext, 'onJump'>;
}

/** The messages of a channel. Needs the channel's id as its `key`: its state belongs to a single channel. */
export const MessageList = memo(function MessageList({
  channel,
  channelName,
  topic,
  view,
  blocked,
  editing,
  rows,
}: MessageListProps) {
  const t = useTranslator();
  const client = getCommunityClient();
  const { messages, loaded, error, hasMore, loadingOlder, olderError } = view;
  /**
   * Messages of blocked users are hidden. This holds the ids of the hidden groups that the streamer has
   * opened.
   */
  const [opened, setOpened] = useState<ReadonlySet<string>>(() => new Set());
  const [lit, setLit] = useState<string | null>(null);
  const { area, content, isAtEnd, onScroll, onPointerMove, goToEnd, goTo } = useKeptPlace();

  const stretches = useMemo(
    () => stretchesOf(listItems(messages, (userId) => blocked.has(userId), opened)),
    [messages, blocked, opened],
  );
  const toggle = useCallback(
    (run: string) =>
      setOpened((before) => {
        const next = new Set(before);
        if (!next.delete(run)) next.add(run);
        return next;
      }),
    [],
  );

  // Scroll to a message that the streamer has just sent. Don't scroll again when the server confirms it: by
  // then, the streamer may be reading older messages.
  const last = messages.at(-1);
  const isOwn = last?.local !== undefined;
  const lastKey = last?.id;
  const followOwn = useEffectEvent(() => {
    if (isOwn) goToEnd();
  });
  const known = useRef(lastKey);
  useLayoutEffect(() => {
    if (known.current !== lastKey) followOwn();
    known.current = lastKey;
  }, [lastKey]);

  // The field for editing is higher than the message. If the streamer was at the end of the list, stay there.
  const followEditor = useEffectEvent(() => {
    if (isAtEnd) goToEnd();
  });
  useLayoutEffect(() => {
    if (editing !== null) followEditor();
  }, [editing]);

  useEffect(() => {
    client.setReadingAbove(!isAtEnd);
    return () => client.setReadingAbove(false);
  }, [client, isAtEnd]);

  const jumpTo = useCallback(
    (id: string): boolean => {
      const row = content.current?.querySelector(`[data-message="${CSS.escape(id)}"]`);
      if (!row) return false;
      goTo(row);
      setLit(id);
      return true;
    },
    [content, goTo],
  );
  useEffect(() => {
    if (lit === null) return;
    const timer = setTimeout(() => setLit(null), LIT_MS);
    return () => clearTimeout(timer);
  }, [lit]);
  useJump(channel, loaded && !view.joining, (id) => {
    if (!jumpTo(id)) goToEnd();
  });

  const context = useMemo<RowContext>(() => ({ ...rows, onJump: (id) => void jumpTo(id) }), [rows, jumpTo]);
  const newCount = useNewCount(
    messages,
    isAtEnd,
    ({ userId }) => userId !== rows.myId && !blocked.has(userId),
  );

  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- arrow keys lead from message to message */}
      <div
        ref={area}
        role="log"
        aria-label={channelName}
        aria-busy={!loaded}
        onScroll={onScroll}
        onPointerMove={onPointerMove}
        onKeyDown={moveBetweenRows}
        className="min-h-0 flex-1 overflow-y-auto [overflow-anchor:none]"
      >
        <div ref={content} className="grid min-h-full content-end pb-3">
          {!loaded ? (
            <p className="m-auto px-6 text-center text-xs text-gray-400">
              {t(error ? 'community.list.loadFailed' : 'community.list.loading')}
            </p>
          ) : (
            <>
              {hasMore ? (
                <div className="flex flex-wrap items-center justify-center gap-2 py-3">
                  <Button
                    variant="ghost"
                    size="sm"
                    icon="chevronUp"
                    disabled={loadingOlder}
                    onClick={() => void client.loadOlder()}
                  >
                    {t(loadingOlder ? 'community.list.loadingOlder' : 'community.list.loadOlder')}
                  </Button>
                  {olderError && !loadingOlder && (
                    <span role="alert" className="text-xs text-[#f87171]">
                      {t('community.list.olderFailed')}
                    </span>
                  )}
                </div>
              ) : (
                messages.length > 0 && (
                  <p className="px-4 pt-5 pb-2 text-center text-xs text-gray-400">
                    {t('community.list.start', { channel: channelName })}
                  </p>
                )
              )}
              {messages.length === 0 && (
                <EmptyState
                  icon="users"
                  title={t('community.list.empty')}
                  subtitle={topic}
                  className="m-auto"
                />
              )}
              <Rows value={context}>
                {stretches.map(({ key, items }, index) => (
                  <MessageStretch
                    key={key}
                    items={items}
                    editing={editing}
                    lit={lit}
                    isLast={index === stretches.length - 1}
                    onToggle={toggle}
                  />
                ))}
              </Rows>
            </>
          )}
        </div>
      </div>
      {!isAtEnd && loaded && (
        <Button
          size="sm"
          variant="primary"
          icon="chevronDown"
          onClick={goToEnd}
          className="absolute! bottom-3 left-1/2 -translate-x-1/2 rounded-full!"
        >
          {newCount > 0
            ? `${t('community.list.newMessages')} · ${newCount}`
            : t('community.list.jumpToLatest')}
        </Button>
      )}
    </div>
  );
});

/**
 * The up and down arrow keys move the focus between messages. Tab moves it to the buttons of the focused
 * message.
 */
function moveBetweenRows(event: KeyboardEvent<HTMLElement>) {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  const { target } = event;
  if (step === undefined || !(target instanceof HTMLElement) || target instanceof HTMLTextAreaElement) return;
  const row = target.closest('article');
  // The menu of a message handles the arrow keys itself.
  if (!row || target.closest('[popover]')) return;
  event.preventDefault();
  const rows = [...event.currentTarget.querySelectorAll('article')];
  rows[rows.indexOf(row) + step]?.focus();
}

/**
 * Scrolls to the message that the client asks for, e.g. after a click on a notification. Waits until the
 * channel's newest messages are loaded.
 */
function useJump(channel: string, isReady: boolean, go: (id: string) => void) {
  const client = getCommunityClient();
  const jump = useCommunity((state) => state.jump);
  const isOnline = useCommunity(({ conn }) => conn === 'online');
  const take = useEffectEvent(go);
  useEffect(() => {
    if (!isReady || !isOnline || jump?.channel !== channel) return;
    const frame = requestAnimationFrame(() => {
      // The page has just opened, and the channel's new messages are still being loaded.
      if (client.getState().views[channel]?.joining) return;
      take(jump.id);
      client.clearJump();
    });
    return () => cancelAnimationFrame(frame);
  }, [client, jump, channel, isReady, isOnline]);
}

/** Returns how many messages have arrived since the streamer scrolled up. */
function useNewCount(
  messages: readonly ChatMessage[],
  isAtEnd: boolean,
  counts: (message: ChatMessage) => boolean,
): number {
  const newest = messages.findLast(({ local }) => !local)?.id;
  const [seen, setSeen] = useState(newest);
  if (isAtEnd && seen !== newest) setSeen(newest);
  const at = isAtEnd ? -1 : messages.findLastIndex(({ id }) => id === seen);
  return at === -1 ? 0 : messages.slice(at + 1).filter((message) => !message.local && counts(message)).length;
}
