/*
 * Handles what a client asks of the chat channels, from joining and leaving to reading history,
 * unread messages and game cards. Each socket has at most one current channel, stored in
 * socket.data.channel: leaveChannel resets it, chat:join replaces it, and chat:typing takes the
 * channel from there and not from the payload. Both joining and leaving lead to sendPresence,
 * which tells the room who is there. Messages are turned into JSON for the particular reader.
 */
import { asRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';
import { CHAT_CHANNELS, type ChannelId } from './channels.ts';
import { drawSmallScene } from '../playground/blockScene.ts';
import {
  type Client,
  type CommunityContext,
  SOCKET_ROOMS,
  refuse,
  type Requests,
} from './communityContext.ts';
import { MEMBERS } from './members.ts';
import { mentions } from './postMessage.ts';
import { PAGE_SIZE, type ChatMessage } from './chatLog.ts';

const MAX_UNREAD = 200;
const MAX_PEOPLE = 50;

/**
 * Turns an unchecked value into a ChannelId, or undefined if no channel has that id. Callers must
 * handle undefined before using a room.
 */
export const readChannelId = (raw: unknown): ChannelId | undefined =>
  CHAT_CHANNELS.find(({ id }) => id === raw)?.id;

/** Returns the simulated members who are in a channel. It is always the same ones. */
const listMembersIn = (channel: ChannelId) =>
  MEMBERS.filter((_, index) => (index * 7 + channel.length) % 3 !== 0 || channel === 'general');

export function sendPresence({ listPeopleIn, people, send }: CommunityContext, channel: ChannelId): void {
  // An id without a matching person adds nothing to the list or the count.
  const connectedPeople = listPeopleIn(SOCKET_ROOMS.channel(channel)).flatMap((id) => people.find(id) ?? []);
  const everybody = [...connectedPeople, ...listMembersIn(channel)];
  // The count is taken before the list is cut: for 70 people, the client gets count 70 and 50
  // entries.
  send(SOCKET_ROOMS.channel(channel), 'chat:presence', {
    channel,
    count: everybody.length,
    people: everybody.slice(0, MAX_PEOPLE),
  });
}

export function leaveChannel(community: CommunityContext, { socket }: Pick<Client, 'socket'>): void {
  const channel = readChannelId(socket.data.channel);
  // The channel has been read above, so it can be cleared here. A second call then finds none and
  // stops without sending presence again.
  socket.data.channel = null;
  if (!channel) return;
  void socket.leave(SOCKET_ROOMS.channel(channel));
  sendPresence(community, channel);
}

/** Requests for joining a channel, reading its messages, and counting unread ones. */
export function createChannelRequests(community: CommunityContext): Requests {
  const { chatLog, people, context } = community;
  // Slices before converting, so at most one page of messages goes through toJson.
  const toPageJson = (messages: readonly ChatMessage[], reader: string) =>
    messages.slice(-PAGE_SIZE).map((message) => chatLog.toJson(message, people, reader));

  return {
    'chat:join'(client, payload) {
      const channel = readChannelId(payload.channel);
      if (!channel) return refuse('not-found');
      // Joining the current channel again also passes through here: the socket leaves the room and
      // then enters it anew.
      leaveChannel(community, client);
      client.socket.data.channel = channel;
      void client.socket.join(SOCKET_ROOMS.channel(channel));
      // Reply with the messages first, then send who is in the channel.
      setImmediate(() => sendPresence(community, channel));
      const messages = chatLog.listMessages(channel);
      // The page holds the latest messages, and hasMore tells the client that older ones can be
      // asked for with chat:history.
      return { messages: toPageJson(messages, client.id), hasMore: messages.length > PAGE_SIZE };
    },
    'chat:leave'(client) {
      leaveChannel(community, client);
      return {};
    },
    'chat:history'(client, payload) {
      const channel = readChannelId(payload.channel);
      if (!channel) return refuse('not-found');
      // Only messages with a smaller id are returned, so the client passes the oldest id it has. A
      // value that isn't numeric gives an empty page.
      const beforeId = Number(toText(payload.before));
      return {
        messages: toPageJson(
          chatLog.listMessages(channel).filter(({ id }) => id < beforeId),
          client.id,
        ),
      };
    },
    'chat:unread'(client, payload) {
      const unreadByChannel = Object.entries(asRecord(payload.since)).flatMap(([name, lastReadId]) => {
        const channel = readChannelId(name);
        if (!channel) return [];
        // Looks up the message replied to, because a reply carries only its id. If it can't be
        // found, the result is false.
        const isReplyToClient = ({ replyTo }: ChatMessage) =>
          replyTo !== undefined && chatLog.find(replyTo)?.userId === client.id;
        // The client's own messages never count as unread, whatever their id.
        const newMessages = chatLog
          .listMessages(channel)
          .filter(({ id, userId }) => id > Number(toText(lastReadId)) && userId !== client.id);
        const messages = newMessages.slice(-MAX_UNREAD).map((message) => ({
          id: String(message.id),
          userId: message.userId,
          mention: isReplyToClient(message) || mentions(message.body, client.name),
        }));
        // Compares the full number, not the cut list: exactly 200 new messages give more as false,
        // 201 give true.
        return [[channel, { messages, more: newMessages.length > MAX_UNREAD }] as const];
      });
      return { channels: Object.fromEntries(unreadByChannel) };
    },
    'chat:typing'(client) {
      const channel = readChannelId(client.socket.data.channel);
      // Without a channel, or with a ban, the notice is dropped silently and the reply is still an
      // empty object.
      if (channel && !community.bans.find(client.id)) {
        const typing = { channel, userId: client.id, name: client.name };
        community.send(SOCKET_ROOMS.channel(channel), 'chat:typing', typing);
      }
      return {};
    },
    'chat:gameCard'(_, payload) {
      const game = context.publishedGames.get(toText(payload.id));
      if (!game) return refuse('not-found');
      const { seed, title, author, likes, plays } = game;
      return { title, author, likes, plays, thumb: drawSmallScene(seed) };
    },
    'chat:auth'(_, payload) {
      // Only the ok flag is used, and nothing about the account is sent back.
      return context.accounts.authenticate(toText(payload.token)).ok ? {} : refuse('auth');
    },
  };
}
