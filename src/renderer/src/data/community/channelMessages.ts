import { asList } from '../../../../shared/fields.ts';
import { type ChannelView, type ChatContext } from './chatState.ts';
import { quotePreview } from './chatText.ts';
import type { ChatMessage, ChatReply } from './chatProtocol.ts';

const MAX_CONFIRMED_MESSAGES = 1_000;
const PAGE_SIZE = 50;
/**
 * Whether a page of messages is full, so that the server may have more. Counts all entries of the response,
 * even those that can't be read.
 */
export const isMessagePageFull = (rawMessages: unknown): boolean => asList(rawMessages).length >= PAGE_SIZE;

export const messageTime = ({ at }: Pick<ChatMessage, 'at'>): number => Date.parse(at) || 0;
const isConfirmed = ({ local }: ChatMessage) => local === undefined;
export const getConfirmedMessages = (messages: readonly ChatMessage[]) => messages.filter(isConfirmed);
/** The messages that are still being sent or have failed. */
export const getUnconfirmedMessages = (messages: readonly ChatMessage[]) =>
  messages.filter((message) => !isConfirmed(message));

const compareMessages = (first: ChatMessage, second: ChatMessage) =>
  messageTime(first) - messageTime(second) || (first.id < second.id ? -1 : Number(first.id > second.id));

/** Sorts confirmed messages by time. Messages that are still being sent come last. */
export const orderMessages = (messages: readonly ChatMessage[]): ChatMessage[] => [
  ...getConfirmedMessages(messages).toSorted(compareMessages),
  ...getUnconfirmedMessages(messages),
];

/**
 * Inserts a confirmed message at the position that its time requires. Searches from the end, because the
 * message is nearly always the newest.
 */
function insertMessage(messages: readonly ChatMessage[], message: ChatMessage): ChatMessage[] {
  const previousIndex = messages.findLastIndex(
    (other) => isConfirmed(other) && compareMessages(other, message) <= 0,
  );
  return messages.toSpliced(previousIndex + 1, 0, message);
}

/**
 * Called when the client has joined a channel. Adds the channel's latest messages, which the server has sent,
 * to those that the client already had.
 * Example: the client has messages 1 to 50, and the server sends 60 to 110. Some in between may be missing,
 * so 1 to 50 are removed. They are loaded again when the streamer scrolls up.
 */
export function mergeJoinPage(
  { messages, hasMore }: Pick<ChannelView, 'messages' | 'hasMore'>,
  latestMessagesAtJoin: readonly ChatMessage[],
  serverMayHaveOlderMessages: boolean,
): Pick<ChannelView, 'messages' | 'hasMore'> {
  const unconfirmedMessages = getUnconfirmedMessages(messages);
  const knownMessages = getConfirmedMessages(messages);
  const sortedLatestMessages = orderMessages(latestMessagesAtJoin);
  if (!serverMayHaveOlderMessages)
    return { messages: [...sortedLatestMessages, ...unconfirmedMessages], hasMore: false };
  const [oldestLatestMessage] = sortedLatestMessages;
  const newestKnownMessage = knownMessages.at(-1);
  // To load older messages, the client needs the id of its oldest message. So `hasMore` is only true if the
  // server has sent any.
  if (!newestKnownMessage)
    return {
      messages: [...sortedLatestMessages, ...unconfirmedMessages],
      hasMore: oldestLatestMessage !== undefined,
    };
  if (!oldestLatestMessage) return { messages, hasMore };
  if (messageTime(oldestLatestMessage) > messageTime(newestKnownMessage))
    return { messages: [...sortedLatestMessages, ...unconfirmedMessages], hasMore: true };
  const ids = new Set(sortedLatestMessages.map(({ id }) => id));
  const olderMessages = knownMessages.filter(
    (message) => messageTime(message) < messageTime(oldestLatestMessage) && !ids.has(message.id),
  );
  return {
    messages: [...olderMessages, ...sortedLatestMessages, ...unconfirmedMessages],
    hasMore: olderMessages.length === 0 || hasMore,
  };
}

/** Keeps the newest 1,000 confirmed messages. */
function capMessages(
  view: Pick<ChannelView, 'messages' | 'hasMore'>,
): Pick<ChannelView, 'messages' | 'hasMore'> {
  const confirmed = getConfirmedMessages(view.messages);
  if (confirmed.length <= MAX_CONFIRMED_MESSAGES) return view;
  return {
    messages: [...confirmed.slice(-MAX_CONFIRMED_MESSAGES), ...getUnconfirmedMessages(view.messages)],
    hasMore: true,
  };
}

/** Returns the changed list, or the same list if nothing has changed. */
type MessagesChange = (messages: readonly ChatMessage[]) => readonly ChatMessage[];

/** Applies `change` to the matching messages. Returns the same list if there are none. */
const mapMatching = (
  messages: readonly ChatMessage[],
  isMatch: (message: ChatMessage) => boolean,
  change: (message: ChatMessage) => ChatMessage,
) =>
  messages.some(isMatch)
    ? messages.map((message) => (isMatch(message) ? change(message) : message))
    : messages;

export interface ChannelMessageStore {
  find(id: string): ChatMessage | null;
  changeFields(id: string, patch: (message: ChatMessage) => Partial<ChatMessage>): void;
  add(message: ChatMessage): void;
  applyEditedText(id: string, text: string, editedAt: string): void;
  remove(id: string): void;
  /**
   * While the streamer reads older messages, none are removed from the start of the list: otherwise, the list
   * would jump.
   */
  setReadingOlderMessages(isReading: boolean): void;
  /**
   * Records all changes to a channel while a request for its messages is running. The response may be older
   * than these changes, so `reapplyChanges` applies them to the messages that it contains.
   */
  recordChangesWhileLoading(channel: string): { reapplyChanges: MessagesChange; stop(): void };
}

/** Changes the messages of all channels that were opened. */
export function createChannelMessageStore({ state, getView, setView }: ChatContext): ChannelMessageStore {
  const runningRequests = new Set<{ channel: string; changes: MessagesChange[] }>();
  let isReadingOlderMessages = false;

  /**
   * Changes the messages of all channels, or only those of `onlyInChannel`. Also records the change for
   * running requests: their responses may be older, and would undo it.
   */
  const applyToChannels = (change: MessagesChange, onlyInChannel?: string) => {
    for (const runningRequest of runningRequests)
      if (onlyInChannel === undefined || onlyInChannel === runningRequest.channel)
        runningRequest.changes.push(change);
    const { views } = state.get();
    for (const [channel, { messages }] of Object.entries(views)) {
      if (onlyInChannel !== undefined && onlyInChannel !== channel) continue;
      const changed = change(messages);
      if (changed !== messages) setView(channel, { messages: changed });
    }
  };
  const changeMessage = (id: string, change: (message: ChatMessage) => ChatMessage) =>
    applyToChannels((messages) =>
      mapMatching(messages, (message) => isConfirmed(message) && message.id === id, change),
    );
  const changeQuotes = (id: string, change: (reply: ChatReply) => ChatReply) =>
    applyToChannels((messages) =>
      mapMatching(
        messages,
        ({ reply }) => reply?.id === id,
        (message) => (message.reply ? { ...message, reply: change(message.reply) } : message),
      ),
    );

  return {
    find(id) {
      for (const { messages } of Object.values(state.get().views)) {
        const message = messages.find((candidate) => isConfirmed(candidate) && candidate.id === id);
        if (message) return message;
      }
      return null;
    },
    changeFields: (id, patch) =>
      changeMessage(id, (message) => withoutUndefinedFields({ ...message, ...patch(message) })),
    add(message) {
      const { channel, id } = message;
      applyToChannels(
        (messages) =>
          messages.some((other) => other.id === id) ? messages : insertMessage(messages, message),
        channel,
      );
      if (!isReadingOlderMessages && getView(channel).loaded) setView(channel, capMessages(getView(channel)));
    },
    applyEditedText(id, text, editedAt) {
      changeMessage(id, (message) => ({ ...message, body: text, editedAt }));
      changeQuotes(id, (reply) => (reply.gone ? reply : { ...reply, text: quotePreview(text) }));
    },
    remove(id) {
      applyToChannels((messages) => {
        const remaining = messages.filter((message) => message.id !== id);
        return remaining.length === messages.length ? messages : remaining;
      });
      changeQuotes(id, () => ({ id, gone: true }));
    },
    setReadingOlderMessages: (isReading) => void (isReadingOlderMessages = isReading),
    recordChangesWhileLoading(channel) {
      const runningRequest = { channel, changes: [] as MessagesChange[] };
      runningRequests.add(runningRequest);
      return {
        reapplyChanges: (messages) =>
          runningRequest.changes.reduce((changed, change) => change(changed), messages),
        stop: () => void runningRequests.delete(runningRequest),
      };
    },
  };
}

/** Removes fields with the value undefined, which `patch` uses to delete a field. */
const withoutUndefinedFields = (message: ChatMessage): ChatMessage =>
  Object.fromEntries(
    Object.entries(message).filter(([, value]) => value !== undefined),
  ) as unknown as ChatMessage;
