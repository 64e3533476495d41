import type { LocalServicesContext } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import type { ChannelId } from './channels.ts';
import type { PeopleDirectory } from './peopleDirectory.ts';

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
export const MESSAGES_PER_PAGE = 50;
const MAX_QUOTE_LENGTH = 200;

export type ChatLog = ReturnType<typeof createChatLog>;

/** All messages of the chat channels. */
export function createChatLog({ store, now }: LocalServicesContext) {
  const messagesByChannel = store.getMap<ChatMessage[]>('community-messages');
  const lastIds = store.getMap<number>('community-counter');

  const listMessages = (channel: ChannelId) => {
    const messages = messagesByChannel.get(channel) ?? [];
    messagesByChannel.set(channel, messages);
    return messages;
  };
  /** Finds a message by its id, which launchers send as text. */
  const findMessage = (rawId: unknown): ChatMessage | undefined => {
    const id = Number(toText(rawId));
    for (const messages of messagesByChannel.values()) {
      const message = messages.findLast((message) => message.id === id);
      if (message) return message;
    }
    return undefined;
  };

  return {
    isEmpty: () => messagesByChannel.size === 0,
    listMessages,
    findMessage,
    listMessagesBy: (userId: string) =>
      [...messagesByChannel.values()].flat().filter((message) => message.userId === userId),
    add(message: Omit<ChatMessage, 'id' | 'at'> & { at?: string }): ChatMessage {
      const id = (lastIds.get('message') ?? 0) + 1;
      lastIds.set('message', id);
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
      const message = findMessage(id);
      if (!message) return false;
      const messages = listMessages(message.channel);
      messages.splice(messages.indexOf(message), 1);
      store.save();
      return true;
    },
    /**
     * Returns the message as launchers receive it. `myReactions` contains the reactions of the user
     * `readerId`, who receives the message.
     */
    toJson(message: ChatMessage, people: PeopleDirectory, readerId?: string): object {
      const { id, channel, userId, body, at, replyTo, editedAt, reactions = {} } = message;
      const { name, admin, badges, streamer, cosmetics } = people.findPerson(userId) ?? {
        name: '?',
        admin: false,
      };
      const quotedMessage = replyTo === undefined ? undefined : findMessage(replyTo);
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
                name: people.findPerson(quotedMessage.userId)?.name,
                text: quotedMessage.body.slice(0, MAX_QUOTE_LENGTH),
              }
            : { id: String(replyTo), gone: true },
        }),
        ...toReactionsJson(reactions, readerId),
      };
    },
  };
}

export const toReactionsJson = (reactions: Record<string, string[]>, readerId?: string) => ({
  reactions: Object.fromEntries(Object.entries(reactions).map(([key, userIds]) => [key, userIds.length])),
  myReactions: Object.keys(reactions).filter((key) => readerId && reactions[key]?.includes(readerId)),
});
