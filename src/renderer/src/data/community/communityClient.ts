import { fieldsOf } from '../../../../shared/fields.ts';
import {
  type MessageBook,
  createMessageBook,
  isFullPage,
  mergeJoinPage,
  orderMessages,
  settledOf,
} from './channelViews.ts';
import { type ChatLineDeps, createChatLine } from './chatLine.ts';
import { createChatModeration, loadBlocked } from './chatModeration.ts';
import { isGameCardId } from './chatSegments.ts';
import { createChatSending } from './chatSending.ts';
import {
  type ChatClock,
  type ChatState,
  type ChatStorage,
  createChatCore,
  DEFAULT_CHANNELS,
  initialState,
  isJoinableChannel,
  without,
} from './chatState.ts';
import {
  type AckResult,
  type ChatHello,
  clipField,
  isoTimeOr,
  parseBan,
  parseChatMessage,
  parseFeatures,
  parseGameCard,
  parseHello,
  parseMessages,
} from './chatWire.ts';
import { createOwnBan } from './ownBan.ts';
import { createUnreadMarks, type MentionNotice } from './unreadMarks.ts';

export interface CommunityClientDeps extends ChatLineDeps {
  clock: ChatClock;
  storage: ChatStorage;
  random(): number;
}

const CHANNEL_KEY = 'zl-community-channel';
const LONGEST_JOIN_WAIT_MS = 60_000;
const CARD_RETRY_MS = { gone: 600_000, other: 60_000 };

/** What the board and the tickets hear; their pages read it. */
export const BOARD_EVENTS = [
  'post:new',
  'post:updated',
  'post:reply',
  'post:removed',
  'post:replyRemoved',
  'post:notify',
  'ticket:updated',
  'ticket:message',
  'ticket:count',
] as const;
export type BoardEvent = (typeof BOARD_EVENTS)[number];
type BoardListener = (event: BoardEvent, payload: unknown) => void;

function createListeners<Args extends unknown[]>() {
  const listeners = new Set<(...args: Args) => void>();
  return {
    add(listener: (...args: Args) => void) {
      const own = (...args: Args) => listener(...args);
      listeners.add(own);
      return () => void listeners.delete(own);
    },
    tell(...args: Args) {
      for (const listener of listeners) {
        try {
          listener(...args);
        } catch (error) {
          // The others still need to know.
          console.error('A listener to the community failed', error);
        }
      }
    },
  };
}

/** The page's one way into the community: chat, board, tickets and moderation over one connection. */
export function createCommunityClient(deps: CommunityClientDeps) {
  const { clock, storage } = deps;
  let account: string | null = null;
  let isForeground = true;
  /** The channel that the server has this connection in. */
  let joined: string | null = null;
  let joinSeq = 0;
  let jumpSeq = 0;
  let stopJoinRetry = () => {};
  const cardRetryAt = new Map<string, number>();
  const mentions = createListeners<[MentionNotice]>();
  const board = createListeners<Parameters<BoardListener>>();

  const kept = (isShut: boolean) => ({
    isShut,
    current: storage.read(CHANNEL_KEY),
    blocked: account === null ? [] : loadBlocked(deps, account),
  });
  const core = createChatCore(deps, initialState(kept(false)));
  const { state, view, setView, isOnline } = core;
  const book: MessageBook = createMessageBook(core);
  const applyBan = createOwnBan(core);

  const whileNew = (hear: (raw: unknown) => void) => (raw: unknown) => {
    if (state.get().proto >= 2) hear(raw);
  };
  const line = createChatLine(core, deps, {
    isForeground: () => isForeground,
    park: () => stop(),
    left: () => (joined = null),
    events: {
      'chat:hello': (raw) => greet(parseHello(raw)),
      'chat:banned': (raw) => applyBan(parseBan(raw)),
      'chat:unbanned': () => applyBan(null),
      'chat:features': whileNew((raw) => state.change({ features: parseFeatures(raw) })),
      'chat:message': (raw) => hearMessage(raw),
      'chat:deleted': (raw) => removeMessage(clipField(fieldsOf(raw).id, 100)),
      'chat:edited'(raw) {
        const { id: rawId, text: rawText, editedAt } = fieldsOf(raw);
        const [id, text] = [clipField(rawId, 100), clipField(rawText, 1000)];
        if (id && text) book.edit(id, text, isoTimeOr(editedAt, new Date(clock.now()).toISOString()));
      },
      'chat:reactions'(raw) {
        const { id, counts, mine } = fieldsOf(raw);
        sending.applyReactions(clipField(id, 100), counts, mine);
      },
      'chat:name'(raw) {
        const { name: rawName, nameChosen } = fieldsOf(raw);
        const name = clipField(rawName, 80);
        const { me } = state.get();
        if (name && me) state.change({ me: { ...me, name, nameChosen: nameChosen !== false } });
      },
      'chat:reportsOpen'(raw) {
        const { count } = fieldsOf(raw);
        if (typeof count === 'number' && count >= 0 && Number.isFinite(count)) {
          state.change({ reportsOpen: Math.floor(count) });
        }
      },
      'chat:activity': (raw) => marks.events['chat:activity'](raw),
      'chat:mention': (raw) => marks.events['chat:mention'](raw),
      'chat:typing': (raw) => marks.events['chat:typing'](raw),
      'chat:presence': (raw) => marks.events['chat:presence'](raw),
      ...Object.fromEntries(BOARD_EVENTS.map((event) => [event, (raw: unknown) => board.tell(event, raw)])),
    },
  });
  const marks = createUnreadMarks(core, line, {
    canType: () =>
      joined !== null && isForeground && state.get().proto >= 2 && !sending.sendGate() ? joined : null,
    tellMention: mentions.tell,
  });
  const sending = createChatSending(core, { line, book, marks, applyBan });
  const removeMessage = (id: string) => {
    if (id === '') return;
    book.remove(id);
    marks.forget(id);
    const { reports } = state.get();
    if (reports?.some(({ message }) => message.id === id)) {
      state.change({ reports: reports.filter(({ message }) => message.id !== id) });
    }
  };
  const moderation = createChatModeration(core, {
    line,
    removeMessage,
    account: () => account,
    recompute: marks.recompute,
  });

  const hearMessage = (raw: unknown) => {
    const message = parseChatMessage(raw);
    if (!message) return;
    marks.dropTyping(message.channel, message.userId);
    marks.noteArrival(message.channel, message.id, message.userId);
    sending.takeOwnCopy(message);
    // Also for a channel whose first page is still on its way.
    if (view(message.channel).loaded || view(message.channel).joining) book.add(message);
  };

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
    if (isForeground) {
      if (current) void join(current.id);
    } else if (hello.proto < 2) {
      return stop();
    }
    if (hello.proto >= 2) void marks.fetchUnread();
    marks.recompute();
  };

  const join = async (channel: string): Promise<void> => {
    stopJoinRetry();
    const own = ++joinSeq;
    const watch = book.watch(channel);
    setView(channel, { joining: true });
    const answer = await line.request('chat:join', { channel });
    watch.end();
    const isStale = own !== joinSeq || state.get().current !== channel || !isForeground;
    if (answer.ok && !isForeground && state.get().proto >= 2) line.emitQuiet('chat:leave', {});
    if (isStale) return setView(channel, { joining: false });
    if (!answer.ok) return failToJoin(channel, answer);
    joined = channel;
    const page = parseMessages(answer.messages).filter((message) => message.channel === channel);
    const before = view(channel);
    const hasMore = typeof answer.hasMore === 'boolean' ? answer.hasMore : isFullPage(answer.messages);
    // What has arrived since the question isn't in the answer, and must not look like a gap.
    const merged = mergeJoinPage(
      before.loaded ? before : { ...before, messages: before.messages.filter(({ local }) => local) },
      page,
      hasMore,
    );
    const messages = orderMessages(watch.catchUp(merged.messages));
    setView(channel, {
      messages: sending.absorbLanded(before.messages, messages, page),
      hasMore: merged.hasMore,
      loaded: true,
      joining: false,
      error: null,
    });
    sending.keepUnsent();
    if (marks.isViewing(channel)) marks.markRead(channel);
  };
  const failToJoin = (channel: string, answer: AckResult) => {
    const { code = 'unavailable', retryAfterMs } = answer;
    setView(channel, { joining: false, error: code });
    // The next hello joins again.
    if (code === 'offline' || !line.isRunning()) return;
    const wish = typeof retryAfterMs === 'number' && retryAfterMs > 0 ? retryAfterMs : line.nextDelay();
    stopJoinRetry = clock.after(Math.min(LONGEST_JOIN_WAIT_MS, wish), () => {
      if (isOnline() && isForeground && state.get().current === channel) void join(channel);
    });
  };

  const setAccount = (userId: string) => {
    if (userId === '' || userId === account) return;
    account = userId;
    state.change({ blocked: loadBlocked(deps, userId), isShut: false });
    marks.setAccount(userId);
  };

  function stop() {
    line.stop();
    stopJoinRetry();
    applyBan(null);
    marks.stop();
    sending.stop();
    cardRetryAt.clear();
    state.set(initialState(kept(state.get().isShut)));
  }

  const selectChannel = (id: string) => {
    if (!isJoinableChannel(state.get().channels.find((channel) => channel.id === id))) return;
    storage.write(CHANNEL_KEY, id);
    const { current } = state.get();
    const { error, joining, loaded } = view(id);
    const isSettled =
      error === null && (joining || (loaded && (joined === id || !isForeground || !isOnline())));
    if (current === id && isSettled) return;
    if (current !== id) {
      const { presence, people, typing } = state.get();
      state.change({
        current: id,
        presence: without(presence, current),
        people: without(people, current),
        typing: without(typing, current),
      });
    }
    if (isOnline() && isForeground) void join(id);
  };

  return {
    state,
    getState: () => state.get(),
    subscribe: (listener: (state: ChatState) => void) => state.subscribe(listener),
    unreadTotals: marks.unreadTotals,
    onMention: mentions.add,
    onBoardEvent: board.add,
    isRunning: line.isRunning,
    isForeground: () => isForeground,
    start: line.start,
    stop,
    retryNow: line.retryNow,
    nudge: line.nudge,
    comeBack: line.comeBack,
    refreshAuth: line.refreshAuth,
    setAccount,
    setForeground(on: boolean) {
      if (on === isForeground) return;
      isForeground = on;
      const { current, proto } = state.get();
      if (on) {
        if (isOnline() && current !== null) void join(current);
        return;
      }
      marks.setViewing(null);
      if (!line.isRunning()) return;
      if (proto < 2) return stop();
      const isIn = joined !== null || (current !== null && view(current).joining);
      if (isIn && isOnline()) {
        line.emitQuiet('chat:leave', {});
        joined = null;
        state.change({ presence: {}, people: {}, typing: {} });
      }
    },
    boardCall: async (name: string, payload: object): Promise<AckResult> =>
      /^(post|ticket):[A-Za-z]+$/.test(name) ? line.request(name, payload) : { ok: false, code: 'invalid' },

    selectChannel,
    openAt(channel: string, id: string) {
      selectChannel(channel);
      state.change({ jump: { channel, id, seq: ++jumpSeq } });
    },
    clearJump() {
      if (state.get().jump) state.change({ jump: null });
    },
    findMessage: book.find,
    /** Somebody reads further up: the list's top stays. */
    setReadingAbove: book.setReadingAbove,
    async loadOlder(): Promise<void> {
      const { current: channel } = state.get();
      if (channel === null) return;
      const { loaded, hasMore, loadingOlder, messages } = view(channel);
      const [oldest] = settledOf(messages);
      if (!loaded || !hasMore || loadingOlder || !oldest) return;
      const watch = book.watch(channel);
      setView(channel, { loadingOlder: true, olderError: null });
      const answer = await line.request('chat:history', { channel, before: oldest.id });
      watch.end();
      if (!answer.ok)
        return setView(channel, { loadingOlder: false, olderError: answer.code ?? 'unavailable' });
      const page = parseMessages(answer.messages).filter((message) => message.channel === channel);
      const now = view(channel).messages;
      const known = new Set(now.map(({ id }) => id));
      const older = watch.catchUp(page).filter(({ id }) => !known.has(id));
      setView(channel, {
        messages: orderMessages([...older, ...now]),
        // A page that brings nothing new would be asked for again and again.
        hasMore: isFullPage(answer.messages) && older.length > 0,
        loadingOlder: false,
      });
    },
    /** The card of a game that somebody has linked. */
    async requestCard(id: string): Promise<void> {
      const { proto, cards } = state.get();
      const known = cards[id];
      if (!isGameCardId(id) || proto < 2 || !isOnline()) return;
      if (known !== undefined && !(known === 'missing' && (cardRetryAt.get(id) ?? 0) <= clock.now())) return;
      state.change({ cards: { ...cards, [id]: 'loading' } });
      const answer = await line.request('chat:gameCard', { id });
      if (!answer.ok) {
        const isGone = answer.code === 'not-found' || answer.code === 'invalid';
        cardRetryAt.set(id, clock.now() + (isGone ? CARD_RETRY_MS.gone : CARD_RETRY_MS.other));
      }
      state.change({
        cards: { ...state.get().cards, [id]: answer.ok ? parseGameCard(id, answer) : 'missing' },
      });
    },

    setViewing: marks.setViewing,
    noteTyping: marks.noteTyping,
    sendGate: sending.sendGate,
    send: sending.send,
    retry: sending.retry,
    discard: sending.discard,
    canReply: sending.canReply,
    needsName: sending.needsName,
    canSetName: sending.canSetName,
    setName: sending.setName,
    canEdit: sending.canEdit,
    edit: sending.edit,
    canReact: sending.canReact,
    react: sending.react,
    ...moderation,
  };
}
export type CommunityClient = ReturnType<typeof createCommunityClient>;
