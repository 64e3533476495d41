import { dayKey } from '../../../data/community/chatTimes.ts';
import type { ChatMessage } from '../../../data/community/chatProtocol.ts';

export type ListItem =
  | { kind: 'day'; key: string; at: string }
  /** Stands for one or more consecutive messages of blocked users. `id` is the id of the first message. */
  | { kind: 'hidden'; key: string; id: string; count: number; isOpen: boolean }
  | {
      kind: 'message';
      key: string;
      message: ChatMessage;
      /** Whether the row shows the sender's avatar and name and the time. */
      showsSender: boolean;
      isFromBlockedUser: boolean;
      /** Whether the message that this one replies to is in the list. */
      hasQuotedMessage: boolean;
      isQuotedUserBlocked: boolean;
    };

/** If a sender pauses for longer than this, in ms, the next message shows the sender again. */
const MAX_GROUP_PAUSE_MS = 300_000;

function shouldShowSender(message: ChatMessage, previousMessage: ChatMessage | null): boolean {
  return (
    previousMessage === null ||
    previousMessage.userId !== message.userId ||
    previousMessage.local?.state === 'failed' ||
    message.reply !== undefined ||
    Date.parse(message.at) - Date.parse(previousMessage.at) > MAX_GROUP_PAUSE_MS
  );
}

/**
 * Returns the rows of the list for these messages, oldest first. `openedGroups` are the ids of the hidden
 * groups that the streamer has opened.
 */
export function createListItems(
  messages: readonly ChatMessage[],
  isBlocked: (userId: string) => boolean,
  openedGroups: ReadonlySet<string>,
): ListItem[] {
  const items: ListItem[] = [];
  const ids = new Set(messages.map(({ id }) => id));
  let previousMessage: ChatMessage | null = null;
  let lastDay = '';
  let hiddenGroup: Extract<ListItem, { kind: 'hidden' }> | null = null;
  for (const message of messages) {
    const messageDay = dayKey(message.at);
    if (messageDay !== lastDay) {
      items.push({ kind: 'day', key: `d:${messageDay}:${message.id}`, at: message.at });
      [lastDay, previousMessage, hiddenGroup] = [messageDay, null, null];
    }
    const isFromBlockedUser = !message.local && isBlocked(message.userId);
    if (isFromBlockedUser && !hiddenGroup) {
      const { id } = message;
      hiddenGroup = { kind: 'hidden', key: `h:${id}`, id, count: 0, isOpen: openedGroups.has(id) };
      items.push(hiddenGroup);
      previousMessage = null;
    } else if (!isFromBlockedUser && hiddenGroup) {
      [hiddenGroup, previousMessage] = [null, null];
    }
    if (hiddenGroup) hiddenGroup.count++;
    if (hiddenGroup && !hiddenGroup.isOpen) continue;
    const key = message.local ? `l:${message.local.nonce}` : message.id;
    const { reply } = message;
    items.push({
      kind: 'message',
      key,
      message,
      showsSender: shouldShowSender(message, previousMessage),
      isFromBlockedUser,
      hasQuotedMessage: reply !== undefined && ids.has(reply.id),
      isQuotedUserBlocked: reply !== undefined && !reply.gone && isBlocked(reply.userId),
    });
    previousMessage = message;
  }
  return items;
}

export interface ListChunk {
  key: string;
  items: ListItem[];
}

/** How many message ids belong to a chunk. */
const IDS_PER_CHUNK = 64;
const getMessageId = (item: ListItem) =>
  item.kind === 'message' ? item.message.id : item.kind === 'day' ? item.key.split(':', 3)[2] : item.id;

/**
 * Divides the rows into chunks that are rendered separately. The chunk depends on the message's id alone: ids
 * 64 to 127 are in chunk "1". So older and newer messages don't change the other chunks.
 */
export function splitIntoChunks(items: readonly ListItem[]): ListChunk[] {
  const chunks: ListChunk[] = [];
  let chunkNumber = 0;
  for (const item of items) {
    chunkNumber = Math.max(chunkNumber, Math.floor(Number(getMessageId(item)) / IDS_PER_CHUNK) || 0);
    const key = String(chunkNumber);
    const lastChunk = chunks.at(-1);
    if (lastChunk?.key === key) lastChunk.items.push(item);
    else chunks.push({ key, items: [item] });
  }
  return chunks;
}

function isSameItem(item: ListItem, otherItem: ListItem | undefined): boolean {
  if (item.kind === 'message' && otherItem?.kind === 'message') {
    return (
      item.message === otherItem.message &&
      item.showsSender === otherItem.showsSender &&
      item.isFromBlockedUser === otherItem.isFromBlockedUser &&
      item.hasQuotedMessage === otherItem.hasQuotedMessage &&
      item.isQuotedUserBlocked === otherItem.isQuotedUserBlocked
    );
  }
  const isSameHiddenGroup =
    item.kind !== 'hidden' ||
    (otherItem?.kind === 'hidden' && item.count === otherItem.count && item.isOpen === otherItem.isOpen);
  return item.key === otherItem?.key && isSameHiddenGroup;
}

/** Whether two chunks show the same rows. */
export const isSameChunk = (items: readonly ListItem[], otherItems: readonly ListItem[]): boolean =>
  items.length === otherItems.length && items.every((item, index) => isSameItem(item, otherItems[index]));

const MAX_NAMES = 60;

/**
 * Returns the names that can be mentioned: first the users in the channel, then those who wrote last. Each
 * name is listed once, regardless of upper and lower case.
 */
export function getMentionableNames(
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
  for (let index = messages.length - 1; index >= 0 && names.size < MAX_NAMES; index--) {
    const message = messages[index];
    if (message && !message.local) add(message);
  }
  return [...names.values()].slice(0, MAX_NAMES);
}
