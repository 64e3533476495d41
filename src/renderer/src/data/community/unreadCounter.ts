import { asRecord, asList } from '../../../../shared/fields.ts';
import type { ChatConnection } from './chatConnection.ts';
import { type ChatContext, isJoinableChannel, type UnreadCounts } from './chatState.ts';
import { getConfirmedMessages } from './channelMessages.ts';
import { createListeners } from './createListeners.ts';
import { clipField, isoTimeOr, numericMessageId } from './chatProtocol.ts';

/** A message that mentions the streamer or replies to them. */
export interface MentionNotice {
  channel: string;
  id: string;
  from: string;
  fromId: string;
  snippet: string;
  kind: 'reply' | 'mention';
  at: string;
}

/** An unread message. `mention`: it mentions the streamer. */
interface UnreadEntry {
  userId: string;
  mention: boolean;
}
interface Totals {
  unread: number;
  mentions: number;
}

/** How many unread messages of a channel are read from the server's list. */
const MAX_LISTED_MESSAGES = 200;

/** Reads the stored read marks: the id of the last read message of each channel. Skips invalid entries. */
function loadMarks(text: string | null): Map<string, string> {
  try {
    const entries = Object.entries(asRecord(JSON.parse(text ?? 'null')));
    return new Map(
      entries.filter(
        (entry): entry is [string, string] =>
          /^[a-z0-9-]{1,24}$/.test(entry[0]) &&
          typeof entry[1] === 'string' &&
          numericMessageId(entry[1]) !== null,
      ),
    );
  } catch {
    return new Map();
  }
}

/**
 * Counts unread messages. For each channel, the id of the last message that the streamer has read is stored
 * as the channel's read mark. Newer messages of others are unread.
 */
export function createUnreadCounter(
  { state, clock, storage, getView, isOnline, isMe, isBlocked }: ChatContext,
  connection: Pick<ChatConnection, 'request'>,
) {
  const mentionListeners = createListeners<[MentionNotice]>();
  let accountId: string | null = null;
  let readMarks = new Map<string, string>();
  const unreadByChannel = new Map<string, Map<string, UnreadEntry>>();
  /** Channels with more unread messages than the server has listed. */
  const channelsWithMoreUnread = new Set<string>();
  let totals: Totals = { unread: 0, mentions: 0 };
  /** The channel that the streamer is looking at. */
  let viewedChannel: string | null = null;
  /** Ids of messages that were removed while `fetchUnread` waited for its response. */
  let idsRemovedDuringRequest: Set<string> | null = null;

  const isListed = (channel: string) => state.get().channels.some(({ id }) => id === channel);
  const getUnreadEntries = (channel: string) => {
    const entries = unreadByChannel.get(channel) ?? new Map<string, UnreadEntry>();
    unreadByChannel.set(channel, entries);
    return entries;
  };
  const isNewerThanReadMark = (channel: string, id: string) => {
    const number = numericMessageId(id);
    return number !== null && number > Number(readMarks.get(channel) ?? -1);
  };
  const saveReadMarks = () => {
    if (accountId !== null)
      storage.write(`zl-community-read:${accountId}`, JSON.stringify(Object.fromEntries(readMarks)));
  };

  /**
   * The number of unread messages and mentions in each channel. Updated with each message: counting tens of
   * thousands again would take too long.
   */
  const countsByChannel = new Map<string, { count: number; mentions: number }>();
  const getChannelCounts = (channel: string) => countsByChannel.get(channel) ?? { count: 0, mentions: 0 };
  const addToCounts = (channel: string, { userId, mention }: UnreadEntry, change: 1 | -1) => {
    if (isMe(userId) || isBlocked(userId)) return;
    const { count, mentions } = getChannelCounts(channel);
    countsByChannel.set(channel, { count: count + change, mentions: mentions + (mention ? change : 0) });
  };
  const updateCounts = () => {
    const counts = state.get().channels.map(({ id }): [string, UnreadCounts] => {
      const { count, mentions } = getChannelCounts(id);
      return [id, { count, mentions, capped: count > 0 && channelsWithMoreUnread.has(id) }];
    });
    const sum = (getCount: (counts: UnreadCounts) => number) =>
      counts.reduce((total, [, each]) => total + getCount(each), 0);
    const nextTotals = {
      unread: sum(({ count }) => count),
      mentions: sum(({ mentions }) => mentions),
    };
    if (nextTotals.unread !== totals.unread || nextTotals.mentions !== totals.mentions) totals = nextTotals;
    const unread = Object.fromEntries(counts);
    if (JSON.stringify(unread) !== JSON.stringify(state.get().unread)) state.change({ unread });
  };
  /** Counts all messages again. Needed when a user was blocked or many messages have changed. */
  const recompute = () => {
    countsByChannel.clear();
    for (const [channel, entries] of unreadByChannel)
      for (const entry of entries.values()) addToCounts(channel, entry, 1);
    updateCounts();
  };
  const removeEntry = (channel: string, id: string): boolean => {
    const entry = unreadByChannel.get(channel)?.get(id);
    if (!entry) return false;
    addToCounts(channel, entry, -1);
    return getUnreadEntries(channel).delete(id);
  };

  /** Marks a message and all older ones as read. */
  const advanceMark = (channel: string, id: string) => {
    const number = numericMessageId(id);
    if (number === null) return;
    if (isNewerThanReadMark(channel, id)) {
      readMarks.set(channel, id);
      saveReadMarks();
    }
    for (const unreadId of getUnreadEntries(channel).keys()) {
      if ((numericMessageId(unreadId) ?? Infinity) <= number) removeEntry(channel, unreadId);
    }
    channelsWithMoreUnread.delete(channel);
    updateCounts();
  };
  /** Marks all messages of a channel as read. */
  const markRead = (channel: string) => {
    const ids = [
      ...getConfirmedMessages(getView(channel).messages).map(({ id }) => id),
      ...getUnreadEntries(channel).keys(),
    ];
    const newestNumber = ids.reduce((highest, id) => Math.max(highest, numericMessageId(id) ?? -1), -1);
    if (newestNumber >= 0) return advanceMark(channel, String(newestNumber));
    if (channelsWithMoreUnread.delete(channel)) updateCounts();
  };
  /** Counts a new message, unless the streamer is looking at its channel. */
  const noteArrival = (channel: string, id: string, userId: string, mention = false) => {
    if (!isListed(channel)) return;
    if (isMe(userId) || viewedChannel === channel) return advanceMark(channel, id);
    if (!isNewerThanReadMark(channel, id)) return;
    const knownEntry = getUnreadEntries(channel).get(id);
    if (knownEntry && (knownEntry.mention || !mention)) return;
    const entry = { userId: knownEntry?.userId || userId, mention };
    removeEntry(channel, id);
    getUnreadEntries(channel).set(id, entry);
    addToCounts(channel, entry, 1);
    updateCounts();
  };
  const forgetMessage = (id: string) => {
    idsRemovedDuringRequest?.add(id);
    for (const channel of unreadByChannel.keys()) if (removeEntry(channel, id)) return updateCounts();
  };

  const setViewing = (channel: string | null) => {
    viewedChannel = channel;
    // If there is no connection, the page can't show the newest messages yet. They are marked as read when
    // the client is connected again.
    if (channel !== null && isOnline()) markRead(channel);
  };

  return {
    pageApi: { setViewing, unreadTotals: () => totals, onMention: mentionListeners.add },
    recompute,
    markRead,
    advanceMark,
    noteArrival,
    forget: forgetMessage,
    isViewing: (channel: string) => viewedChannel === channel,
    setViewing,
    setAccount(userId: string) {
      accountId = userId;
      readMarks = loadMarks(storage.read(`zl-community-read:${userId}`));
      unreadByChannel.clear();
      channelsWithMoreUnread.clear();
      recompute();
    },
    /**
     * Marks the newest message as read in each channel without a read mark. So new users start without unread
     * messages.
     */
    addMissingMarks(newestIds: ReadonlyMap<string, string>) {
      const newChannels = [...newestIds].filter(([channel]) => isListed(channel) && !readMarks.has(channel));
      for (const [channel, id] of newChannels) readMarks.set(channel, id);
      if (newChannels.length > 0) saveReadMarks();
    },
    /** Loads the messages after each channel's read mark. */
    async fetchUnread() {
      const readMarksByChannel = Object.fromEntries([...readMarks].filter(([channel]) => isListed(channel)));
      if (Object.keys(readMarksByChannel).length === 0) return;
      const idsBefore = new Map(
        [...unreadByChannel].map(([channel, entries]) => [channel, new Set(entries.keys())]),
      );
      const removedIds = new Set<string>();
      idsRemovedDuringRequest = removedIds;
      const response = await connection.request('chat:unread', { since: readMarksByChannel });
      if (idsRemovedDuringRequest === removedIds) idsRemovedDuringRequest = null;
      if (!response.ok) return;
      for (const [channel, raw] of Object.entries(asRecord(response.channels))) {
        if (!isListed(channel)) continue;
        const { messages, more: hasMore } = asRecord(raw);
        // Keep messages that have arrived since the request: the response may not contain them.
        const arrivedEntries = [...getUnreadEntries(channel)].filter(
          ([id]) => !idsBefore.get(channel)?.has(id),
        );
        const listedEntries = asList(messages)
          .slice(0, MAX_LISTED_MESSAGES)
          .flatMap((entry): [string, UnreadEntry][] => {
            const { id: rawId, userId: rawUser, mention } = asRecord(entry);
            const [id, userId] = [clipField(rawId, 30), clipField(rawUser, 100)];
            const isUnread =
              userId !== '' && !isMe(userId) && isNewerThanReadMark(channel, id) && !removedIds.has(id);
            return isUnread ? [[id, { userId, mention: mention === true }]] : [];
          });
        unreadByChannel.set(channel, new Map([...listedEntries, ...arrivedEntries]));
        if (hasMore === true) channelsWithMoreUnread.add(channel);
        else channelsWithMoreUnread.delete(channel);
        if (viewedChannel === channel) markRead(channel);
      }
      recompute();
    },
    stop() {
      unreadByChannel.clear();
      countsByChannel.clear();
      channelsWithMoreUnread.clear();
      viewedChannel = null;
      totals = { unread: 0, mentions: 0 };
    },
    events: {
      'chat:activity'(raw: unknown) {
        const { channel: rawChannel, id: rawId, userId, deleted } = asRecord(raw);
        const [channel, id] = [clipField(rawChannel, 60), clipField(rawId, 30)];
        if (channel === '' || id === '') return;
        if (deleted === true) return forgetMessage(id);
        if (isJoinableChannel(state.get().channels.find((listedChannel) => listedChannel.id === channel))) {
          noteArrival(channel, id, clipField(userId, 100));
        }
      },
      'chat:mention'(raw: unknown) {
        const fields = asRecord(raw);
        const [channel, id, fromId] = [
          clipField(fields.channel, 60),
          clipField(fields.id, 30),
          clipField(fields.fromId, 100),
        ];
        if (id === '' || !isListed(channel) || isBlocked(fromId)) return;
        if (viewedChannel === channel || !isNewerThanReadMark(channel, id)) return;
        noteArrival(channel, id, fromId, true);
        mentionListeners.notify({
          channel,
          id,
          fromId,
          from: clipField(fields.from, 80) || '?',
          snippet: clipField(fields.snippet, 300),
          kind: fields.kind === 'reply' ? 'reply' : 'mention',
          at: isoTimeOr(fields.at, new Date(clock.now()).toISOString()),
        });
      },
    },
  };
}
export type UnreadCounter = ReturnType<typeof createUnreadCounter>;
