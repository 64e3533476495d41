import { dayKey } from '../../../data/community/chatTimes.ts';
import type { ChatMessage } from '../../../data/community/chatProtocol.ts';

export type ChatListRow =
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
 * Returns the rows of the list for these messages, oldest first. `openedHiddenGroupIds` are the ids of the
 * hidden groups that the streamer has opened.
 */
export function createChatListRows(
  messages: readonly ChatMessage[],
  isBlocked: (userId: string) => boolean,
  openedHiddenGroupIds: ReadonlySet<string>,
): ChatListRow[] {
  const rows: ChatListRow[] = [];
  const ids = new Set(messages.map(({ id }) => id));
  let previousMessage: ChatMessage | null = null;
  let lastDay = '';
  let hiddenGroup: Extract<ChatListRow, { kind: 'hidden' }> | null = null;
  for (const message of messages) {
    const messageDay = dayKey(message.at);
    if (messageDay !== lastDay) {
      rows.push({ kind: 'day', key: `d:${messageDay}:${message.id}`, at: message.at });
      [lastDay, previousMessage, hiddenGroup] = [messageDay, null, null];
    }
    const isFromBlockedUser = !message.local && isBlocked(message.userId);
    if (isFromBlockedUser && !hiddenGroup) {
      const { id } = message;
      hiddenGroup = { kind: 'hidden', key: `h:${id}`, id, count: 0, isOpen: openedHiddenGroupIds.has(id) };
      rows.push(hiddenGroup);
      previousMessage = null;
    } else if (!isFromBlockedUser && hiddenGroup) {
      [hiddenGroup, previousMessage] = [null, null];
    }
    if (hiddenGroup) hiddenGroup.count++;
    if (hiddenGroup && !hiddenGroup.isOpen) continue;
    const key = message.local ? `l:${message.local.nonce}` : message.id;
    const { reply } = message;
    rows.push({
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
  return rows;
}

export interface ChatRowChunk {
  key: string;
  rows: ChatListRow[];
}

/** How many message ids belong to a chunk. */
const MESSAGE_IDS_PER_CHUNK = 64;
const getMessageId = (row: ChatListRow) =>
  row.kind === 'message' ? row.message.id : row.kind === 'day' ? row.key.split(':', 3)[2] : row.id;

/**
 * Divides the rows into chunks that are rendered separately. The chunk depends on the message's id alone: ids
 * 64 to 127 are in chunk "1". So older and newer messages don't change the other chunks.
 */
export function splitRowsByMessageIdRange(rows: readonly ChatListRow[]): ChatRowChunk[] {
  const chunks: ChatRowChunk[] = [];
  let chunkNumber = 0;
  for (const row of rows) {
    chunkNumber = Math.max(chunkNumber, Math.floor(Number(getMessageId(row)) / MESSAGE_IDS_PER_CHUNK) || 0);
    const key = String(chunkNumber);
    const lastChunk = chunks.at(-1);
    if (lastChunk?.key === key) lastChunk.rows.push(row);
    else chunks.push({ key, rows: [row] });
  }
  return chunks;
}

function isSameRow(row: ChatListRow, otherRow: ChatListRow | undefined): boolean {
  if (row.kind === 'message' && otherRow?.kind === 'message') {
    return (
      row.message === otherRow.message &&
      row.showsSender === otherRow.showsSender &&
      row.isFromBlockedUser === otherRow.isFromBlockedUser &&
      row.hasQuotedMessage === otherRow.hasQuotedMessage &&
      row.isQuotedUserBlocked === otherRow.isQuotedUserBlocked
    );
  }
  const isSameHiddenGroup =
    row.kind !== 'hidden' ||
    (otherRow?.kind === 'hidden' && row.count === otherRow.count && row.isOpen === otherRow.isOpen);
  return row.key === otherRow?.key && isSameHiddenGroup;
}

/** Whether two chunks show the same rows. */
export const hasSameRows = (rows: readonly ChatListRow[], otherRows: readonly ChatListRow[]): boolean =>
  rows.length === otherRows.length && rows.every((row, index) => isSameRow(row, otherRows[index]));

const MAX_MENTIONABLE_NAMES = 60;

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
  for (let index = messages.length - 1; index >= 0 && names.size < MAX_MENTIONABLE_NAMES; index--) {
    const message = messages[index];
    if (message && !message.local) add(message);
  }
  return [...names.values()].slice(0, MAX_MENTIONABLE_NAMES);
}
