import type { ServiceContext } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import type { ChannelId } from './channels.ts';
import type { People } from './people.ts';

/** A message as it is saved. */
export interface ChatMessage {
  /** A number that increases with each message. */
  id: number;
  channel: ChannelId;
  userId: string;
  body: string;
  /** An ISO date. */
  at: string;
  replyTo?: number;
  editedAt?: string;
  /** An id that the sender's launcher has created. A message that arrives twice has the same one. */
  nonce?: string;
  /** The ids of the users who have reacted, by reaction. */
  reactions?: Record<string, string[]>;
}

const MAX_MESSAGES = 3_000;
export const PAGE_SIZE = 50;
const MAX_QUOTE_LENGTH = 200;

export type ChatLog = ReturnType<typeof createChatLog>;

/** All messages of the chat channels. */
export function createChatLog({ store, now }: ServiceContext) {
  const channels = store.map<ChatMessage[]>('community-messages');
  const counter = store.map<number>('community-counter');

  const listMessages = (channel: ChannelId) => {
    const messages = channels.get(channel) ?? [];
    channels.set(channel, messages);
    return messages;
  };
  /** Finds a message by its id, which launchers send as text. */
  const find = (rawId: unknown): ChatMessage | undefined => {
    const id = Number(toText(rawId));
    for (const messages of channels.values()) {
      const message = messages.findLast((message) => message.id === id);
      if (message) return message;
    }
    return undefined;
  };

  return {
    isEmpty: () => channels.size === 0,
    listMessages,
    find,
    listMessagesBy: (userId: string) =>
      [...channels.values()].flat().filter((message) => message.userId === userId),
    add(message: Omit<ChatMessage, 'id' | 'at'> & { at?: string }): ChatMessage {
      const id = (counter.get('message') ?? 0) + 1;
      counter.set('message', id);
      const newMessage = { at: new Date(now()).toISOString(), ...message, id };
      const messages = listMessages(message.channel);
      messages.push(newMessage);
      if (messages.length > MAX_MESSAGES) messages.splice(0, messages.length - MAX_MESSAGES);
      store.save();
      return newMessage;
    },
    update(message: ChatMessage, change: Partial<ChatMessage>): void {
      Object.assign(message, change);
      store.save();
    },
    /** Returns whether the message existed. */
    remove(id: number): boolean {
      const message = find(id);
      if (!message) return false;
      const messages = listMessages(message.channel);
      messages.splice(messages.indexOf(message), 1);
      store.save();
      return true;
    },
    /**
     * Returns the message as launchers receive it. `reader` is the user who receives it: `myReactions`
     * contains that user's reactions.
     */
    toJson(message: ChatMessage, people: People, reader?: string): object {
      const { id, channel, userId, body, at, replyTo, editedAt, reactions = {} } = message;
      const { name, admin, badges, streamer, cosmetics } = people.find(userId) ?? { name: '?', admin: false };
      const quotedMessage = replyTo === undefined ? undefined : find(replyTo);
      return {
        id: String(id),
        channel,
        userId,
        name,
        admin,
        badges,
        streamer,
        cosmetics,
        body,
        at,
        editedAt,
        ...(replyTo !== undefined && {
          reply: quotedMessage
            ? {
                id: String(quotedMessage.id),
                userId: quotedMessage.userId,
                name: people.find(quotedMessage.userId)?.name,
                text: quotedMessage.body.slice(0, MAX_QUOTE_LENGTH),
              }
            : { id: String(replyTo), gone: true },
        }),
        ...toReactionsJson(reactions, reader),
      };
    },
  };
}

export const toReactionsJson = (reactions: Record<string, string[]>, reader?: string) => ({
  reactions: Object.fromEntries(Object.entries(reactions).map(([key, userIds]) => [key, userIds.length])),
  myReactions: Object.keys(reactions).filter((key) => reader && reactions[key]?.includes(reader)),
});
