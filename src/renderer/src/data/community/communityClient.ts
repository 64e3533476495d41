/*
 * Joins the separate parts of the community into one client object around a shared context, whose
 * `state` holds what pages display. Server events reach the parts through the handler table given
 * to the connection; the parts change the state, and pages learn of it through `subscribe`. Calls
 * from pages go the other way, through the functions that each part contributes to the returned
 * object. Each accepted connection passes through `handleServerHello`, which settles account,
 * channels and features before a channel is joined. `stop` shuts the parts down and resets the
 * state, after which the client can be started again.
 */
import { createPostAndTicketConnection } from './postAndTicketConnection.ts';
import { createChannelMessageStore } from './channelMessages.ts';
import { type ChatConnectionDeps, createChatConnection } from './chatConnection.ts';
import { createChatModeration, loadBlocked } from './chatModeration.ts';
import { createChatPresence } from './chatPresence.ts';
import { createChatSending } from './chatSending.ts';
import {
  type ChatClock,
  type ChatState,
  type ChatStorage,
  createChatContext,
  DEFAULT_CHANNELS,
  createInitialChatState,
  isJoinableChannel,
} from './chatState.ts';
import { createChatTyping } from './chatTyping.ts';
import { type ChatHello, parseBanDetails, parseChatFeatures, parseChatHello } from './chatProtocol.ts';
import { createGameCardLoader } from './createGameCardLoader.ts';
import { createEditAndReactionHandler } from './editsAndReactions.ts';
import { createIncomingMessageHandlers } from './createIncomingMessageHandlers.ts';
import { CURRENT_CHANNEL_KEY, createChannelSwitcher } from './channelSwitcher.ts';
import { createBanSetter } from './createBanSetter.ts';
import { createChatNameChoice } from './nameChoice.ts';
import { createUnreadCounter } from './unreadCounter.ts';

/**
 * Time, storage and chance are passed in, so that tests can replace them.
 */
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
  // Kept outside the state because it has to survive `stop`, which resets the state but still
  // needs the account to load its blocked users.
  let accountId: string | null = null;
  const loadSavedState = (wasConnectionRefused: boolean) => ({
    wasConnectionRefused,
    current: storage.read(CURRENT_CHANNEL_KEY),
    blocked: accountId === null ? [] : loadBlocked(deps, accountId),
  });
  const context = createChatContext(deps, createInitialChatState(loadSavedState(false)));
  const { state } = context;
  // The callbacks mention parts that are created further down. This works because they are only
  // called later; calling one during construction would throw.
  const connection = createChatConnection(context, deps, {
    isForeground: () => channelSwitcher.isForeground(),
    stopClient: () => stop(),
    onConnectionEnded: () => channelSwitcher.markChannelLeft(),
    // If two parts handled the same event, the later one in this list would replace the earlier
    // one.
    getEventHandlers: () => ({
      'chat:hello': (raw) => handleServerHello(parseChatHello(raw)),
      'chat:banned': (raw) => applyBan(parseBanDetails(raw)),
      'chat:unbanned': () => applyBan(null),
      'chat:features'(raw) {
        if (state.get().proto >= 2) state.change({ features: parseChatFeatures(raw) });
      },
      ...incomingMessageHandlers.events,
      ...editAndReactionHandler.events,
      ...nameChoice.events,
      ...unreadCounter.events,
      ...typing.events,
      ...presence.events,
      ...moderation.events,
      ...postAndTicketConnection.events,
    }),
  });
  const channelMessages = createChannelMessageStore(context);
  const applyBan = createBanSetter(context);
  const nameChoice = createChatNameChoice(context, { connection, applyBan });
  const unreadCounter = createUnreadCounter(context, connection);
  const presence = createChatPresence(context);
  // `sending` needs `typing` and the reverse, so this function looks `sending` up only when
  // called. Null means that no typing is reported.
  const typing = createChatTyping(context, connection, () =>
    channelSwitcher.isForeground() && state.get().proto >= 2 && !sending.sendGate()
      ? channelSwitcher.getJoinedChannel()
      : null,
  );
  // From here on the order matters: `startCooldown`, `sending` and `removeMessage` are read at
  // once by the parts below.
  const sending = createChatSending(context, {
    connection,
    channelMessages,
    unreadCounter,
    typing,
    needsName: nameChoice.needsName,
    applyBan,
  });
  const editAndReactionHandler = createEditAndReactionHandler(context, {
    connection,
    channelMessages,
    startCooldown: sending.startCooldown,
    applyBan,
  });
  const incomingMessageHandlers = createIncomingMessageHandlers(context, {
    channelMessages,
    unreadCounter,
    typing,
    sending,
  });
  const channelSwitcher = createChannelSwitcher(context, {
    connection,
    channelMessages,
    unreadCounter,
    sending,
    stopClient: () => stop(),
  });
  const gameCardLoader = createGameCardLoader(context, connection);
  const postAndTicketConnection = createPostAndTicketConnection(connection);
  const moderation = createChatModeration(context, {
    connection,
    removeMessage: incomingMessageHandlers.removeMessage,
    getAccountId: () => accountId,
    recomputeUnread: unreadCounter.recompute,
  });

  /** Called when the server has accepted a connection. */
  const handleServerHello = (serverHello: ChatHello) => {
    const previousState = state.get();
    // False for the first hello after a start, because `me` is still null then.
    const hasAccountChanged =
      previousState.me !== null && serverHello.me !== null && previousState.me.id !== serverHello.me.id;
    connection.handleServerHello(hasAccountChanged);
    if (serverHello.me) setAccount(serverHello.me.id);
    const channels = serverHello.channels.length > 0 ? serverHello.channels : DEFAULT_CHANNELS;
    const joinableChannels = channels.filter(isJoinableChannel);
    // The preference is the current channel, then `general`, then the first joinable one. For
    // example, if the saved channel no longer exists, `general` is opened.
    const selectedChannel =
      joinableChannels.find(({ id }) => id === state.get().current) ??
      joinableChannels.find(({ id }) => id === 'general') ??
      joinableChannels[0] ??
      channels[0];
    // A single change, so that listeners never see the new account together with the views of the
    // previous one.
    state.change({
      conn: 'online',
      wasConnectionRefused: false,
      refusal: null,
      retryAt: null,
      me: serverHello.me,
      channels,
      limits: serverHello.limits,
      current: selectedChannel?.id ?? null,
      proto: serverHello.proto,
      features: serverHello.features,
      ...(hasAccountChanged && {
        views: {},
        presence: {},
        people: {},
        typing: {},
        reports: null,
        bans: null,
        reportsOpen: null,
      }),
    });
    if (hasAccountChanged) sending.forgetReplacedMessages();
    // Also runs at the first hello after a start, but not when the same account reconnects. `me`
    // has already been updated here.
    if (previousState.me?.id !== serverHello.me?.id) sending.restoreUnsentMessages();
    applyBan(serverHello.ban);
    if (serverHello.proto >= 2) unreadCounter.addMissingMarks(serverHello.last);
    // In the background no channel is joined. Below protocol 2 the client then stops altogether;
    // otherwise it stays connected and fetches the unread counts.
    if (channelSwitcher.isForeground()) {
      if (selectedChannel) void channelSwitcher.join(selectedChannel.id);
    } else if (serverHello.proto < 2) {
      return stop();
    }
    if (serverHello.proto >= 2) void unreadCounter.fetchUnread();
    unreadCounter.recompute();
  };

  // An empty or unchanged id is ignored, so a reconnection of the same account doesn't load the
  // blocked users again.
  const setAccount = (userId: string) => {
    if (userId === '' || userId === accountId) return;
    accountId = userId;
    state.change({ blocked: loadBlocked(deps, userId), wasConnectionRefused: false });
    unreadCounter.setAccount(userId);
  };

  function stop() {
    connection.stop();
    channelSwitcher.stop();
    // Also cancels the timer for the ban's end, which would otherwise still change the state after
    // the reset.
    applyBan(null);
    unreadCounter.stop();
    typing.stop();
    sending.stop();
    gameCardLoader.stop();
    // Comes last, so that it overwrites whatever the parts changed while stopping. Only
    // `wasConnectionRefused` is carried over from the old state.
    state.set(createInitialChatState(loadSavedState(state.get().wasConnectionRefused)));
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
    reconnectIfTakenOver: connection.reconnectIfOtherLauncherTookOver,
    refreshAuth: connection.refreshAuth,
    findMessage: channelMessages.find,
    setReadingOlderMessages: channelMessages.setReadingOlderMessages,
    ...channelSwitcher.pageApi,
    ...unreadCounter.pageApi,
    ...typing.pageApi,
    ...nameChoice.pageApi,
    ...sending.pageApi,
    ...editAndReactionHandler.pageApi,
    ...gameCardLoader.pageApi,
    ...postAndTicketConnection.pageApi,
    ...moderation.pageApi,
  };
}
/**
 * Derived from the function, so whatever a part adds to its `pageApi` is included.
 */
export type CommunityClient = ReturnType<typeof createCommunityClient>;
