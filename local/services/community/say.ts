/*
 * Adds a line to the talk and then tells the channel, everybody, and finally each listener whom it
 * answers or calls. The order matters at the start: the id and time used in all later steps come
 * from the added message.
 */
import type { ChannelId } from './channels.ts';
import { type Hall, PLACES } from './hall.ts';
import type { Person } from './people.ts';
import type { Written } from './talk.ts';

interface Line {
  channel: ChannelId;
  body: string;
  replyTo?: number;
  nonce?: string;
}

const escaped = (name: string) => name.replace(/[.]/g, String.raw`\.`);

/** Whether the text calls this name; "@bob.smith" doesn't call bob. */
export const calls = (body: string, name: string): boolean =>
  new RegExp(String.raw`(?<![a-z0-9_.@])@${escaped(name)}(?![a-z0-9_]|\.[a-z0-9_])`, 'i').test(body);

/** Somebody writes, and everybody hears what concerns them. What may be written is decided before. */
export function say(hall: Hall, person: Person, line: Line): Written {
  const { talk, people, tell } = hall;
  const message = talk.add({ userId: person.id, ...line });
  const { channel, id, at, body } = message;
  const told = talk.told(message, people);
  tell(PLACES.channel(channel), 'chat:message', told);
  tell(PLACES.everybody, 'chat:activity', { channel, id: String(id), userId: person.id });
  // Undefined for a line that answers nothing, or whose original can't be found.
  const answered = message.replyTo === undefined ? undefined : talk.find(message.replyTo)?.userId;
  for (const listener of hall.idsIn(PLACES.everybody)) {
    const { name } = people.find(listener) ?? {};
    // An answered listener hears of it even without being called by name, and only once if both
    // apply.
    const kind = listener === answered ? 'reply' : 'mention';
    if (listener === person.id || !name || (kind === 'mention' && !calls(body, name))) continue;
    const news = { channel, id: String(id), fromId: person.id, from: person.name, snippet: body, kind, at };
    tell(PLACES.person(listener), 'chat:mention', news);
  }
  return message;
}
