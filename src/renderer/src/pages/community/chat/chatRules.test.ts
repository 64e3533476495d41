import { expect, test } from 'vitest';
import type { ChatMessage } from '../../../data/community/chatProtocol.ts';
import { createChatListRows, getMentionableNames, splitRowsByMessageIdRange } from './chatListRows.ts';
import { findTypedMention, insertMention, suggestNames } from './typedMention.ts';

const NOON = new Date(2026, 10, 3, 12).getTime();
const createMessage = (
  id: number,
  userId: string,
  minutesAfterNoon: number,
  overrides: Partial<ChatMessage> = {},
): ChatMessage => ({
  id: String(id),
  channel: 'general',
  userId,
  name: userId,
  admin: false,
  body: `text ${id}`,
  at: new Date(NOON + minutesAfterNoon * 60_000).toISOString(),
  ...overrides,
});
const describeItems = (messages: ChatMessage[], blocked: string[] = [], opened: string[] = []) =>
  createChatListRows(messages, (userId) => blocked.includes(userId), new Set(opened)).map((item) =>
    item.kind === 'message'
      ? `${item.showsSender ? 'head' : 'row'} ${item.key}${item.isFromBlockedUser ? ' dim' : ''}`
      : item.kind === 'hidden'
        ? `hidden ${item.count}`
        : item.kind,
  );

test('the sender is shown again after a pause, for a reply, and after a message that failed', () => {
  const reply = { id: '1', userId: 'tom', name: 'tom', text: '' };
  const local = { state: 'failed', nonce: 'n', attempts: 1 } as const;
  expect(
    describeItems([
      createMessage(1, 'mia', 0),
      createMessage(2, 'mia', 4),
      createMessage(3, 'mia', 9.1),
      createMessage(4, 'mia', 9.2, { reply }),
      createMessage(5, 'tom', 9.3),
      createMessage(6, 'tom', 9.4, { local }),
      createMessage(7, 'tom', 9.5, { local: { ...local, nonce: 'm' } }),
    ]),
  ).toEqual(['day', 'head 1', 'row 2', 'head 3', 'head 4', 'head 5', 'row l:n', 'head l:m']);
});

test('consecutive messages of blocked users are hidden in one row, but each day has its own', () => {
  const messages = [
    createMessage(1, 'mia', 0),
    createMessage(2, 'bad', 1),
    createMessage(3, 'worse', 2),
    createMessage(4, 'bad', 13 * 60),
    createMessage(5, 'mia', 13 * 60 + 1),
  ];
  expect(describeItems(messages, ['bad', 'worse'])).toEqual([
    'day',
    'head 1',
    'hidden 2',
    'day',
    'hidden 1',
    'head 5',
  ]);
  expect(describeItems(messages, ['bad', 'worse'], ['2'])).toEqual(
    expect.arrayContaining(['hidden 2', 'head 2 dim', 'head 3 dim', 'hidden 1']),
  );
});

test('the list is divided into chunks that stay the same when messages are added at either end', () => {
  const keys = (from: number, to: number) => {
    const ids = Array.from({ length: to - from }, (_, index) => from + index);
    const chunks = splitRowsByMessageIdRange(
      createChatListRows(
        ids.map((id) => createMessage(id, 'mia', id / 100)),
        () => false,
        new Set(),
      ),
    );
    return chunks.map(({ key }) => key);
  };
  expect(keys(100, 200)).toEqual(['1', '2', '3']);
  expect(keys(50, 300)).toEqual(['0', '1', '2', '3', '4']);
});

test('suggestions for mentions begin with the users in the channel and contain no name twice', () => {
  const messages = [
    createMessage(1, 'old', 0),
    createMessage(2, 'Mia', 1),
    createMessage(3, 'new', 2),
    createMessage(4, 'bad', 3),
  ];
  expect(getMentionableNames([{ name: 'mia' }], messages, (name) => name === 'bad')).toEqual([
    'mia',
    'new',
    'old',
  ]);
});

test.each([
  ['a@b', 3, null],
  ['hi @Ma', 6, 'ma'],
  ['@', 1, ''],
  ['@@ma', 4, null],
  ['hi @ma there', 12, null],
])('finds the mention that is being typed in "%s"', (text, caret, query) => {
  expect(findTypedMention(text, caret)?.query.toLowerCase() ?? null).toBe(query);
});

test('suggests neither a name that is already complete nor the streamer', () => {
  expect(suggestNames(['Mario', 'ma', 'mamma', 'tom'], 'ma', 'MARIO')).toEqual(['mamma']);
});

test.each([
  ['@Mario rest', 4, '@Mario rest', 7],
  ['@Mar rest', 4, '@Mario rest', 7],
  ['hi @mちょっと来て', 5, 'hi @Mario ちょっと来て', 10],
])('a chosen name replaces only its typed beginning in "%s"', (text, caret, expectedText, expectedCaret) => {
  const word = findTypedMention(text, caret);
  expect(word && insertMention(text, caret, word, 'Mario')).toEqual({
    text: expectedText,
    caret: expectedCaret,
  });
});
