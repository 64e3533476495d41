/*
 * Delivers a new message in three widths: the full message to its channel, a notice without the
 * text to everybody, and a personal notification to those it concerns. The message is added to the
 * log first, because everything sent afterwards uses the id and time from there.
 */
import type { ChannelId } from './channels.ts';
import { type CommunityContext, SOCKET_ROOMS } from './communityContext.ts';
import type { Person } from './peopleDirectory.ts';
import type { ChatMessage } from './chatLog.ts';

interface NewMessage {
  channel: ChannelId;
  body: string;
  replyTo?: number;
  nonce?: string;
}

const escapeDots = (name: string) => name.replace(/[.]/g, String.raw`\.`);

/** Whether the text mentions this name. "@bob.smith" doesn't mention "bob". */
export const mentionsName = (body: string, name: string): boolean =>
  new RegExp(String.raw`(?<![a-z0-9_.@])@${escapeDots(name)}(?![a-z0-9_]|\.[a-z0-9_])`, 'i').test(body);

/**
 * Saves a message, sends it to the channel, and notifies the people whom it mentions or replies to. The
 * caller must have checked the text.
 */
export function postMessage(
  community: CommunityContext,
  person: Person,
  newMessage: NewMessage,
): ChatMessage {
  const { chatLog, people, send } = community;
  const message = chatLog.add({ userId: person.id, ...newMessage });
  const { channel, id, at, body } = message;
  const messageJson = chatLog.toJson(message, people);
  send(SOCKET_ROOMS.channel(channel), 'chat:message', messageJson);
  send(SOCKET_ROOMS.everybody, 'chat:activity', { channel, id: String(id), userId: person.id });
  // Stays undefined if the message is no reply or the original is gone. Then nobody gets a 'reply'
  // notification.
  const repliedAuthorId =
    message.replyTo === undefined ? undefined : chatLog.findMessage(message.replyTo)?.userId;
  for (const personId of community.listPeopleIn(SOCKET_ROOMS.everybody)) {
    const { name } = people.findPerson(personId) ?? {};
    // Being replied to takes precedence, so an author who is also mentioned gets one notification,
    // not two.
    const kind = personId === repliedAuthorId ? 'reply' : 'mention';
    // Skips the sender, people without a known name, and those who are neither replied to nor
    // mentioned.
    if (personId === person.id || !name || (kind === 'mention' && !mentionsName(body, name))) continue;
    const mention = {
      channel,
      id: String(id),
      fromId: person.id,
      from: person.name,
      snippet: body,
      kind,
      at,
    };
    send(SOCKET_ROOMS.person(personId), 'chat:mention', mention);
  }
  return message;
}
