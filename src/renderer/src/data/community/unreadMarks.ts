import { fieldsOf, listOf } from '../../../../shared/fields.ts';
import type { ChatConnection } from './chatConnection.ts';
import { type ChatCore, isJoinableChannel, type UnreadCounts } from './chatState.ts';
import { getConfirmedMessages } from './channelMessages.ts';
import { createListeners } from './createListeners.ts';
import { clipField, isoTimeOr, numericMessageId } from './chatProtocol.ts';

export interface MentionNotice {
  channel: string;
  id: string;
  from: string;
  fromId: string;
  snippet: string;
  kind: 'reply' | 'mention';
  at: string;
}

interface UnreadEntry {
  userId: string;
  mention: boolean;
}
interface Totals {
  unread: number;
  mentions: number;
}

const MOST_LISTED = 200;

function loadMarks(text: string | null): Map<string, string> {
  try {
    const marks = Object.entries(fieldsOf(JSON.parse(text ?? 'null')));
    return new Map(
      marks.filter(
        (mark): mark is [string, string] =>
          /^[a-z0-9-]{1,24}$/.test(mark[0]) &&
          typeof mark[1] === 'string' &&
          numericMessageId(mark[1]) !== null,
      ),
    );
  } catch {
    return new Map();
  }
}

/** What the streamer hasn't read. */
export function createUnreadMarks(
  { state, clock, storage, view, isOnline, isMe, isBlocked }: ChatCore,
  line: Pick<ChatConnection, 'request'>,
) {
  const mentions = createListeners<[MentionNotice]>();
  let account: string | null = null;
  let marks = new Map<string, string>();
  const sets = new Map<string, Map<string, UnreadEntry>>();
  const more = new Set<string>();
  let totals: Totals = { unread: 0, mentions: 0 };
  let viewing: string | null = null;
  /** Messages that were removed while the server was asked. */
  let goneMeanwhile: Set<string> | null = null;

  const isListed = (channel: string) => state.get().channels.some(({ id }) => id === channel);
  const setOf = (channel: string) => {
    const known = sets.get(channel) ?? new Map<string, UnreadEntry>();
    sets.set(channel, known);
    return known;
  };
  const isAfterMark = (channel: string, id: string) => {
    const number = numericMessageId(id);
    return number !== null && number > Number(marks.get(channel) ?? -1);
  };
  const save = () => {
    if (account !== null)
      storage.write(`zl-community-read:${account}`, JSON.stringify(Object.fromEntries(marks)));
  };

  /** How many of a channel count. Kept with each message: a busy evening brings tens of thousands. */
  const tallies = new Map<string, { count: number; mentions: number }>();
  const tallyOf = (channel: string) => tallies.get(channel) ?? { count: 0, mentions: 0 };
  const tally = (channel: string, { userId, mention }: UnreadEntry, by: 1 | -1) => {
    if (isMe(userId) || isBlocked(userId)) return;
    const { count, mentions } = tallyOf(channel);
    tallies.set(channel, { count: count + by, mentions: mentions + (mention ? by : 0) });
  };
  const tell = () => {
    const counts = state.get().channels.map(({ id }): [string, UnreadCounts] => {
      const { count, mentions } = tallyOf(id);
      return [id, { count, mentions, capped: count > 0 && more.has(id) }];
    });
    const sum = (pick: (counts: UnreadCounts) => number) =>
      counts.reduce((total, [, each]) => total + pick(each), 0);
    const next = { unread: sum(({ count }) => count), mentions: sum(({ mentions }) => mentions) };
    if (next.unread !== totals.unread || next.mentions !== totals.mentions) totals = next;
    const unread = Object.fromEntries(counts);
    if (JSON.stringify(unread) !== JSON.stringify(state.get().unread)) state.change({ unread });
  };
  /** After a change of who counts, or of many messages at once. */
  const recompute = () => {
    tallies.clear();
    for (const [channel, set] of sets) for (const entry of set.values()) tally(channel, entry, 1);
    tell();
  };
  const drop = (channel: string, id: string): boolean => {
    const entry = sets.get(channel)?.get(id);
    if (!entry) return false;
    tally(channel, entry, -1);
    return setOf(channel).delete(id);
  };

  const advanceMark = (channel: string, id: string) => {
    const number = numericMessageId(id);
    if (number === null) return;
    if (isAfterMark(channel, id)) {
      marks.set(channel, id);
      save();
    }
    for (const known of setOf(channel).keys()) {
      if ((numericMessageId(known) ?? Infinity) <= number) drop(channel, known);
    }
    more.delete(channel);
    tell();
  };
  const markRead = (channel: string) => {
    const ids = [
      ...getConfirmedMessages(view(channel).messages).map(({ id }) => id),
      ...setOf(channel).keys(),
    ];
    const newest = ids.reduce((most, id) => Math.max(most, numericMessageId(id) ?? -1), -1);
    if (newest >= 0) return advanceMark(channel, String(newest));
    if (more.delete(channel)) tell();
  };
  const noteArrival = (channel: string, id: string, userId: string, mention = false) => {
    if (!isListed(channel)) return;
    if (isMe(userId) || viewing === channel) return advanceMark(channel, id);
    if (!isAfterMark(channel, id)) return;
    const known = setOf(channel).get(id);
    if (known && (known.mention || !mention)) return;
    const entry = { userId: known?.userId || userId, mention };
    drop(channel, id);
    setOf(channel).set(id, entry);
    tally(channel, entry, 1);
    tell();
  };
  const forget = (id: string) => {
    goneMeanwhile?.add(id);
    for (const channel of sets.keys()) if (drop(channel, id)) return tell();
  };

  const setViewing = (channel: string | null) => {
    viewing = channel;
    // Without a connection the new messages aren't there to be read: the next one tells.
    if (channel !== null && isOnline()) markRead(channel);
  };

  return {
    forPages: { setViewing, unreadTotals: () => totals, onMention: mentions.add },
    recompute,
    markRead,
    advanceMark,
    noteArrival,
    forget,
    isViewing: (channel: string) => viewing === channel,
    setViewing,
    setAccount(userId: string) {
      account = userId;
      marks = loadMarks(storage.read(`zl-community-read:${userId}`));
      sets.clear();
      more.clear();
      recompute();
    },
    /** The first visit starts with nothing unread. */
    seed(last: ReadonlyMap<string, string>) {
      const fresh = [...last].filter(([channel]) => isListed(channel) && !marks.has(channel));
      for (const [channel, id] of fresh) marks.set(channel, id);
      if (fresh.length > 0) save();
    },
    async fetchUnread() {
      const since = Object.fromEntries([...marks].filter(([channel]) => isListed(channel)));
      if (Object.keys(since).length === 0) return;
      const before = new Map([...sets].map(([channel, set]) => [channel, new Set(set.keys())]));
      const gone = new Set<string>();
      goneMeanwhile = gone;
      const answer = await line.request('chat:unread', { since });
      if (goneMeanwhile === gone) goneMeanwhile = null;
      if (!answer.ok) return;
      for (const [channel, raw] of Object.entries(fieldsOf(answer.channels))) {
        if (!isListed(channel)) continue;
        const { messages, more: hasMore } = fieldsOf(raw);
        // What has come since the question is newer than the answer.
        const arrived = [...setOf(channel)].filter(([id]) => !before.get(channel)?.has(id));
        const listed = listOf(messages)
          .slice(0, MOST_LISTED)
          .flatMap((entry): [string, UnreadEntry][] => {
            const { id: rawId, userId: rawUser, mention } = fieldsOf(entry);
            const [id, userId] = [clipField(rawId, 30), clipField(rawUser, 100)];
            const counts = userId !== '' && !isMe(userId) && isAfterMark(channel, id) && !gone.has(id);
            return counts ? [[id, { userId, mention: mention === true }]] : [];
          });
        sets.set(channel, new Map([...listed, ...arrived]));
        if (hasMore === true) more.add(channel);
        else more.delete(channel);
        if (viewing === channel) markRead(channel);
      }
      recompute();
    },
    stop() {
      sets.clear();
      tallies.clear();
      more.clear();
      viewing = null;
      totals = { unread: 0, mentions: 0 };
    },
    events: {
      'chat:activity'(raw: unknown) {
        const { channel: rawChannel, id: rawId, userId, deleted } = fieldsOf(raw);
        const [channel, id] = [clipField(rawChannel, 60), clipField(rawId, 30)];
        if (channel === '' || id === '') return;
        if (deleted === true) return forget(id);
        if (isJoinableChannel(state.get().channels.find((known) => known.id === channel))) {
          noteArrival(channel, id, clipField(userId, 100));
        }
      },
      'chat:mention'(raw: unknown) {
        const told = fieldsOf(raw);
        const [channel, id, fromId] = [
          clipField(told.channel, 60),
          clipField(told.id, 30),
          clipField(told.fromId, 100),
        ];
        if (id === '' || !isListed(channel) || isBlocked(fromId)) return;
        if (viewing === channel || !isAfterMark(channel, id)) return;
        noteArrival(channel, id, fromId, true);
        mentions.notify({
          channel,
          id,
          fromId,
          from: clipField(told.from, 80) || '?',
          snippet: clipField(told.snippet, 300),
          kind: told.kind === 'reply' ? 'reply' : 'mention',
          at: isoTimeOr(told.at, new Date(clock.now()).toISOString()),
        });
      },
    },
  };
}
export type UnreadMarks = ReturnType<typeof createUnreadMarks>;
