import { dayKey } from '../../../data/community/chatTimes.ts';
import type { ChatMessage } from '../../../data/community/chatWire.ts';

export type ListItem =
  | { kind: 'day'; key: string; at: string }
  /** Messages of people whom the streamer has blocked; `id` is the first one's. */
  | { kind: 'hidden'; key: string; id: string; count: number; isOpen: boolean }
  | {
      kind: 'message';
      key: string;
      message: ChatMessage;
      /** It begins a group: with a face, a name and the time. */
      isHead: boolean;
      /** Of somebody who is blocked. */
      isDim: boolean;
    };

/** So long after the last one, the same person is introduced again. */
const GROUP_MS = 300_000;

function beginsGroup(message: ChatMessage, before: ChatMessage | null): boolean {
  return (
    before === null ||
    before.userId !== message.userId ||
    before.local?.state === 'failed' ||
    message.reply !== undefined ||
    Date.parse(message.at) - Date.parse(before.at) > GROUP_MS
  );
}

/** What the list shows, from the messages in their order. */
export function listItems(
  messages: readonly ChatMessage[],
  isBlocked: (userId: string) => boolean,
  opened: ReadonlySet<string>,
): ListItem[] {
  const items: ListItem[] = [];
  let before: ChatMessage | null = null;
  let day = '';
  let run: Extract<ListItem, { kind: 'hidden' }> | null = null;
  for (const message of messages) {
    const today = dayKey(message.at);
    if (today !== day) {
      items.push({ kind: 'day', key: `d:${today}:${message.id}`, at: message.at });
      [day, before, run] = [today, null, null];
    }
    const isDim = !message.local && isBlocked(message.userId);
    if (isDim && !run) {
      const { id } = message;
      run = { kind: 'hidden', key: `h:${id}`, id, count: 0, isOpen: opened.has(id) };
      items.push(run);
      before = null;
    } else if (!isDim && run) {
      [run, before] = [null, null];
    }
    if (run) run.count++;
    if (run && !run.isOpen) continue;
    const key = message.local ? `l:${message.local.nonce}` : message.id;
    items.push({ kind: 'message', key, message, isHead: beginsGroup(message, before), isDim });
    before = message;
  }
  return items;
}

const MOST_NAMES = 60;

/** Who can be mentioned: those who are here, then whoever wrote last. Each once, whatever the case. */
export function mentionNames(
  people: readonly { name: string }[],
  messages: readonly ChatMessage[],
  isBlockedName: (name: string) => boolean,
): string[] {
  const names = new Map<string, string>();
  const add = ({ name }: { name: string }) => {
    const key = name.toLowerCase();
    if (name !== '' && !names.has(key) && !isBlockedName(key)) names.set(key, name);
  };
  for (const person of people) add(person);
  for (let at = messages.length - 1; at >= 0 && names.size < MOST_NAMES; at--) {
    const message = messages[at];
    if (message && !message.local) add(message);
  }
  return [...names.values()].slice(0, MOST_NAMES);
}
