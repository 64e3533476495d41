import { createBoardConnection } from './boardConnection.ts';
import { createChannelMessages } from './channelMessages.ts';
import { type ChatConnectionDeps, createChatConnection } from './chatConnection.ts';
import { createChatModeration, loadBlocked } from './chatModeration.ts';
import { createChatPresence } from './chatPresence.ts';
import { createChatSending } from './chatSending.ts';
import {
  type ChatClock,
  type ChatState,
  type ChatStorage,
  createChatCore,
  DEFAULT_CHANNELS,
  createInitialChatState,
  isJoinableChannel,
} from './chatState.ts';
import { createChatTyping } from './chatTyping.ts';
import { type ChatHello, parseBanDetails, parseChatFeatures, parseChatHello } from './chatProtocol.ts';
import { createGameCards } from './gameCards.ts';
import { createEditsAndReactions } from './editsAndReactions.ts';
import { createIncomingMessages } from './incomingMessages.ts';
import { CURRENT_CHANNEL_KEY, createCurrentChannel } from './currentChannel.ts';
import { createBanSetter } from './createBanSetter.ts';
import { createNameChoice } from './nameChoice.ts';
import { createUnreadMarks } from './unreadMarks.ts';

export interface CommunityClientDeps extends ChatConnectionDeps {
  clock: ChatClock;
  storage: ChatStorage;
  random(): number;
}

/**
 * The client for the community: chat, board, support tickets and moderation share one connection. Each part
 * has two groups of functions: `pageApi` for pages, and `events` for the server's messages.
 */
export function createCommunityClient(deps: CommunityClientDeps) {
  const { storage } = deps;
  let accountId: string | null = null;
  const loadRestoredState = (wasRefused: boolean) => ({
    wasRefused,
    current: storage.read(CURRENT_CHANNEL_KEY),
    blocked: accountId === null ? [] : loadBlocked(deps, accountId),
  });
  const core = createChatCore(deps, createInitialChatState(loadRestoredState(false)));
  const { state } = core;
  const connection = createChatConnection(core, deps, {
    isForeground: () => currentChannel.isForeground(),
    stopClient: () => stop(),
    onConnectionEnded: () => currentChannel.markChannelLeft(),
    events: () => ({
      'chat:hello': (raw) => handleHello(parseChatHello(raw)),
      'chat:banned': (raw) => applyBan(parseBanDetails(raw)),
      'chat:unbanned': () => applyBan(null),
      'chat:features'(raw) {
        if (state.get().proto >= 2) state.change({ features: parseChatFeatures(raw) });
      },
      ...incomingMessages.events,
      ...editsAndReactions.events,
      ...nameChoice.events,
      ...unreadMarks.events,
      ...typing.events,
      ...presence.events,
      ...moderation.events,
      ...board.events,
    }),
  });
  const channelMessages = createChannelMessages(core);
  const applyBan = createBanSetter(core);
  const nameChoice = createNameChoice(core, { connection, applyBan });
  const unreadMarks = createUnreadMarks(core, connection);
  const presence = createChatPresence(core);
  const typing = createChatTyping(core, connection, () =>
    currentChannel.isForeground() && state.get().proto >= 2 && !sending.sendGate()
      ? currentChannel.getJoinedChannel()
      : null,
  );
  const sending = createChatSending(core, {
    connection,
    channelMessages,
    unreadMarks,
    typing,
    needsName: nameChoice.needsName,
    applyBan,
  });
  const editsAndReactions = createEditsAndReactions(core, {
    connection,
    channelMessages,
    startCooldown: sending.startCooldown,
    applyBan,
  });
  const incomingMessages = createIncomingMessages(core, {
    channelMessages,
    unreadMarks,
    typing,
    sending,
  });
  const currentChannel = createCurrentChannel(core, {
    connection,
    channelMessages,
    unreadMarks,
    sending,
    stopClient: () => stop(),
  });
  const cards = createGameCards(core, connection);
  const board = createBoardConnection(connection);
  const moderation = createChatModeration(core, {
    connection,
    removeMessage: incomingMessages.removeMessage,
    getAccountId: () => accountId,
    recomputeUnread: unreadMarks.recompute,
  });

  /** Called when the server has accepted a connection. */
  const handleHello = (hello: ChatHello) => {
    const previousState = state.get();
    const isOtherAccount =
      previousState.me !== null && hello.me !== null && previousState.me.id !== hello.me.id;
    connection.handleHello(isOtherAccount);
    if (hello.me) setAccount(hello.me.id);
    const channels = hello.channels.length > 0 ? hello.channels : DEFAULT_CHANNELS;
    const joinable = channels.filter(isJoinableChannel);
    const current =
      joinable.find(({ id }) => id === state.get().current) ??
      joinable.find(({ id }) => id === 'general') ??
      joinable[0] ??
      channels[0];
    state.change({
      conn: 'online',
      wasRefused: false,
      refusal: null,
      retryAt: null,
      me: hello.me,
      channels,
      limits: hello.limits,
      current: current?.id ?? null,
      proto: hello.proto,
      features: hello.features,
      ...(isOtherAccount && {
        views: {},
        presence: {},
        people: {},
        typing: {},
        reports: null,
        bans: null,
        reportsOpen: null,
      }),
    });
    if (isOtherAccount) sending.forgetReplacedMessages();
    if (previousState.me?.id !== hello.me?.id) sending.restoreUnsentMessages();
    applyBan(hello.ban);
    if (hello.proto >= 2) unreadMarks.addMissingMarks(hello.last);
    if (currentChannel.isForeground()) {
      if (current) void currentChannel.join(current.id);
    } else if (hello.proto < 2) {
      return stop();
    }
    if (hello.proto >= 2) void unreadMarks.fetchUnread();
    unreadMarks.recompute();
  };

  const setAccount = (userId: string) => {
    if (userId === '' || userId === accountId) return;
    accountId = userId;
    state.change({ blocked: loadBlocked(deps, userId), wasRefused: false });
    unreadMarks.setAccount(userId);
  };

  function stop() {
    connection.stop();
    currentChannel.stop();
    applyBan(null);
    unreadMarks.stop();
    typing.stop();
    sending.stop();
    cards.stop();
    state.set(createInitialChatState(loadRestoredState(state.get().wasRefused)));
  }

  return {
    state,
    getState: () => state.get(),
    subscribe: (listener: (state: ChatState) => void) => state.subscribe(listener),
    setAccount,
    stop,
    isRunning: connection.isRunning,
    start: connection.start,
    retryNow: connection.retryNow,
    nudge: connection.nudge,
    reclaimConnection: connection.reclaimConnection,
    refreshAuth: connection.refreshAuth,
    findMessage: channelMessages.find,
    setReadingOlderMessages: channelMessages.setReadingOlderMessages,
    ...currentChannel.pageApi,
    ...unreadMarks.pageApi,
    ...typing.pageApi,
    ...nameChoice.pageApi,
    ...sending.pageApi,
    ...editsAndReactions.pageApi,
    ...cards.pageApi,
    ...board.pageApi,
    ...moderation.pageApi,
  };
}
export type CommunityClient = ReturnType<typeof createCommunityClient>;
