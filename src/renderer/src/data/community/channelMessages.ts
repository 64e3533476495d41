import { listOf } from '../../../../shared/fields.ts';
import { type ChannelView, type ChatCore } from './chatState.ts';
import { quotePreview } from './chatText.ts';
import type { ChatMessage, ChatReply } from './chatProtocol.ts';

const MOST_SETTLED = 1_000;
const PAGE = 50;
/** Then there may be more. What the server has sent counts, not what could be read. */
export const isFullPage = (answered: unknown): boolean => listOf(answered).length >= PAGE;

export const messageTime = ({ at }: Pick<ChatMessage, 'at'>): number => Date.parse(at) || 0;
const isSettled = ({ local }: ChatMessage) => local === undefined;
export const getConfirmedMessages = (messages: readonly ChatMessage[]) => messages.filter(isSettled);
export const getLocalMessages = (messages: readonly ChatMessage[]) =>
  messages.filter((message) => !isSettled(message));

const compare = (one: ChatMessage, other: ChatMessage) =>
  messageTime(one) - messageTime(other) || (one.id < other.id ? -1 : Number(one.id > other.id));

/** By time, and what is still being sent behind it. */
export const orderMessages = (messages: readonly ChatMessage[]): ChatMessage[] => [
  ...getConfirmedMessages(messages).toSorted(compare),
  ...getLocalMessages(messages),
];

/** One more from the server, among those in their order: nearly always it is the newest. */
function insertMessage(messages: readonly ChatMessage[], message: ChatMessage): ChatMessage[] {
  const before = messages.findLastIndex((known) => isSettled(known) && compare(known, message) <= 0);
  return messages.toSpliced(before + 1, 0, message);
}

/** What a join has brought, with what was there before: older messages stay, unless a gap lies between. */
export function mergeJoinPage(
  { messages, hasMore }: Pick<ChannelView, 'messages' | 'hasMore'>,
  page: readonly ChatMessage[],
  mayHaveMore: boolean,
): Pick<ChannelView, 'messages' | 'hasMore'> {
  const own = getLocalMessages(messages);
  const known = getConfirmedMessages(messages);
  const fresh = orderMessages(page);
  if (!mayHaveMore) return { messages: [...fresh, ...own], hasMore: false };
  const [first] = fresh;
  const last = known.at(-1);
  // What is older is asked for by the oldest message: without one, there is nothing to ask.
  if (!last) return { messages: [...fresh, ...own], hasMore: first !== undefined };
  if (!first) return { messages, hasMore };
  if (messageTime(first) > messageTime(last)) return { messages: [...fresh, ...own], hasMore: true };
  const ids = new Set(fresh.map(({ id }) => id));
  const older = known.filter((message) => messageTime(message) < messageTime(first) && !ids.has(message.id));
  return { messages: [...older, ...fresh, ...own], hasMore: older.length === 0 || hasMore };
}

/** The newest thousand of what the server has. */
function capMessages(
  view: Pick<ChannelView, 'messages' | 'hasMore'>,
): Pick<ChannelView, 'messages' | 'hasMore'> {
  const settled = getConfirmedMessages(view.messages);
  if (settled.length <= MOST_SETTLED) return view;
  return { messages: [...settled.slice(-MOST_SETTLED), ...getLocalMessages(view.messages)], hasMore: true };
}

type Change = (messages: readonly ChatMessage[]) => readonly ChatMessage[];

const mapIf = (
  messages: readonly ChatMessage[],
  isMeant: (message: ChatMessage) => boolean,
  change: (message: ChatMessage) => ChatMessage,
) =>
  messages.some(isMeant)
    ? messages.map((message) => (isMeant(message) ? change(message) : message))
    : messages;

export interface ChannelMessages {
  find(id: string): ChatMessage | null;
  patch(id: string, patch: (message: ChatMessage) => Partial<ChatMessage>): void;
  add(message: ChatMessage): void;
  edit(id: string, text: string, editedAt: string): void;
  remove(id: string): void;
  /** Somebody reads further up: nothing above them may go. */
  setReadingAbove(isReading: boolean): void;
  /**
   * Notes what changes until the answer to a question is here: the answer may be older than the change. The result
   * applies it all to what has come.
   */
  watch(channel: string): { catchUp: Change; end(): void };
}

/** The messages of all channels that were opened. */
export function createChannelMessages({ state, view, setView }: ChatCore): ChannelMessages {
  const watches = new Set<{ channel: string; changes: Change[] }>();
  let isReadingAbove = false;

  /** To every channel, and to whatever is on its way. `only`: one channel. */
  const apply = (change: Change, only?: string) => {
    for (const watch of watches) if (only === undefined || only === watch.channel) watch.changes.push(change);
    const { views } = state.get();
    for (const [channel, { messages }] of Object.entries(views)) {
      if (only !== undefined && only !== channel) continue;
      const next = change(messages);
      if (next !== messages) setView(channel, { messages: next });
    }
  };
  const patchWhere = (id: string, change: (message: ChatMessage) => ChatMessage) =>
    apply((messages) => mapIf(messages, (message) => isSettled(message) && message.id === id, change));
  const requote = (id: string, change: (reply: ChatReply) => ChatReply) =>
    apply((messages) =>
      mapIf(
        messages,
        ({ reply }) => reply?.id === id,
        (message) => (message.reply ? { ...message, reply: change(message.reply) } : message),
      ),
    );

  return {
    find(id) {
      for (const { messages } of Object.values(state.get().views)) {
        const found = messages.find((message) => isSettled(message) && message.id === id);
        if (found) return found;
      }
      return null;
    },
    patch: (id, patch) => patchWhere(id, (message) => withoutEmpty({ ...message, ...patch(message) })),
    add(message) {
      const { channel, id } = message;
      apply(
        (messages) =>
          messages.some((known) => known.id === id) ? messages : insertMessage(messages, message),
        channel,
      );
      if (!isReadingAbove && view(channel).loaded) setView(channel, capMessages(view(channel)));
    },
    edit(id, text, editedAt) {
      patchWhere(id, (message) => ({ ...message, body: text, editedAt }));
      requote(id, (reply) => (reply.gone ? reply : { ...reply, text: quotePreview(text) }));
    },
    remove(id) {
      apply((messages) => {
        const kept = messages.filter((message) => message.id !== id);
        return kept.length === messages.length ? messages : kept;
      });
      requote(id, () => ({ id, gone: true }));
    },
    setReadingAbove: (isReading) => void (isReadingAbove = isReading),
    watch(channel) {
      const own = { channel, changes: [] as Change[] };
      watches.add(own);
      return {
        catchUp: (messages) => own.changes.reduce((now, change) => change(now), messages),
        end: () => void watches.delete(own),
      };
    },
  };
}

const withoutEmpty = (message: ChatMessage): ChatMessage =>
  Object.fromEntries(
    Object.entries(message).filter(([, value]) => value !== undefined),
  ) as unknown as ChatMessage;
