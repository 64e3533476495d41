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
import { type ChatHello, parseBanTerms, parseChatFeatures, parseChatHello } from './chatProtocol.ts';
import { createGameCards } from './gameCards.ts';
import { createEditsAndReactions } from './editsAndReactions.ts';
import { createIncomingMessages } from './incomingMessages.ts';
import { CURRENT_CHANNEL_KEY, createCurrentChannel } from './currentChannel.ts';
import { createApplyBan } from './createApplyBan.ts';
import { createNameChoice } from './nameChoice.ts';
import { createUnreadMarks } from './unreadMarks.ts';

export interface CommunityClientDeps extends ChatConnectionDeps {
  clock: ChatClock;
  storage: ChatStorage;
  random(): number;
}

/**
 * The page's one way into the community: chat, board, tickets and moderation over one connection. Each part says what
 * pages can do with it (`forPages`), and what it does with what the server tells (`events`).
 */
export function createCommunityClient(deps: CommunityClientDeps) {
  const { storage } = deps;
  let account: string | null = null;
  const kept = (isShut: boolean) => ({
    isShut,
    current: storage.read(CURRENT_CHANNEL_KEY),
    blocked: account === null ? [] : loadBlocked(deps, account),
  });
  const core = createChatCore(deps, createInitialChatState(kept(false)));
  const { state } = core;
  const line = createChatConnection(core, deps, {
    isForeground: () => channel.isForeground(),
    park: () => stop(),
    left: () => channel.left(),
    events: () => ({
      'chat:hello': (raw) => greet(parseChatHello(raw)),
      'chat:banned': (raw) => applyBan(parseBanTerms(raw)),
      'chat:unbanned': () => applyBan(null),
      'chat:features'(raw) {
        if (state.get().proto >= 2) state.change({ features: parseChatFeatures(raw) });
      },
      ...news.events,
      ...changes.events,
      ...name.events,
      ...marks.events,
      ...typing.events,
      ...presence.events,
      ...moderation.events,
      ...board.events,
    }),
  });
  const book = createChannelMessages(core);
  const applyBan = createApplyBan(core);
  const name = createNameChoice(core, { line, applyBan });
  const marks = createUnreadMarks(core, line);
  const presence = createChatPresence(core);
  const typing = createChatTyping(core, line, () =>
    channel.isForeground() && state.get().proto >= 2 && !sending.sendGate() ? channel.joined() : null,
  );
  const sending = createChatSending(core, { line, book, marks, typing, needsName: name.needsName, applyBan });
  const changes = createEditsAndReactions(core, { line, book, coolDown: sending.coolDown, applyBan });
  const news = createIncomingMessages(core, { book, marks, typing, sending });
  const channel = createCurrentChannel(core, { line, book, marks, sending, park: () => stop() });
  const cards = createGameCards(core, line);
  const board = createBoardConnection(line);
  const moderation = createChatModeration(core, {
    line,
    removeMessage: news.removeMessage,
    account: () => account,
    recompute: marks.recompute,
  });

  const greet = (hello: ChatHello) => {
    const before = state.get();
    const isOther = before.me !== null && hello.me !== null && before.me.id !== hello.me.id;
    line.settle(isOther);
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
      isShut: false,
      refusal: null,
      retryAt: null,
      me: hello.me,
      channels,
      limits: hello.limits,
      current: current?.id ?? null,
      proto: hello.proto,
      features: hello.features,
      ...(isOther && {
        views: {},
        presence: {},
        people: {},
        typing: {},
        reports: null,
        bans: null,
        reportsOpen: null,
      }),
    });
    if (isOther) sending.forget();
    if (before.me?.id !== hello.me?.id) sending.bringBack();
    applyBan(hello.ban);
    if (hello.proto >= 2) marks.seed(hello.last);
    if (channel.isForeground()) {
      if (current) void channel.join(current.id);
    } else if (hello.proto < 2) {
      return stop();
    }
    if (hello.proto >= 2) void marks.fetchUnread();
    marks.recompute();
  };

  const setAccount = (userId: string) => {
    if (userId === '' || userId === account) return;
    account = userId;
    state.change({ blocked: loadBlocked(deps, userId), isShut: false });
    marks.setAccount(userId);
  };

  function stop() {
    line.stop();
    channel.stop();
    applyBan(null);
    marks.stop();
    typing.stop();
    sending.stop();
    cards.stop();
    state.set(createInitialChatState(kept(state.get().isShut)));
  }

  return {
    state,
    getState: () => state.get(),
    subscribe: (listener: (state: ChatState) => void) => state.subscribe(listener),
    setAccount,
    stop,
    isRunning: line.isRunning,
    start: line.start,
    retryNow: line.retryNow,
    nudge: line.nudge,
    reclaimConnection: line.reclaimConnection,
    refreshAuth: line.refreshAuth,
    findMessage: book.find,
    /** Somebody reads further up: the list's top stays. */
    setReadingAbove: book.setReadingAbove,
    ...channel.forPages,
    ...marks.forPages,
    ...typing.forPages,
    ...name.forPages,
    ...sending.forPages,
    ...changes.forPages,
    ...cards.forPages,
    ...board.forPages,
    ...moderation.forPages,
  };
}
export type CommunityClient = ReturnType<typeof createCommunityClient>;
