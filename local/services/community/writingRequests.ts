import { asText } from '../http/asText.ts';
import { CHAT_CHANNELS } from './channels.ts';
import { channelOf, tellPresence } from './channelRequests.ts';
import { type Asker, type Hall, PLACES, refuse, type Reply, type Requests } from './hall.ts';
import { say } from './say.ts';
import { reactionsFor, type Written } from './talk.ts';

export const LIMITS = { perWindow: 5, windowMs: 10_000, newAccountGapMs: 2_000 };
const LONGEST = 500;
const EDITABLE_MS = 15 * 60_000;
/** The same text again within this time was sent twice by mistake. */
const SAME_MS = 30_000;
const REACTIONS = ['like', 'love', 'haha', 'fire', 'party', 'wow'];
const OWN_HOSTS = ['127.0.0.1', 'localhost'];
const RESERVED = /zanderloop|admin|moderator|^team|^nora$/i;

/** What a banned streamer is told, whatever they try. */
export const refuseBanned = ({ bans }: Hall, { id }: Pick<Asker, 'id'>): Reply | null => {
  const ban = bans.of(id);
  return ban && refuse('banned', { until: ban.until, reason: ban.reason });
};

/** Why a text may not be written, wherever in the community; null when it may. */
export function refuseText({ words }: Hall, { admin }: Pick<Asker, 'admin'>, text: string): Reply | null {
  if (words.isBlocked(text)) return refuse('filtered');
  const match = admin
    ? null
    : words.foreignLink(text, (host) => OWN_HOSTS.includes(host.split(':')[0] ?? ''));
  return match === null ? null : refuse('link', { match });
}

/** Sending, changing and liking messages, and one's own name. */
export function writingRequests(hall: Hall): Requests {
  const { talk, people, words, tell, ground } = hall;
  const { now } = ground;
  const sentAt = new Map<string, number[]>();

  /** How long somebody has to wait; 0 when they may write. */
  function waitOf(userId: string): number {
    const times = (sentAt.get(userId) ?? []).filter((at) => now() - at < LIMITS.windowMs);
    sentAt.set(userId, times);
    const first = times.at(-LIMITS.perWindow);
    return first === undefined ? 0 : first + LIMITS.windowMs - now();
  }
  const refuseBody = (asker: Asker, body: string): Reply | null => {
    if (body.trim() === '') return refuse('empty');
    if (Array.from(body).length > LONGEST) return refuse('too-long');
    return refuseText(hall, asker, body);
  };

  return {
    'chat:send'(asker, payload) {
      const channel = channelOf(payload.channel);
      if (!channel) return refuse('not-found');
      const nonce = asText(payload.nonce);
      const before = talk.inChannel(channel).filter(({ userId }) => userId === asker.id);
      const known = before.find((message) => nonce !== '' && message.nonce === nonce);
      if (known) return { message: talk.told(known, people, asker.id) };
      const banned = refuseBanned(hall, asker);
      if (banned) return banned;
      if (!asker.admin && CHAT_CHANNELS.find(({ id }) => id === channel)?.readOnly) return refuse('readonly');
      const body = asText(payload.body);
      const refusal = refuseBody(asker, body);
      if (refusal) return refusal;
      const wait = waitOf(asker.id);
      if (wait > 0) return refuse('rate', { retryAfterMs: wait });
      const masked = words.masked(body);
      const last = before.at(-1);
      if (last?.body === masked && now() - Date.parse(last.at) < SAME_MS) return refuse('duplicate');
      sentAt.get(asker.id)?.push(now());
      const quoted = talk.find(payload.replyTo);
      const message = say(hall, asker, {
        channel,
        body: masked,
        nonce,
        ...(quoted && { replyTo: quoted.id }),
      });
      for (const hear of hall.listeners) hear(message);
      return { message: talk.told(message, people, asker.id) };
    },
    'chat:edit'(asker, payload) {
      const message = talk.find(payload.id);
      if (!message) return refuse('not-found');
      if (message.userId !== asker.id) return refuse('forbidden');
      if (now() - Date.parse(message.at) > EDITABLE_MS) return refuse('too-old');
      const text = asText(payload.text);
      const refusal = refuseBanned(hall, asker) ?? refuseBody(asker, text);
      if (refusal) return refusal;
      const body = words.masked(text);
      if (body === message.body) return { unchanged: true };
      const editedAt = new Date(now()).toISOString();
      talk.change(message, { body, editedAt });
      tell(PLACES.channel(message.channel), 'chat:edited', { id: String(message.id), text: body, editedAt });
      return { text: body, editedAt };
    },
    'chat:react'(asker, payload) {
      const message = talk.find(payload.id);
      const key = asText(payload.emoji);
      if (!message) return refuse('not-found');
      if (!REACTIONS.includes(key)) return refuse('invalid');
      const banned = refuseBanned(hall, asker);
      if (banned) return banned;
      const { reactions, myReactions } = react(hall, asker.id, message, key, payload.on === true);
      return { counts: reactions, mine: myReactions };
    },
    'chat:setName'(asker, payload) {
      const name = asText(payload.name);
      if (!/^[A-Za-z0-9_][A-Za-z0-9._]{1,22}[A-Za-z0-9_]$/.test(name) || !/[A-Za-z0-9]/.test(name)) {
        return refuse('invalid');
      }
      const banned = refuseBanned(hall, asker);
      if (banned) return banned;
      const isTaken = people
        .all()
        .some((other) => other.id !== asker.id && other.name.toLowerCase() === name.toLowerCase());
      if (isTaken) return refuse('taken');
      if (!asker.admin && RESERVED.test(name)) return refuse('reserved');
      if (words.isBlocked(name) || words.masked(name) !== name) return refuse('filtered');
      const staysUntil = people.nameStaysUntil(asker.id);
      if (staysUntil !== null) return refuse('cooldown', { until: new Date(staysUntil).toISOString() });
      people.rename(asker.id, name);
      const channel = channelOf(asker.socket.data.channel);
      if (channel) tellPresence(hall, channel);
      return { name };
    },
  };
}

export function react({ talk, tell }: Hall, userId: string, message: Written, key: string, isOn: boolean) {
  const others = (message.reactions?.[key] ?? []).filter((id) => id !== userId);
  const who = isOn ? [...others, userId] : others;
  const rest = Object.entries(message.reactions ?? {}).filter(([known]) => known !== key);
  talk.change(message, { reactions: Object.fromEntries([...rest, ...(who.length > 0 ? [[key, who]] : [])]) });
  const { reactions } = reactionsFor(message.reactions ?? {});
  tell(PLACES.channel(message.channel), 'chat:reactions', { id: String(message.id), counts: reactions });
  return reactionsFor(message.reactions ?? {}, userId);
}
