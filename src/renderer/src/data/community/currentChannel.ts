/*
 * Keeps the server's idea of which channel this connection is in matched to what the streamer
 * sees. Selecting a channel or coming to the foreground leads to `join`, which requests a page of
 * messages, merges it with those already held and writes the result to the channel's view. Going
 * to the background leaves the channel or, below protocol 2, parks the connection. Requests
 * overlap with events and with each other, so a sequence number marks outdated joins and a watch
 * on the book records changes made meanwhile. A failed join is repeated by a timer, and
 * `loadOlder` extends the list backwards.
 */
import {
  isFullPage,
  type ChannelMessages,
  mergeJoinPage,
  orderMessages,
  getConfirmedMessages,
} from './channelMessages.ts';
import type { ChatConnection } from './chatConnection.ts';
import type { ChatSending } from './chatSending.ts';
import { type ChatCore, isJoinableChannel, withoutKey } from './chatState.ts';
import { type AckResult, parseChatMessages } from './chatProtocol.ts';
import type { UnreadMarks } from './unreadMarks.ts';

export const CURRENT_CHANNEL_KEY = 'zl-community-channel';
const LONGEST_JOIN_WAIT_MS = 60_000;

/**
 * The channel that shows: the server has this connection in it while somebody looks, and sends its messages. `park`:
 * the server can't do without one, so nobody looking ends the connection.
 */
export function createCurrentChannel(
  { state, clock, storage, view, setView, isOnline }: ChatCore,
  {
    line,
    book,
    marks,
    sending,
    park,
  }: { line: ChatConnection; book: ChannelMessages; marks: UnreadMarks; sending: ChatSending; park(): void },
) {
  let isForeground = true;
  /** The one that the server has this connection in. */
  let joined: string | null = null;
  // Numbers each join. If joining A takes 1 and then joining B takes 2, the answer for A finds 1
  // !== 2 and its page is dropped.
  let joinSeq = 0;
  let jumpSeq = 0;
  let stopJoinRetry = () => {};

  const join = async (channel: string): Promise<void> => {
    stopJoinRetry();
    const own = ++joinSeq;
    // The watch must start before the request is sent, or changes that arrive before the answer
    // would be lost. It ends before the first return below, so no path leaves it running.
    const watch = book.watch(channel);
    setView(channel, { joining: true });
    const answer = await line.request('chat:join', { channel });
    watch.end();
    const isStale = own !== joinSeq || state.get().current !== channel || !isForeground;
    // The page may have gone to the background while the join was on its way. The server has now
    // accepted the join, so it has to be told to leave again.
    if (answer.ok && !isForeground && state.get().proto >= 2) line.emitQuiet('chat:leave', {});
    if (isStale) return setView(channel, { joining: false });
    if (!answer.ok) return failToJoin(channel, answer);
    joined = channel;
    const page = parseChatMessages(answer.messages).filter((message) => message.channel === channel);
    const before = view(channel);
    // An answer without a boolean `hasMore` is judged by whether its page is full.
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
    // A positive wait from the server wins over the connection's own delay, and both are capped:
    // 5_000 stays 5_000, but 90_000 becomes 60_000.
    const wish = typeof retryAfterMs === 'number' && retryAfterMs > 0 ? retryAfterMs : line.nextDelay();
    // The timer's cancel function replaces the previous one, so the next `join` or `stop` ends
    // this retry. The conditions are checked again when it fires, because the channel or the
    // foreground may have changed.
    stopJoinRetry = clock.after(Math.min(LONGEST_JOIN_WAIT_MS, wish), () => {
      if (isOnline() && isForeground && state.get().current === channel) void join(channel);
    });
  };

  const selectChannel = (id: string) => {
    if (!isJoinableChannel(state.get().channels.find((channel) => channel.id === id))) return;
    storage.write(CURRENT_CHANNEL_KEY, id);
    const { current } = state.get();
    const { error, joining, loaded } = view(id);
    // Selecting the current channel again does nothing while it is settled. After an error it
    // isn't, so the same click works as a retry.
    const isSettled =
      error === null && (joining || (loaded && (joined === id || !isForeground || !isOnline())));
    if (current === id && isSettled) return;
    if (current !== id) {
      const { presence, people, typing } = state.get();
      state.change({
        current: id,
        presence: withoutKey(presence, current),
        people: withoutKey(people, current),
        typing: withoutKey(typing, current),
      });
    }
    if (isOnline() && isForeground) void join(id);
  };

  return {
    join,
    joined: () => joined,
    left: () => void (joined = null),
    isForeground: () => isForeground,
    stop: () => stopJoinRetry(),
    forPages: {
      isForeground: () => isForeground,
      setForeground(on: boolean) {
        if (on === isForeground) return;
        isForeground = on;
        const { current, proto } = state.get();
        if (on) {
          if (isOnline() && current !== null) void join(current);
          return;
        }
        // Comes before the early returns below, so that no channel counts as being viewed in the
        // background, whichever way the connection is handled.
        marks.setViewing(null);
        if (!line.isRunning()) return;
        if (proto < 2) return park();
        // A join still on its way counts too, because the server may already have carried it out.
        const isIn = joined !== null || (current !== null && view(current).joining);
        if (isIn && isOnline()) {
          line.emitQuiet('chat:leave', {});
          joined = null;
          state.change({ presence: {}, people: {}, typing: {} });
        }
      },
      selectChannel,
      openAt(channel: string, id: string) {
        selectChannel(channel);
        // The growing `seq` makes a second jump to the same message differ from the first.
        state.change({ jump: { channel, id, seq: ++jumpSeq } });
      },
      clearJump() {
        if (state.get().jump) state.change({ jump: null });
      },
      async loadOlder(): Promise<void> {
        const { current: channel } = state.get();
        if (channel === null) return;
        const { loaded, hasMore, loadingOlder, messages } = view(channel);
        // The first confirmed message serves as the cursor for the request, so the list has to
        // stay in order.
        const [oldest] = getConfirmedMessages(messages);
        if (!loaded || !hasMore || loadingOlder || !oldest) return;
        const watch = book.watch(channel);
        setView(channel, { loadingOlder: true, olderError: null });
        const answer = await line.request('chat:history', { channel, before: oldest.id });
        watch.end();
        if (!answer.ok)
          return setView(channel, { loadingOlder: false, olderError: answer.code ?? 'unavailable' });
        const page = parseChatMessages(answer.messages).filter((message) => message.channel === channel);
        // The view is read again because messages may have arrived during the request. Ids that
        // are already in the list are then dropped from the older page, so no message is added
        // twice.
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
    },
  };
}
