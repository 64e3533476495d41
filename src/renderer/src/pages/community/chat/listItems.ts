import { dayKey } from '../../../data/community/chatTimes.ts';
import type { ChatMessage } from '../../../data/community/chatProtocol.ts';

export type ListItem =
  | { kind: 'day'; key: string; at: string }
  /** Messages of blocked users in a row. `id` is the id of the first of them. */
  | { kind: 'hidden'; key: string; id: string; count: number; isOpen: boolean }
  | {
      kind: 'message';
      key: string;
      message: ChatMessage;
      /** Whether the row shows the sender's avatar and name and the time. */
      isHead: boolean;
      /** Whether the sender is blocked. */
      isDim: boolean;
      /** Whether the message that this one replies to is in the list. */
      hasParent: boolean;
      isParentBlocked: boolean;
    };

/** After a longer pause, the sender is shown again, in ms. */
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

/**
 * Returns the rows of the list for these messages, oldest first. `openedGroups` are the ids of the hidden
 * groups that the streamer has opened.
 */
export function listItems(
  messages: readonly ChatMessage[],
  isBlocked: (userId: string) => boolean,
  opened: ReadonlySet<string>,
): ListItem[] {
  const items: ListItem[] = [];
  const ids = new Set(messages.map(({ id }) => id));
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
    const { reply } = message;
    items.push({
      kind: 'message',
      key,
      message,
      isHead: beginsGroup(message, before),
      isDim,
      hasParent: reply !== undefined && ids.has(reply.id),
      isParentBlocked: reply !== undefined && !reply.gone && isBlocked(reply.userId),
    });
    before = message;
  }
  return items;
}

export interface Stretch {
  key: string;
  items: ListItem[];
}

/** How many message ids belong to a chunk. */
const STRETCH = 64;
const idOf = (item: ListItem) =>
  item.kind === 'message' ? item.message.id : item.kind === 'day' ? item.key.split(':', 3)[2] : item.id;

/**
 * Divides the rows into chunks that are rendered separately. The chunk depends on the message's id alone: ids
 * 64 to 127 are in chunk "1". So older and newer messages don't change the other chunks.
 */
export function stretchesOf(items: readonly ListItem[]): Stretch[] {
  const stretches: Stretch[] = [];
  let last = 0;
  for (const item of items) {
    last = Math.max(last, Math.floor(Number(idOf(item)) / STRETCH) || 0);
    const key = String(last);
    const open = stretches.at(-1);
    if (open?.key === key) open.items.push(item);
    else stretches.push({ key, items: [item] });
  }
  return stretches;
}

function isSameItem(one: ListItem, other: ListItem | undefined): boolean {
  if (one.kind === 'message' && other?.kind === 'message') {
    return (
      one.message === other.message &&
      one.isHead === other.isHead &&
      one.isDim === other.isDim &&
      one.hasParent === other.hasParent &&
      one.isParentBlocked === other.isParentBlocked
    );
  }
  const isSameRun =
    one.kind !== 'hidden' ||
    (other?.kind === 'hidden' && one.count === other.count && one.isOpen === other.isOpen);
  return one.key === other?.key && isSameRun;
}

/** Whether two chunks show the same rows. */
export const isSameStretch = (one: readonly ListItem[], other: readonly ListItem[]): boolean =>
  one.length === other.length && one.every((item, index) => isSameItem(item, other[index]));

const MOST_NAMES = 60;

/**
 * Returns the names that can be mentioned: first the users in the channel, then those who wrote last. Each
 * name is listed once, regardless of upper and lower case.
 */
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
