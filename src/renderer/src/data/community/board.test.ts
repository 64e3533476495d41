import { expect, test } from 'vitest';
import { createBoard } from './board.ts';
import type { AckResult } from './chatProtocol.ts';
import { createFakeCommunityClient } from './createFakeCommunityClient.ts';
import { createTickets, getStaleTickets, setTicketStatusRetrying, getStaffTickets } from './tickets.ts';

const post = (id: string, more: object = {}) => ({
  id,
  title: `Post ${id}`,
  userId: 'u1',
  votes: 3,
  ...more,
});
const ids = (list: readonly { id: string }[] | null | undefined) => list?.map(({ id }) => id);

async function openBoard(posts: object[] = [post('a'), post('b')]) {
  const service = createFakeCommunityClient();
  const board = createBoard(service.client);
  board.start();
  await service.answer('post:list', { ok: true, posts, hasMore: true });
  return { ...service, board, now: () => board.state.get() };
}

test('adds a page without what is listed, and nothing new to a list by votes', async () => {
  const { board, now, answer, tell } = await openBoard([post('a'), post('b'), { id: 7 }]);
  void board.loadMore();
  tell('post:removed', { id: 'a' });
  tell('post:new', post('new'));
  await answer('post:list', { ok: true, posts: [post('a'), post('b'), post('c')] });
  expect(ids(now().posts)).toEqual(['b', 'c']);
  expect(now().hasMore).toBe(false);
  board.setListOptions({ sort: 'new', filter: 'planned' });
  await answer('post:list', { ok: true, posts: [] });
  tell('post:new', post('open'));
  tell('post:new', post('planned', { status: 'planned' }));
  expect(ids(now().posts)).toEqual(['planned']);
});

test('only the newest question counts', async () => {
  const { board, now, requests } = await openBoard();
  board.setListOptions({ sort: 'new' });
  board.setListOptions({ sort: 'active' });
  const [late, newest] = requests.splice(0);
  newest?.reply({ ok: true, posts: [post('newest')] });
  late?.reply({ ok: true, posts: [post('late')] });
  await Promise.resolve();
  await Promise.resolve();
  expect(ids(now().posts)).toEqual(['newest']);
});

test('shows each press of a vote at once, and what the service has in the end', async () => {
  const { board, now, answer } = await openBoard([post('a', { votes: 0 })]);
  const shown = () => [now().posts?.[0]?.voted, now().posts?.[0]?.votes];
  void board.vote('a');
  expect(shown()).toEqual([true, 1]);
  void board.vote('a');
  expect(shown()).toEqual([false, 0]);
  await answer('post:vote', { ok: true, votes: 5 });
  expect(shown()).toEqual([false, 0]);
  await answer('post:vote', { ok: false, code: 'rate' });
  expect(shown()).toEqual([true, 5]);
  expect(now().failure?.code).toBe('rate');
});

test('sends a suggestion again under the same number, and another text under its own', async () => {
  const { board, now, answer, tell } = await openBoard();
  const nonces: unknown[] = [];
  const create = async (title: string, reply: AckResult) => {
    const done = board.create(title, 'body');
    nonces.push((await answer('post:create', reply)).nonce);
    return done;
  };
  expect(await create('One', { ok: false, code: 'timeout' })).toMatchObject({ code: 'timeout' });
  expect(await create('One!', { ok: true })).toMatchObject({ code: 'generic' });
  expect(await create('One!', { ok: true, post: post('mine') })).toBeNull();
  expect(new Set(nonces).size).toBe(2);
  expect(nonces[1]).toBe(nonces[2]);

  expect(now().opened).toMatchObject({ id: 'mine', post: { title: 'Post mine' }, replies: null });
  const reply = { id: 'r1', postId: 'mine', body: 'hi' };
  tell('post:reply', reply);
  await answer('post:get', { ok: true, post: post('mine'), replies: [] });
  const sent = board.reply('hi');
  await answer('post:reply', { ok: true, reply });
  expect(await sent).toBe(true);
  expect(ids(now().opened?.replies)).toEqual(['r1']);
  tell('post:removed', { id: 'mine' });
  expect(now().opened).toBeNull();
  expect(ids(now().posts)).toEqual(['a', 'b']);
});

const DAY_MS = 86_400_000;
const NOW = Date.parse('2026-12-20T12:00:00Z');
const ticket = (id: string, status: string, daysAgo: number, more: object = {}) => ({
  id,
  status,
  userId: 'u2',
  updatedAt: new Date(NOW - daysAgo * DAY_MS).toISOString(),
  ...more,
});

test('files the tickets of everybody for staff, and marks the quiet ones done', async () => {
  const { client, answer, tell } = createFakeCommunityClient({ admin: true });
  const tickets = createTickets(client, () => NOW);
  tickets.start();
  const now = () => tickets.state.get();
  await answer('ticket:list', {
    ok: true,
    tickets: [
      ticket('new', 'open', 1),
      ticket('old', 'open', 3),
      ticket('week', 'answered', 7),
      ticket('almost', 'answered', 6.99),
      ticket('long', 'answered', 9),
    ],
  });
  expect(ids(getStaffTickets(now(), 'open'))).toEqual(['old', 'new']);
  expect(ids(getStaleTickets(now()))).toEqual(['week', 'long']);
  tell('ticket:updated', { ticket: ticket('old', 'closed', 0) });
  expect(ids(getStaffTickets(now(), 'open'))).toEqual(['new']);

  const filed = tickets.closeStaleTickets();
  await answer('ticket:status', { ok: true, ticket: ticket('week', 'closed', 0) });
  expect(now().closingProgress).toEqual({ n: 2, of: 2 });
  await answer('ticket:status', { ok: false, code: 'forbidden' });
  await filed;
  expect(now()).toMatchObject({ closingProgress: null, failure: { code: 'forbidden' } });
  expect(ids(getStaffTickets(now(), 'answered'))).toEqual(['almost', 'long']);
});

test("keeps a user's own list by its filter", async () => {
  const { client, answer, tell } = createFakeCommunityClient();
  const tickets = createTickets(client, () => NOW);
  tickets.start();
  await answer('ticket:list', { ok: true, tickets: [] });
  tickets.setListOptions({ filter: 'active' });
  const own = (status: string) => ticket('1', status, 0, { userId: undefined });
  await answer('ticket:list', { ok: true, tickets: [own('open')] });
  tell('ticket:updated', { ticket: ticket('2', 'open', 0) });
  expect(ids(tickets.state.get().mine)).toEqual(['1']);
  tell('ticket:updated', { ticket: own('closed') });
  expect(tickets.state.get().mine).toEqual([]);
});

test('waits as long as the service asks for, five times', async () => {
  const waits: number[] = [];
  const codes: AckResult[] = [
    { ok: false, code: 'rate', retryAfterMs: 20_000 },
    { ok: false, code: 'rate' },
    { ok: true },
  ];
  const pause = async (ms: number) => void waits.push(ms);
  const boardCall = async () => codes.shift() ?? { ok: false, code: 'rate', retryAfterMs: 1 };
  expect(await setTicketStatusRetrying({ boardCall }, '1', 'closed', pause)).toEqual({ ok: true });
  expect(waits).toEqual([8_000, 5_200]);
  expect(await setTicketStatusRetrying({ boardCall }, '1', 'closed', pause)).toMatchObject({ code: 'rate' });
  expect(waits).toHaveLength(7);
});
