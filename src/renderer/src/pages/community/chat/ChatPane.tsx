import { useEffect, useMemo, useRef, useState } from 'react';
import { EMPTY_CHANNEL_VIEW } from '../../../data/community/chatState.ts';
import type { ChatMessage } from '../../../data/community/chatProtocol.ts';
import { channelDisplayName, getCommunityClient, useChatState } from '../../../data/community/community.ts';
import { useDraft } from '../../../data/community/drafts.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { ChatComposer } from './ChatComposer.tsx';
import { getMentionableNames } from './chatListRows.ts';
import { MessageList } from './MessageList.tsx';
import { PresenceButton } from './PresenceButton.tsx';
import { ProfilePopover } from './ProfilePopover.tsx';
import type { MessageRowContextValue, OpenedProfile } from './messageRowContext.ts';
import { TypingLine } from './TypingLine.tsx';
import { useEditedMessage } from './useEditedMessage.ts';

type ChatPaneProps = Pick<MessageRowContextValue, 'onReport' | 'onBan' | 'onDelete'> & {
  onChooseName: () => void;
};

/** The selected channel with its messages and the field for new ones. */
export function ChatPane(props: ChatPaneProps) {
  const channel = useChatState(({ current, channels }) => current ?? channels[0]?.id ?? 'general');
  return <Channel key={channel} id={channel} {...props} />;
}

const NO_USERS: readonly [] = [];

function Channel({ id, onReport, onBan, onDelete, onChooseName }: ChatPaneProps & { id: string }) {
  const t = useTranslator();
  const client = getCommunityClient();
  const state = useChatState();
  const { conn, me, channels, views, presence, people: allPeople, typing, blocked: blockedUsers } = state;
  const view = views[id] ?? EMPTY_CHANNEL_VIEW;
  const { messages } = view;
  const channelInfo = channels.find((channel) => channel.id === id);
  const name = channelDisplayName(t, id, channelInfo?.name);
  const topicKey = `community.channels.topics.${id}`;
  const topic = t.has(topicKey) ? t(topicKey) : (channelInfo?.topic ?? '');

  const blockedIds = useMemo(() => new Set(blockedUsers.map(({ userId }) => userId)), [blockedUsers]);
  const blockedNames = useMemo(
    () => new Set(blockedUsers.map((user) => user.name.toLowerCase())),
    [blockedUsers],
  );
  const presentUsers = allPeople[id] ?? NO_USERS;
  const visibleUsers = useMemo(
    () => presentUsers.filter((person) => !blockedNames.has(person.name.toLowerCase())),
    [presentUsers, blockedNames],
  );
  const mentionableNames = useMemo(
    () => getMentionableNames(visibleUsers, messages, (lowerName) => blockedNames.has(lowerName)),
    [visibleUsers, messages, blockedNames],
  );
  // While the connection is lost, nothing is known about the users. Keep the last ones: their list may be open.
  const [shownPresence, setShownPresence] = useState({ count: presence[id], people: visibleUsers });
  const userCount = presence[id] ?? shownPresence.count;
  if (
    presence[id] !== undefined &&
    (shownPresence.count !== userCount || shownPresence.people !== visibleUsers)
  )
    setShownPresence({ count: userCount, people: visibleUsers });

  const field = useRef<HTMLTextAreaElement>(null);
  const [draft, setDraft] = useDraft(`chat ${id}`);
  const [replyId, setReplyId] = useDraft(`chat ${id} reply`);
  const { editedId, edit } = useEditedMessage(id);
  const [profile, setProfile] = useState<OpenedProfile | null>(null);
  const replyTo = messages.find((message) => !message.local && message.id === replyId) ?? null;
  useReportViewedChannel(id);

  const latestValues = useRef({ draft, setDraft, setReplyId, edit, onReport, onBan, onDelete });
  useEffect(
    () => void (latestValues.current = { draft, setDraft, setReplyId, edit, onReport, onBan, onDelete }),
  );

  // `mentionableNames` changes with every message. The message rows get a list that only changes when a new
  // name appears: otherwise each new message would render all of them again.
  const knownNames = useKnownNames(mentionableNames);
  const [myId, myName, isAdmin] = [me?.id ?? null, me?.name ?? null, me?.admin ?? false];
  const isOnline = conn === 'online';
  const [canReply, canReact] = [isOnline && client.canReply(), client.canReact()];
  const canDeleteOwn = useChatState(({ proto }) => proto >= 2) && isOnline;
  const rowContextValue = useMemo(
    () => ({
      myId,
      myName,
      isAdmin,
      canReply,
      canReact,
      canDeleteOwn,
      highlightedNames: knownNames,
      onReport: (message: ChatMessage) => latestValues.current.onReport(message),
      onBan: (message: ChatMessage) => latestValues.current.onBan(message),
      onDelete: (message: ChatMessage) => latestValues.current.onDelete(message),
      onReply(message: ChatMessage) {
        latestValues.current.setReplyId(message.id);
        field.current?.focus();
      },
      onEdit: (message: ChatMessage) => latestValues.current.edit(message.id, message.body),
      onEditUnsent(nonce: string) {
        const unsent = getCommunityClient().discard(nonce);
        if (unsent === null) return;
        const { draft: currentDraft, setDraft: setCurrentDraft } = latestValues.current;
        setCurrentDraft(currentDraft.trim() === '' ? unsent : `${currentDraft}\n${unsent}`);
        field.current?.focus();
      },
      onOpenProfile: setProfile,
    }),
    [myId, myName, isAdmin, canReply, canReact, canDeleteOwn, knownNames, setProfile],
  );
  const typingUsers = (typing[id] ?? NO_USERS).filter(({ userId }) => !blockedIds.has(userId));

  return (
    <section aria-label={name} className="relative flex min-w-0 flex-1 flex-col">
      <header className="flex min-h-13 shrink-0 items-center gap-3 border-b border-white/6 py-2 pr-3 pl-4">
        <div className="min-w-0 flex-1">
          <h2 className="font-display text-base leading-tight font-bold wrap-anywhere text-white">
            <span aria-hidden className="mr-0.5 text-gray-500">
              #
            </span>
            {name}
          </h2>
          {topic && <p className="text-[11px] leading-snug wrap-anywhere text-gray-400">{topic}</p>}
        </div>
        {/* Left of the button, so that the button doesn't move when the connection drops. */}
        {me && !isOnline && !state.isTakenOverByOtherLauncher && (
          <p role="status" className="flex items-center gap-2 px-2.5 text-xs font-semibold text-gray-200">
            <StatusDot tone="pending" pulse />
            {t('community.header.reconnecting')}
          </p>
        )}
        {userCount !== undefined && (
          <PresenceButton count={userCount} people={shownPresence.people} myName={myName} />
        )}
      </header>
      <MessageList
        channel={id}
        channelName={name}
        topic={topic}
        view={view}
        blockedIds={blockedIds}
        editedId={editedId}
        rowContextValue={rowContextValue}
      />
      <div className="news-seat" />
      <TypingLine names={typingUsers.map((person) => person.name)} />
      <ChatComposer
        field={field}
        channelName={name}
        text={draft}
        onText={setDraft}
        replyTo={replyTo}
        onCancelReply={() => {
          setReplyId('');
          field.current?.focus();
        }}
        names={mentionableNames}
        myName={myName}
        onChooseName={onChooseName}
      />
      {profile && <ProfilePopover profile={profile} onClose={() => setProfile(null)} />}
    </section>
  );
}

/**
 * Tells the client which channel the streamer is looking at, so that its new messages don't count as unread.
 */
function useReportViewedChannel(channel: string) {
  useEffect(() => {
    const client = getCommunityClient();
    const reportViewedChannel = () => {
      const isLooking = document.visibilityState === 'visible' && document.hasFocus();
      client.setViewing(isLooking ? channel : null);
    };
    reportViewedChannel();
    window.addEventListener('focus', reportViewedChannel);
    window.addEventListener('blur', reportViewedChannel);
    document.addEventListener('visibilitychange', reportViewedChannel);
    return () => {
      window.removeEventListener('focus', reportViewedChannel);
      window.removeEventListener('blur', reportViewedChannel);
      document.removeEventListener('visibilitychange', reportViewedChannel);
      client.setViewing(null);
    };
  }, [channel]);
}

/** Collects all names that it has ever received. Returns the same array until a new name appears. */
function useKnownNames(names: readonly string[]): readonly string[] {
  const [knownNames, setKnownNames] = useState(names);
  const newNames = names.filter((name) => !knownNames.includes(name));
  if (newNames.length === 0) return knownNames;
  const allNames = [...knownNames, ...newNames];
  setKnownNames(allNames);
  return allNames;
}
