import { expect, test } from 'vitest';
import { createIdeaBoard } from './board.ts';
import type { AckResult } from './chatProtocol.ts';
import { createFakeCommunityClient } from './createFakeCommunityClient.ts';
import {
  createSupportTicketStore,
  getStaleTickets,
  setTicketStatusRetrying,
  getStaffTickets,
} from './tickets.ts';

const post = (id: string, fields: object = {}) => ({
  id,
  title: `Post ${id}`,
  userId: 'u1',
  votes: 3,
  ...fields,
});
const ids = (list: readonly { id: string }[] | null | undefined) => list?.map(({ id }) => id);

async function openBoard(posts: object[] = [post('a'), post('b')]) {
  const service = createFakeCommunityClient();
  const board = createIdeaBoard(service.client);
  board.start();
  await service.respond('post:list', { ok: true, posts, hasMore: true });
  return { ...service, board, now: () => board.state.get() };
}

test('the next page adds only new posts, and new posts are not inserted into a list that is sorted by votes', async () => {
  const { board, now: getState, respond, sendEvent } = await openBoard([post('a'), post('b'), { id: 7 }]);
  void board.loadMore();
  sendEvent('post:removed', { id: 'a' });
  sendEvent('post:new', post('new'));
  await respond('post:list', { ok: true, posts: [post('a'), post('b'), post('c')] });
  expect(ids(getState().posts)).toEqual(['b', 'c']);
  expect(getState().hasMore).toBe(false);
  board.setListOptions({ sort: 'new', filter: 'planned' });
  await respond('post:list', { ok: true, posts: [] });
  sendEvent('post:new', post('open'));
  sendEvent('post:new', post('planned', { status: 'planned' }));
  expect(ids(getState().posts)).toEqual(['planned']);
});

test('the response to an older request is ignored', async () => {
  const { board, now: getState, requests } = await openBoard();
  board.setListOptions({ sort: 'new' });
  board.setListOptions({ sort: 'active' });
  const [olderRequest, newestRequest] = requests.splice(0);
  newestRequest?.reply({ ok: true, posts: [post('newest')] });
  olderRequest?.reply({ ok: true, posts: [post('late')] });
  await Promise.resolve();
  await Promise.resolve();
  expect(ids(getState().posts)).toEqual(['newest']);
});

test('after a lost connection, the list has as many pages as before, and the order that was chosen meanwhile', async () => {
  const { board, now: getState, respond, setConnection } = await openBoard();
  void board.loadMore();
  // The connection breaks before the server has responded.
  await respond('post:list', { ok: false, code: 'timeout' });
  setConnection('reconnecting');
  setConnection('online');
  await respond('post:list', { ok: true, posts: [post('b'), post('a')], hasMore: true });
  await respond('post:list', { ok: true, posts: [post('c')], hasMore: true });
  expect(ids(getState().posts)).toEqual(['b', 'a', 'c']);
  // Pages keep the order of the rows while this is the same.
  expect(getState().loadedOptions).toBe('top all 2');
  setConnection('reconnecting');
  board.setListOptions({ sort: 'new' });
  expect(getState().loadedOptions).toBe('top all 2');
  setConnection('online');
  expect(await respond('post:list', { ok: true, posts: [post('n')], hasMore: true })).toMatchObject({
    sort: 'new',
  });
  expect(getState()).toMatchObject({ loadedOptions: 'new all 1', posts: [{ id: 'n' }] });
});

test('a vote is shown at each click, and finally as the server has confirmed it', async () => {
  const { board, now: getState, respond } = await openBoard([post('a', { votes: 0 })]);
  const getShownVote = () => [getState().posts?.[0]?.voted, getState().posts?.[0]?.votes];
  void board.vote('a');
  expect(getShownVote()).toEqual([true, 1]);
  void board.vote('a');
  expect(getShownVote()).toEqual([false, 0]);
  await respond('post:vote', { ok: true, votes: 5 });
  expect(getShownVote()).toEqual([false, 0]);
  await respond('post:vote', { ok: false, code: 'rate' });
  expect(getShownVote()).toEqual([true, 5]);
  expect(getState().failure?.code).toBe('rate');
});

test('a post that is sent again has the same nonce, and a changed post has a new one', async () => {
  const { board, now: getState, respond, sendEvent } = await openBoard();
  const nonces: unknown[] = [];
  const create = async (title: string, reply: AckResult) => {
    const result = board.create(title, 'body');
    nonces.push((await respond('post:create', reply)).nonce);
    return result;
  };
  expect(await create('One', { ok: false, code: 'timeout' })).toMatchObject({ code: 'timeout' });
  expect(await create('One!', { ok: true })).toMatchObject({ code: 'generic' });
  expect(await create('One!', { ok: true, post: post('mine') })).toBeNull();
  expect(new Set(nonces).size).toBe(2);
  expect(nonces[1]).toBe(nonces[2]);

  expect(getState().openEntry).toMatchObject({ id: 'mine', post: { title: 'Post mine' }, replies: null });
  const reply = { id: 'r1', postId: 'mine', body: 'hi' };
  sendEvent('post:reply', reply);
  await respond('post:get', { ok: true, post: post('mine'), replies: [] });
  const sent = board.reply('hi');
  await respond('post:reply', { ok: true, reply });
  expect(await sent).toBe(true);
  expect(ids(getState().openEntry?.replies)).toEqual(['r1']);
  sendEvent('post:removed', { id: 'mine' });
  expect(getState().openEntry).toBeNull();
  expect(ids(getState().posts)).toEqual(['a', 'b']);
});

const DAY_MS = 86_400_000;
const NOW = Date.parse('2026-12-20T12:00:00Z');
const ticket = (id: string, status: string, daysAgo: number, fields: object = {}) => ({
  id,
  status,
  userId: 'u2',
  updatedAt: new Date(NOW - daysAgo * DAY_MS).toISOString(),
  ...fields,
});

test('staff see all tickets and can close those that were answered a week ago', async () => {
  const { client, respond, sendEvent } = createFakeCommunityClient({ admin: true });
  const tickets = createSupportTicketStore(client, () => NOW);
  tickets.start();
  const getState = () => tickets.state.get();
  await respond('ticket:list', {
    ok: true,
    tickets: [
      ticket('new', 'open', 1),
      ticket('old', 'open', 3),
      ticket('week', 'answered', 7),
      ticket('almost', 'answered', 6.99),
      ticket('long', 'answered', 9),
    ],
  });
  expect(ids(getStaffTickets(getState(), 'open'))).toEqual(['old', 'new']);
  expect(ids(getStaleTickets(getState()))).toEqual(['week', 'long']);
  sendEvent('ticket:updated', { ticket: ticket('old', 'closed', 0) });
  expect(ids(getStaffTickets(getState(), 'open'))).toEqual(['new']);

  const closing = tickets.closeStaleTickets();
  await respond('ticket:status', { ok: true, ticket: ticket('week', 'closed', 0) });
  expect(getState().closingProgress).toEqual({ n: 2, of: 2 });
  await respond('ticket:status', { ok: false, code: 'forbidden' });
  await closing;
  expect(getState()).toMatchObject({ closingProgress: null, failure: { code: 'forbidden' } });
  expect(ids(getStaffTickets(getState(), 'answered'))).toEqual(['almost', 'long']);
});

test("a user's own list contains only tickets that match its filter", async () => {
  const { client, respond, sendEvent } = createFakeCommunityClient();
  const tickets = createSupportTicketStore(client, () => NOW);
  tickets.start();
  await respond('ticket:list', { ok: true, tickets: [] });
  tickets.setListOptions({ ownTicketsFilter: 'active' });
  const createOwnTicket = (status: string) => ticket('1', status, 0, { userId: undefined });
  await respond('ticket:list', { ok: true, tickets: [createOwnTicket('open')] });
  sendEvent('ticket:updated', { ticket: ticket('2', 'open', 0) });
  expect(ids(tickets.state.get().ownTickets)).toEqual(['1']);
  sendEvent('ticket:updated', { ticket: createOwnTicket('closed') });
  expect(tickets.state.get().ownTickets).toEqual([]);
});

test('a request that the server postpones is repeated after the requested time, up to five times', async () => {
  const waits: number[] = [];
  const codes: AckResult[] = [
    { ok: false, code: 'rate', retryAfterMs: 20_000 },
    { ok: false, code: 'rate' },
    { ok: true },
  ];
  const waitFor = async (ms: number) => void waits.push(ms);
  const boardCall = async () => codes.shift() ?? { ok: false, code: 'rate', retryAfterMs: 1 };
  expect(await setTicketStatusRetrying({ boardCall }, '1', 'closed', waitFor)).toEqual({ ok: true });
  expect(waits).toEqual([8_000, 5_200]);
  expect(await setTicketStatusRetrying({ boardCall }, '1', 'closed', waitFor)).toMatchObject({
    code: 'rate',
  });
  expect(waits).toHaveLength(7);
});
