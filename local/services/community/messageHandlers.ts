/*
 * Answers chat requests to send, edit and react to messages and to choose a name. The handlers
 * check first and return the first refusal they meet; only then do they change the log or the
 * person and tell the channel. Sending and editing share the checks for bans and text. Send times
 * are kept in memory by user id, and the wait check has to run before a new time is recorded.
 */
import { toText } from '../http/toText.ts';
import { CHAT_CHANNELS } from './channels.ts';
import { parseChannelId, sendPresence } from './channelHandlers.ts';
import {
  type Client,
  type CommunityContext,
  SOCKET_ROOMS,
  createRefusal,
  type RequestResult,
  type RequestHandlers,
} from './communityContext.ts';
import { postMessage } from './postMessage.ts';
import { toReactionsJson, type ChatMessage } from './chatLog.ts';

export const MESSAGE_LIMITS = { perWindow: 5, windowMs: 10_000, newAccountGapMs: 2_000 };
const MAX_MESSAGE_LENGTH = 500;
const MAX_AGE_TO_EDIT_MS = 15 * 60_000;
/** A message with the same text within this time counts as sent twice by mistake. */
const DUPLICATE_WINDOW_MS = 30_000;
const REACTIONS = ['like', 'love', 'haha', 'fire', 'party', 'wow'];
const ALLOWED_LINK_HOSTS = ['127.0.0.1', 'localhost'];
/**
 * The first three match anywhere in a name, “team” only at its start and “nora” only as the whole
 * name: “Teamwork” is reserved, “steam_fan” isn't.
 */
const RESERVED_NAMES = /zanderloop|admin|moderator|^team|^nora$/i;

/** Returns the refusal for a banned person, otherwise null. */
export const getBanRefusal = (
  { bans }: CommunityContext,
  { id }: Pick<Client, 'id'>,
): RequestResult | null => {
  const ban = bans.findBan(id);
  return ban && createRefusal('banned', { until: ban.until, reason: ban.reason });
};

/** Returns why a text can't be posted, or null if it can. */
export function getTextRefusal(
  { wordFilter }: CommunityContext,
  { admin }: Pick<Client, 'admin'>,
  text: string,
): RequestResult | null {
  if (wordFilter.isBlocked(text)) return createRefusal('filtered');
  // Admins skip the link check, but not the blocked words above. The port is cut off before the
  // comparison, so “localhost:3000” counts as “localhost”.
  const match = admin
    ? null
    : wordFilter.findForeignLink(text, (host) => ALLOWED_LINK_HOSTS.includes(host.split(':')[0] ?? ''));
  return match === null ? null : createRefusal('link', { match });
}

/** Requests for sending, editing and reacting to messages, and for choosing a name. */
export function createMessageHandlers(community: CommunityContext): RequestHandlers {
  const { chatLog, people, wordFilter, send, serviceContext } = community;
  const { now } = serviceContext;
  const sendTimes = new Map<string, number[]>();

  /** Returns how long a person has to wait before the next message, in ms. 0 if the person can write now. */
  function getWaitMs(userId: string): number {
    const recentTimes = (sendTimes.get(userId) ?? []).filter((at) => now() - at < MESSAGE_LIMITS.windowMs);
    // Besides dropping old times, this makes sure that the person has an array: `chat:send` pushes
    // into it later, and without it the first time would be lost.
    sendTimes.set(userId, recentTimes);
    // With fewer than five recent times this is undefined, and there is no wait. After sends at 0,
    // 1, 2, 3 and 4 seconds, a try at 6 seconds finds 0 and has to wait 0 + 10 - 6 = 4 seconds.
    const earliestTime = recentTimes.at(-MESSAGE_LIMITS.perWindow);
    return earliestTime === undefined ? 0 : earliestTime + MESSAGE_LIMITS.windowMs - now();
  }
  const getBodyRefusal = (client: Client, body: string): RequestResult | null => {
    if (body.trim() === '') return createRefusal('empty');
    // Counts code points, so an emoji stored as two UTF-16 units counts as one character.
    if (Array.from(body).length > MAX_MESSAGE_LENGTH) return createRefusal('too-long');
    return getTextRefusal(community, client, body);
  };

  return {
    'chat:send'(client, payload) {
      const channel = parseChannelId(payload.channel);
      if (!channel) return createRefusal('not-found');
      const nonce = toText(payload.nonce);
      const ownMessages = chatLog.listMessages(channel).filter(({ userId }) => userId === client.id);
      // A repeated request with the same nonce gets the message already stored. This comes before
      // the ban and rate checks, so a retry is answered even if the sender could no longer write.
      // An empty nonce matches nothing.
      const existingMessage = ownMessages.find((message) => nonce !== '' && message.nonce === nonce);
      if (existingMessage) return { message: chatLog.toJson(existingMessage, people, client.id) };
      const banRefusal = getBanRefusal(community, client);
      if (banRefusal) return banRefusal;
      if (!client.admin && CHAT_CHANNELS.find(({ id }) => id === channel)?.readOnly)
        return createRefusal('readonly');
      const body = toText(payload.body);
      const refusal = getBodyRefusal(client, body);
      if (refusal) return refusal;
      const waitMs = getWaitMs(client.id);
      if (waitMs > 0) return createRefusal('rate', { retryAfterMs: waitMs });
      const maskedBody = wordFilter.mask(body);
      // The stored text is masked, so the comparison needs the masked text too. Only the last own
      // message in this channel counts, so another one in between allows the same text again.
      const lastMessage = ownMessages.at(-1);
      if (lastMessage?.body === maskedBody && now() - Date.parse(lastMessage.at) < DUPLICATE_WINDOW_MS)
        return createRefusal('duplicate');
      // Recorded only after all checks, so that refused tries don't use up the limit.
      sendTimes.get(client.id)?.push(now());
      // An unknown id doesn't lead to a refusal; the message is posted without a quote.
      const quotedMessage = chatLog.findMessage(payload.replyTo);
      const message = postMessage(community, client, {
        channel,
        body: maskedBody,
        nonce,
        ...(quotedMessage && { replyTo: quotedMessage.id }),
      });
      for (const notify of community.messageListeners) notify(message);
      return { message: chatLog.toJson(message, people, client.id) };
    },
    'chat:edit'(client, payload) {
      const message = chatLog.findMessage(payload.id);
      if (!message) return createRefusal('not-found');
      if (message.userId !== client.id) return createRefusal('forbidden');
      if (now() - Date.parse(message.at) > MAX_AGE_TO_EDIT_MS) return createRefusal('too-old');
      const text = toText(payload.text);
      const refusal = getBanRefusal(community, client) ?? getBodyRefusal(client, text);
      if (refusal) return refusal;
      const body = wordFilter.mask(text);
      // Text that is the same after masking is neither stored nor announced, so the message gets
      // no edit time.
      if (body === message.body) return { unchanged: true };
      const editedAt = new Date(now()).toISOString();
      chatLog.update(message, { body, editedAt });
      send(SOCKET_ROOMS.channel(message.channel), 'chat:edited', {
        id: String(message.id),
        text: body,
        editedAt,
      });
      return { text: body, editedAt };
    },
    'chat:react'(client, payload) {
      const message = chatLog.findMessage(payload.id);
      const reaction = toText(payload.emoji);
      if (!message) return createRefusal('not-found');
      if (!REACTIONS.includes(reaction)) return createRefusal('invalid');
      const banned = getBanRefusal(community, client);
      if (banned) return banned;
      // Only `true` sets the reaction; every other value takes it back.
      const { reactions, myReactions } = setReaction(
        community,
        client.id,
        message,
        reaction,
        payload.on === true,
      );
      return { counts: reactions, mine: myReactions };
    },
    'chat:setName'(client, payload) {
      const name = toText(payload.name);
      // Three to 24 characters, with no dot at either end. The second test asks for a letter or
      // digit, so “a.b” passes and “___” doesn't.
      if (!/^[A-Za-z0-9_][A-Za-z0-9._]{1,22}[A-Za-z0-9_]$/.test(name) || !/[A-Za-z0-9]/.test(name)) {
        return createRefusal('invalid');
      }
      const banned = getBanRefusal(community, client);
      if (banned) return banned;
      // Case is ignored, and the person's own entry is skipped, so a change of capitals alone
      // isn't `taken`.
      const isTaken = people
        .listAll()
        .some(
          (otherPerson) =>
            otherPerson.id !== client.id && otherPerson.name.toLowerCase() === name.toLowerCase(),
        );
      if (isTaken) return createRefusal('taken');
      if (!client.admin && RESERVED_NAMES.test(name)) return createRefusal('reserved');
      if (wordFilter.isBlocked(name) || wordFilter.mask(name) !== name) return createRefusal('filtered');
      const lockEnd = people.getNameLockEnd(client.id);
      if (lockEnd !== null) return createRefusal('cooldown', { until: new Date(lockEnd).toISOString() });
      people.rename(client.id, name);
      const channel = parseChannelId(client.socket.data.channel);
      if (channel) sendPresence(community, channel);
      return { name };
    },
  };
}

export function setReaction(
  { chatLog, send }: CommunityContext,
  userId: string,
  message: ChatMessage,
  reaction: string,
  isOn: boolean,
) {
  // The user is taken out first and added again if needed, so a repeated request changes no count.
  // With “like” from A and B, switching B on keeps two, and switching B off leaves A.
  const otherUserIds = (message.reactions?.[reaction] ?? []).filter((id) => id !== userId);
  const userIds = isOn ? [...otherUserIds, userId] : otherUserIds;
  const otherReactions = Object.entries(message.reactions ?? {}).filter(
    ([otherKey]) => otherKey !== reaction,
  );
  // A reaction that nobody uses any more loses its key instead of keeping an empty list.
  chatLog.update(message, {
    reactions: Object.fromEntries([...otherReactions, ...(userIds.length > 0 ? [[reaction, userIds]] : [])]),
  });
  // Relies on `chatLog.update` having changed this same object. The channel gets counts alone;
  // only the returned result is worked out for `userId`.
  const { reactions } = toReactionsJson(message.reactions ?? {});
  send(SOCKET_ROOMS.channel(message.channel), 'chat:reactions', {
    id: String(message.id),
    counts: reactions,
  });
  return toReactionsJson(message.reactions ?? {}, userId);
}
