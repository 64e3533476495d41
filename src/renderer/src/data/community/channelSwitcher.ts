import {
  isMessagePageFull,
  type ChannelMessageStore,
  mergeJoinPage,
  orderMessages,
  getConfirmedMessages,
} from './channelMessages.ts';
import type { ChatConnection } from './chatConnection.ts';
import type { ChatSending } from './chatSending.ts';
import { type ChatContext, isJoinableChannel, omitKey } from './chatState.ts';
import { type AckResult, parseChatMessages } from './chatProtocol.ts';
import type { UnreadCounter } from './unreadCounter.ts';

export const CURRENT_CHANNEL_KEY = 'zl-community-channel';
const MAX_JOIN_WAIT_MS = 60_000;

/**
 * Selects a channel. While a page shows the community, the client joins the selected channel and receives its
 * messages.
 *
 * `stopClient` ends the connection. It is called when the last page closes, but only for servers with a
 * protocol older than version 2: these send nothing without a joined channel.
 */
export function createChannelSwitcher(
  { state, clock, storage, getView, setView, isOnline }: ChatContext,
  {
    connection,
    channelMessages,
    unreadCounter,
    sending,
    stopClient,
  }: {
    connection: ChatConnection;
    channelMessages: ChannelMessageStore;
    unreadCounter: UnreadCounter;
    sending: ChatSending;
    stopClient(): void;
  },
) {
  let isForeground = true;
  /** The channel that the connection has joined. */
  let joinedChannel: string | null = null;
  /** The number of the last attempt to join. Responses to older attempts are ignored. */
  let joinSeq = 0;
  /** The number of the last jump to a message. */
  let jumpSeq = 0;
  let stopJoinRetry = () => {};

  const join = async (channel: string): Promise<void> => {
    stopJoinRetry();
    const joinNumber = ++joinSeq;
    const recording = channelMessages.recordChangesWhileLoading(channel);
    setView(channel, { joining: true });
    const response = await connection.request('chat:join', { channel });
    recording.stop();
    const isStale = joinNumber !== joinSeq || state.get().current !== channel || !isForeground;
    if (response.ok && !isForeground && state.get().proto >= 2) connection.emitQuiet('chat:leave', {});
    if (isStale) return setView(channel, { joining: false });
    if (!response.ok) return handleJoinFailure(channel, response);
    joinedChannel = channel;
    const latestMessages = parseChatMessages(response.messages).filter(
      (message) => message.channel === channel,
    );
    const previousView = getView(channel);
    const hasMore =
      typeof response.hasMore === 'boolean' ? response.hasMore : isMessagePageFull(response.messages);
    // When a channel is loaded for the first time, leave out the messages that have arrived since the
    // request. Otherwise they would look like old messages with a gap behind them. `reapplyChanges` adds
    // them again below.
    const mergedView = mergeJoinPage(
      previousView.loaded
        ? previousView
        : { ...previousView, messages: previousView.messages.filter(({ local }) => local) },
      latestMessages,
      hasMore,
    );
    const messages = orderMessages(recording.reapplyChanges(mergedView.messages));
    setView(channel, {
      messages: sending.removeConfirmedMessages(previousView.messages, messages, latestMessages),
      hasMore: mergedView.hasMore,
      loaded: true,
      joining: false,
      error: null,
    });
    sending.storeLocalMessages();
    if (unreadCounter.isViewing(channel)) unreadCounter.markRead(channel);
  };
  const handleJoinFailure = (channel: string, response: AckResult) => {
    const { code = 'unavailable', retryAfterMs } = response;
    setView(channel, { joining: false, error: code });
    // If there is no connection, don't try again: the client joins the channel as soon as it is connected.
    if (code === 'offline' || !connection.isRunning()) return;
    const retryMs =
      typeof retryAfterMs === 'number' && retryAfterMs > 0 ? retryAfterMs : connection.getNextRetryDelayMs();
    stopJoinRetry = clock.after(Math.min(MAX_JOIN_WAIT_MS, retryMs), () => {
      if (isOnline() && isForeground && state.get().current === channel) void join(channel);
    });
  };

  const selectChannel = (id: string) => {
    if (!isJoinableChannel(state.get().channels.find((channel) => channel.id === id))) return;
    storage.write(CURRENT_CHANNEL_KEY, id);
    const { current } = state.get();
    const { error, joining, loaded } = getView(id);
    const isAlreadyShown =
      error === null && (joining || (loaded && (joinedChannel === id || !isForeground || !isOnline())));
    if (current === id && isAlreadyShown) return;
    if (current !== id) {
      const { presence, people, typing } = state.get();
      state.change({
        current: id,
        presence: omitKey(presence, current),
        people: omitKey(people, current),
        typing: omitKey(typing, current),
      });
    }
    if (isOnline() && isForeground) void join(id);
  };

  return {
    join,
    getJoinedChannel: () => joinedChannel,
    markChannelLeft: () => void (joinedChannel = null),
    isForeground: () => isForeground,
    stop: () => stopJoinRetry(),
    pageApi: {
      isForeground: () => isForeground,
      setForeground(isNowForeground: boolean) {
        if (isNowForeground === isForeground) return;
        isForeground = isNowForeground;
        const { current, proto } = state.get();
        if (isNowForeground) {
          if (isOnline() && current !== null) void join(current);
          return;
        }
        unreadCounter.setViewing(null);
        if (!connection.isRunning()) return;
        if (proto < 2) return stopClient();
        const isInChannel = joinedChannel !== null || (current !== null && getView(current).joining);
        if (isInChannel && isOnline()) {
          connection.emitQuiet('chat:leave', {});
          joinedChannel = null;
          state.change({ presence: {}, people: {}, typing: {} });
        }
      },
      selectChannel,
      openAt(channel: string, id: string) {
        selectChannel(channel);
        state.change({ jump: { channel, id, seq: ++jumpSeq } });
      },
      clearJump() {
        if (state.get().jump) state.change({ jump: null });
      },
      async loadOlder(): Promise<void> {
        const { current: channel } = state.get();
        if (channel === null) return;
        const { loaded, hasMore, loadingOlder, messages } = getView(channel);
        const [oldest] = getConfirmedMessages(messages);
        if (!loaded || !hasMore || loadingOlder || !oldest) return;
        const recording = channelMessages.recordChangesWhileLoading(channel);
        setView(channel, { loadingOlder: true, olderError: null });
        const response = await connection.request('chat:history', { channel, before: oldest.id });
        recording.stop();
        if (!response.ok)
          return setView(channel, { loadingOlder: false, olderError: response.code ?? 'unavailable' });
        const receivedMessages = parseChatMessages(response.messages).filter(
          (message) => message.channel === channel,
        );
        const currentMessages = getView(channel).messages;
        const knownIds = new Set(currentMessages.map(({ id }) => id));
        const olderMessages = recording
          .reapplyChanges(receivedMessages)
          .filter(({ id }) => !knownIds.has(id));
        setView(channel, {
          messages: orderMessages([...olderMessages, ...currentMessages]),
          // If the page contained no new message, don't request more: the same page would be loaded again and
          // again.
          hasMore: isMessagePageFull(response.messages) && olderMessages.length > 0,
          loadingOlder: false,
        });
      },
    },
  };
}
