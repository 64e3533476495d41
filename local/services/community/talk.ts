/*
 * Keeps chat messages per channel in the store and turns them into the objects that launchers
 * read. Ids come from one counter shared by all channels, so an id alone finds a message,
 * whichever channel it is in. Adding, changing and removing work on the kept arrays and objects in
 * place and then save the store. A reply holds just the id of the message it quotes, which is
 * looked up anew whenever the reply is told.
 */
import type { Ground } from '../ground.ts';
import { asText } from '../http/asText.ts';
import type { ChannelId } from './channels.ts';
import type { People } from './people.ts';

/** A message as it is kept. */
export interface Written {
  /** Counts up. */
  id: number;
  channel: ChannelId;
  userId: string;
  body: string;
  /** ISO */
  at: string;
  replyTo?: number;
  editedAt?: string;
  /** What the sender calls it, so that a second copy is known for one. */
  nonce?: string;
  /** By reaction: who. */
  reactions?: Record<string, string[]>;
}

const MOST_KEPT = 3_000;
export const PAGE = 50;
const QUOTE = 200;

export type Talk = ReturnType<typeof createTalk>;

/** Everything that was written in the channels. */
export function createTalk({ store, now }: Ground) {
  const channels = store.map<Written[]>('community-messages');
  const counter = store.map<number>('community-counter');

  // A channel asked for the first time gets its empty list stored at once, so that a message
  // pushed by `add` lands in the kept list and not in a loose array.
  const inChannel = (channel: ChannelId) => {
    const known = channels.get(channel) ?? [];
    channels.set(channel, known);
    return known;
  };
  /** By its number, as it is kept or as a launcher says it. */
  const find = (asked: unknown): Written | undefined => {
    // Text that isn't a number becomes NaN, which equals no id, so the answer is undefined.
    const id = Number(asText(asked));
    for (const messages of channels.values()) {
      const found = messages.findLast((message) => message.id === id);
      if (found) return found;
    }
    return undefined;
  };

  return {
    isEmpty: () => channels.size === 0,
    inChannel,
    find,
    by: (userId: string) => [...channels.values()].flat().filter((message) => message.userId === userId),
    add(message: Omit<Written, 'id' | 'at'> & { at?: string }): Written {
      const id = (counter.get('message') ?? 0) + 1;
      counter.set('message', id);
      // The order matters: a given `at` wins over the clock, while `id` comes last so that nothing
      // passed in can replace the counter's number.
      const written = { at: new Date(now()).toISOString(), ...message, id };
      const messages = inChannel(message.channel);
      messages.push(written);
      // Drops the oldest from the front: with 3,001 messages one goes, and a reply to it is told
      // as gone from then on.
      if (messages.length > MOST_KEPT) messages.splice(0, messages.length - MOST_KEPT);
      store.save();
      return written;
    },
    change(message: Written, change: Partial<Written>): void {
      Object.assign(message, change);
      store.save();
    },
    /** Answers whether it was there. */
    remove(id: number): boolean {
      const message = find(id);
      if (!message) return false;
      const messages = inChannel(message.channel);
      messages.splice(messages.indexOf(message), 1);
      store.save();
      return true;
    },
    /** As launchers read it; `reader` sees which reactions are their own. */
    told(message: Written, people: People, reader?: string): object {
      const { id, channel, userId, body, at, replyTo, editedAt, reactions = {} } = message;
      const { name, admin, badges, streamer, cosmetics } = people.find(userId) ?? { name: '?', admin: false };
      const quoted = replyTo === undefined ? undefined : find(replyTo);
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
          reply: quoted
            ? {
                id: String(quoted.id),
                userId: quoted.userId,
                name: people.find(quoted.userId)?.name,
                text: quoted.body.slice(0, QUOTE),
              }
            : { id: String(replyTo), gone: true },
        }),
        ...reactionsFor(reactions, reader),
      };
    },
  };
}

/**
 * Turns lists of people into counts: { like: ['a', 'b'] } with reader 'b' gives reactions { like:
 * 2 } and myReactions ['like']. Without a reader, myReactions is empty.
 */
export const reactionsFor = (reactions: Record<string, string[]>, reader?: string) => ({
  reactions: Object.fromEntries(Object.entries(reactions).map(([key, who]) => [key, who.length])),
  myReactions: Object.keys(reactions).filter((key) => reader && reactions[key]?.includes(reader)),
});
