/*
 * Answers the requests of the chat channels: moving a client between channels, paging through
 * messages, finding unread ones, and passing on who is typing. The client's current channel is
 * kept in socket.data.channel, which chat:join sets, leaveChannel clears and chat:typing reads.
 * Joining and leaving also send the channel's room a new list of people. Channel names from
 * clients go through parseChannelId, and unknown ones are refused or skipped.
 */
import { asRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';
import { CHAT_CHANNELS, type ChannelId } from './channels.ts';
import { drawSmallThumbnail } from '../playground/gameThumbnail.ts';
import {
  type Client,
  type CommunityContext,
  SOCKET_ROOMS,
  createRefusal,
  type RequestHandlers,
} from './communityContext.ts';
import { SIMULATED_MEMBERS } from './members.ts';
import { mentionsName } from './postMessage.ts';
import { MESSAGES_PER_PAGE, type ChatMessage } from './chatLog.ts';

const MAX_UNREAD = 200;
const MAX_LISTED_PEOPLE = 50;

/**
 * Matches by strict equality with the known ids, so values of other types also give undefined.
 */
export const parseChannelId = (raw: unknown): ChannelId | undefined =>
  CHAT_CHANNELS.find(({ id }) => id === raw)?.id;

/** Returns the simulated members who are in a channel: always the same ones for the same channel. */
const listSimulatedMembersIn = (channel: ChannelId) =>
  SIMULATED_MEMBERS.filter((_, index) => (index * 7 + channel.length) % 3 !== 0 || channel === 'general');

export function sendPresence({ listPeopleIn, people, send }: CommunityContext, channel: ChannelId): void {
  // Ids for which no person is found are dropped and not counted.
  const connectedPeople = listPeopleIn(SOCKET_ROOMS.channel(channel)).flatMap(
    (id) => people.findPerson(id) ?? [],
  );
  // Connected people come first, so the simulated ones are cut off first. With 60 people, count is
  // 60 but the list holds 50.
  const everybody = [...connectedPeople, ...listSimulatedMembersIn(channel)];
  send(SOCKET_ROOMS.channel(channel), 'chat:presence', {
    channel,
    count: everybody.length,
    people: everybody.slice(0, MAX_LISTED_PEOPLE),
  });
}

/**
 * Leaves the room before sending presence, so that the new count is made without this socket.
 * Without a current channel, nothing is sent.
 */
export function leaveChannel(community: CommunityContext, { socket }: Pick<Client, 'socket'>): void {
  const channel = parseChannelId(socket.data.channel);
  socket.data.channel = null;
  if (!channel) return;
  void socket.leave(SOCKET_ROOMS.channel(channel));
  sendPresence(community, channel);
}

/** Requests for joining a channel, reading its messages, and counting unread ones. */
export function createChannelHandlers(community: CommunityContext): RequestHandlers {
  const { chatLog, people, serviceContext } = community;
  // Takes the end of the list, so the messages must be passed with the oldest first.
  const toPageJson = (messages: readonly ChatMessage[], readerId: string) =>
    messages.slice(-MESSAGES_PER_PAGE).map((message) => chatLog.toJson(message, people, readerId));

  return {
    'chat:join'(client, payload) {
      const channel = parseChannelId(payload.channel);
      if (!channel) return createRefusal('not-found');
      // A socket is in one channel at a time, so the old one is left before the new one is stored.
      leaveChannel(community, client);
      client.socket.data.channel = channel;
      void client.socket.join(SOCKET_ROOMS.channel(channel));
      // Reply with the messages first, then send who is in the channel.
      setImmediate(() => sendPresence(community, channel));
      const messages = chatLog.listMessages(channel);
      return { messages: toPageJson(messages, client.id), hasMore: messages.length > MESSAGES_PER_PAGE };
    },
    'chat:leave'(client) {
      leaveChannel(community, client);
      return {};
    },
    'chat:history'(client, payload) {
      const channel = parseChannelId(payload.channel);
      if (!channel) return createRefusal('not-found');
      // If this is NaN, no id compares as smaller and the page is empty.
      const beforeId = Number(toText(payload.before));
      return {
        messages: toPageJson(
          chatLog.listMessages(channel).filter(({ id }) => id < beforeId),
          client.id,
        ),
      };
    },
    'chat:unread'(client, payload) {
      // The payload maps channel names to the last message id read there. Unknown names are left
      // out of the reply.
      const unreadByChannel = Object.entries(asRecord(payload.since)).flatMap(([name, lastReadId]) => {
        const channel = parseChannelId(name);
        if (!channel) return [];
        // A reply to one of the client's own messages counts as a mention, even without the name.
        // If the original isn't found, it doesn't.
        const isReplyToClient = ({ replyTo }: ChatMessage) =>
          replyTo !== undefined && chatLog.findMessage(replyTo)?.userId === client.id;
        const newMessages = chatLog
          .listMessages(channel)
          .filter(({ id, userId }) => id > Number(toText(lastReadId)) && userId !== client.id);
        // Keeps the newest ones: of 230 new messages, the last 200 are returned and more is true.
        const messages = newMessages.slice(-MAX_UNREAD).map((message) => ({
          id: String(message.id),
          userId: message.userId,
          mention: isReplyToClient(message) || mentionsName(message.body, client.name),
        }));
        return [[channel, { messages, more: newMessages.length > MAX_UNREAD }] as const];
      });
      return { channels: Object.fromEntries(unreadByChannel) };
    },
    'chat:typing'(client) {
      const channel = parseChannelId(client.socket.data.channel);
      // A banned client gets the same empty reply, but nobody is told that it is typing.
      if (channel && !community.bans.findBan(client.id)) {
        const typing = { channel, userId: client.id, name: client.name };
        community.send(SOCKET_ROOMS.channel(channel), 'chat:typing', typing);
      }
      return {};
    },
    'chat:gameCard'(_, payload) {
      const game = serviceContext.publishedGames.get(toText(payload.id));
      if (!game) return createRefusal('not-found');
      const { seed, title, author, likes, plays } = game;
      return { title, author, likes, plays, thumb: drawSmallThumbnail(seed) };
    },
    'chat:auth'(_, payload) {
      // An empty reply means that the token was accepted. The client's own state stays as it is.
      return serviceContext.accounts.authenticate(toText(payload.token)).ok ? {} : createRefusal('auth');
    },
  };
}
