/*
 * Handles what people write in chat: sending, editing and reacting to messages, and choosing a
 * name. Each request goes through its refusals first and changes a message or name only when none
 * applies, so the first failing check decides the answer. Edits and reactions are written to
 * `chatLog` and then told to the channel's room, while a new message goes through `postMessage`
 * and on to the listeners. Send times for the rate limit are held in memory per person.
 */
import { toText } from '../http/toText.ts';
import { CHAT_CHANNELS } from './channels.ts';
import { readChannelId, sendPresence } from './channelRequests.ts';
import {
  type Client,
  type CommunityContext,
  SOCKET_ROOMS,
  refuse,
  type RequestResult,
  type Requests,
} from './communityContext.ts';
import { postMessage } from './postMessage.ts';
import { toReactionsJson, type ChatMessage } from './chatLog.ts';

export const LIMITS = { perWindow: 5, windowMs: 10_000, newAccountGapMs: 2_000 };
const MAX_MESSAGE_LENGTH = 500;
const EDITABLE_MS = 15 * 60_000;
/** A message with the same text within this time counts as sent twice by mistake. */
const DUPLICATE_MS = 30_000;
const REACTIONS = ['like', 'love', 'haha', 'fire', 'party', 'wow'];
const ALLOWED_HOSTS = ['127.0.0.1', 'localhost'];
/**
 * The first three terms match anywhere in a name, the fourth only at its start and the last only
 * as the whole name: 'teamwork' is reserved, 'dreamteam' isn't.
 */
const RESERVED_NAMES = /zanderloop|admin|moderator|^team|^nora$/i;

/** Returns the refusal for a banned person, otherwise null. */
export const checkBan = ({ bans }: CommunityContext, { id }: Pick<Client, 'id'>): RequestResult | null => {
  const ban = bans.find(id);
  return ban && refuse('banned', { until: ban.until, reason: ban.reason });
};

/** Returns why a text can't be posted, or null if it can. */
export function checkText(
  { wordFilter }: CommunityContext,
  { admin }: Pick<Client, 'admin'>,
  text: string,
): RequestResult | null {
  if (wordFilter.isBlocked(text)) return refuse('filtered');
  // Admins may post links. For others the port is cut off before the comparison, so
  // 'localhost:3000' counts as 'localhost'.
  const match = admin
    ? null
    : wordFilter.findForeignLink(text, (host) => ALLOWED_HOSTS.includes(host.split(':')[0] ?? ''));
  return match === null ? null : refuse('link', { match });
}

/** Requests for sending, editing and reacting to messages, and for choosing a name. */
export function createWritingRequests(community: CommunityContext): Requests {
  const { chatLog, people, wordFilter, send, context } = community;
  const { now } = context;
  const sendTimes = new Map<string, number[]>();

  /** Returns how long a person has to wait before the next message, in ms. 0 if the person can write now. */
  function getWaitMs(userId: string): number {
    const recentTimes = (sendTimes.get(userId) ?? []).filter((at) => now() - at < LIMITS.windowMs);
    sendTimes.set(userId, recentTimes);
    // The fifth time from the end. With sends at 0, 1, 2, 3 and 4 s, a call at 7 s finds 0 and
    // answers 3000; with fewer than five in the window it answers 0.
    const earliestTime = recentTimes.at(-LIMITS.perWindow);
    return earliestTime === undefined ? 0 : earliestTime + LIMITS.windowMs - now();
  }
  const checkBody = (client: Client, body: string): RequestResult | null => {
    if (body.trim() === '') return refuse('empty');
    // Counts code points, so an emoji made of a surrogate pair counts once and not twice.
    if (Array.from(body).length > MAX_MESSAGE_LENGTH) return refuse('too-long');
    return checkText(community, client, body);
  };

  return {
    'chat:send'(client, payload) {
      const channel = readChannelId(payload.channel);
      if (!channel) return refuse('not-found');
      const nonce = toText(payload.nonce);
      const ownMessages = chatLog.listMessages(channel).filter(({ userId }) => userId === client.id);
      // A retry gets its kept message back before the ban, rate and duplicate checks, so it isn't
      // refused for having been sent already.
      const existingMessage = ownMessages.find((message) => nonce !== '' && message.nonce === nonce);
      if (existingMessage) return { message: chatLog.toJson(existingMessage, people, client.id) };
      const banned = checkBan(community, client);
      if (banned) return banned;
      if (!client.admin && CHAT_CHANNELS.find(({ id }) => id === channel)?.readOnly)
        return refuse('readonly');
      const body = toText(payload.body);
      const refusal = checkBody(client, body);
      if (refusal) return refusal;
      const waitMs = getWaitMs(client.id);
      if (waitMs > 0) return refuse('rate', { retryAfterMs: waitMs });
      // Masked before the comparison below, because kept bodies are masked: 'oh heck' is compared
      // as 'oh ****' when 'heck' is on the mask list.
      const maskedBody = wordFilter.mask(body);
      const lastMessage = ownMessages.at(-1);
      if (lastMessage?.body === maskedBody && now() - Date.parse(lastMessage.at) < DUPLICATE_MS)
        return refuse('duplicate');
      // Needs the list that `getWaitMs` has just stored; without that call a first-time writer has
      // no entry and the time would be lost. Refused messages return earlier, so they don't count.
      sendTimes.get(client.id)?.push(now());
      const quotedMessage = chatLog.find(payload.replyTo);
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
      const message = chatLog.find(payload.id);
      if (!message) return refuse('not-found');
      if (message.userId !== client.id) return refuse('forbidden');
      // Measured from when the message was sent. An edit leaves `at` alone, so editing doesn't
      // extend the 15 minutes.
      if (now() - Date.parse(message.at) > EDITABLE_MS) return refuse('too-old');
      const text = toText(payload.text);
      const refusal = checkBan(community, client) ?? checkBody(client, text);
      if (refusal) return refusal;
      const body = wordFilter.mask(text);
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
      const message = chatLog.find(payload.id);
      const key = toText(payload.emoji);
      if (!message) return refuse('not-found');
      if (!REACTIONS.includes(key)) return refuse('invalid');
      const banned = checkBan(community, client);
      if (banned) return banned;
      // Just a literal true sets the reaction; any other `on` takes it away.
      const { reactions, myReactions } = setReaction(community, client.id, message, key, payload.on === true);
      return { counts: reactions, mine: myReactions };
    },
    'chat:setName'(client, payload) {
      const name = toText(payload.name);
      // Three to 24 characters, with dots only inside; the second test wants at least one letter
      // or digit. 'a.b' passes, '.ab' fails the first test and '___' the second.
      if (!/^[A-Za-z0-9_][A-Za-z0-9._]{1,22}[A-Za-z0-9_]$/.test(name) || !/[A-Za-z0-9]/.test(name)) {
        return refuse('invalid');
      }
      const banned = checkBan(community, client);
      if (banned) return banned;
      const isTaken = people
        .all()
        .some(
          (otherPerson) =>
            otherPerson.id !== client.id && otherPerson.name.toLowerCase() === name.toLowerCase(),
        );
      if (isTaken) return refuse('taken');
      if (!client.admin && RESERVED_NAMES.test(name)) return refuse('reserved');
      if (wordFilter.isBlocked(name) || wordFilter.mask(name) !== name) return refuse('filtered');
      const lockEnd = people.getNameLockEnd(client.id);
      if (lockEnd !== null) return refuse('cooldown', { until: new Date(lockEnd).toISOString() });
      people.rename(client.id, name);
      const channel = readChannelId(client.socket.data.channel);
      if (channel) sendPresence(community, channel);
      return { name };
    },
  };
}

/**
 * Takes the person out of the list first and adds them back when `isOn`, so setting a reaction
 * twice counts once. A key left with no people is dropped: with like: ['a'], 'a' switching off
 * removes `like`. The room gets bare counts, as a person's own reactions differ by reader; the
 * caller gets both.
 */
export function setReaction(
  { chatLog, send }: CommunityContext,
  userId: string,
  message: ChatMessage,
  key: string,
  isOn: boolean,
) {
  const otherUserIds = (message.reactions?.[key] ?? []).filter((id) => id !== userId);
  const userIds = isOn ? [...otherUserIds, userId] : otherUserIds;
  const otherReactions = Object.entries(message.reactions ?? {}).filter(([otherKey]) => otherKey !== key);
  chatLog.update(message, {
    reactions: Object.fromEntries([...otherReactions, ...(userIds.length > 0 ? [[key, userIds]] : [])]),
  });
  const { reactions } = toReactionsJson(message.reactions ?? {});
  send(SOCKET_ROOMS.channel(message.channel), 'chat:reactions', {
    id: String(message.id),
    counts: reactions,
  });
  return toReactionsJson(message.reactions ?? {}, userId);
}
