import { fieldsOf, isRecord, listOf, numberOf } from '../../../../shared/fields.ts';
import { createStore } from '../createStore.ts';
import { toRequestFailure } from './chatSending.ts';
import { clipText } from './chatText.ts';
import type { BoardEvent } from './boardConnection.ts';
import type { CommunityClient } from './communityClient.ts';
import { createLatestRequest } from './createLatestRequest.ts';
import { createIdempotentSender, type RequestFailure } from './createIdempotentSender.ts';
import { onCommunityOnline } from './onCommunityOnline.ts';

export const boardPostStatuses = ['open', 'planned', 'progress', 'done', 'declined'] as const;
export type BoardPostStatus = (typeof boardPostStatuses)[number];
export const boardSorts = ['top', 'new', 'active'] as const;
export type BoardSort = (typeof boardSorts)[number];

export interface BoardAuthor {
  userId: string;
  name: string;
  admin: boolean;
  badges: readonly string[];
}
export interface BoardPost extends BoardAuthor {
  id: string;
  title: string;
  body: string;
  status: BoardPostStatus;
  votes: number;
  voted: boolean;
  replies: number;
  pinned: boolean;
  /** ISO, as `lastAt`. */
  at: string;
  lastAt: string;
}
export interface BoardReply extends BoardAuthor {
  id: string;
  postId: string;
  body: string;
  at: string;
}

const isStatus = (raw: unknown): raw is BoardPostStatus => boardPostStatuses.includes(raw as BoardPostStatus);

const parseAuthor = ({ userId, name, admin, badges }: Record<string, unknown>): BoardAuthor => ({
  userId: clipText(userId, 100),
  name: clipText(name, 60) || '?',
  admin: admin === true,
  badges: listOf(badges).filter((badge) => typeof badge === 'string'),
});

export function parseBoardPost(raw: unknown): BoardPost | null {
  if (!isRecord(raw) || typeof raw.id !== 'string') return null;
  return {
    ...parseAuthor(raw),
    id: raw.id,
    title: clipText(raw.title, 200),
    body: clipText(raw.body, 8_000),
    status: isStatus(raw.status) ? raw.status : 'open',
    votes: numberOf(raw.votes),
    voted: raw.voted === true,
    replies: numberOf(raw.replies),
    pinned: raw.pinned === true,
    at: clipText(raw.at, 40),
    lastAt: clipText(raw.lastAt, 40),
  };
}

export function parseBoardReply(raw: unknown): BoardReply | null {
  if (!isRecord(raw) || typeof raw.id !== 'string') return null;
  return {
    ...parseAuthor(raw),
    id: raw.id,
    postId: clipText(raw.postId, 30),
    body: clipText(raw.body, 8_000),
    at: clipText(raw.at, 40),
  };
}

export const withoutId = <Entry extends { id: string }>(list: readonly Entry[], id: unknown) =>
  list.filter((entry) => entry.id !== id);
export const withEntry = <Entry extends { id: string }>(list: readonly Entry[], entry: Entry) =>
  list.some(({ id }) => id === entry.id) ? list : [...list, entry];

export interface BoardState {
  sort: BoardSort;
  filter: BoardPostStatus | 'all';
  /** Null until the service has answered. */
  posts: readonly BoardPost[] | null;
  hasMore: boolean;
  failure: RequestFailure | null;
  /** Another one when the streamer themself has changed the list. */
  listVersion: number;
  opened: OpenPost | null;
  /** The form for a new one is open. */
  isFormOpen: boolean;
}
interface OpenPost {
  id: string;
  post: BoardPost | null;
  replies: readonly BoardReply[] | null;
  failure: RequestFailure | null;
}
type Vote = Pick<BoardPost, 'votes' | 'voted'>;

/** The board as one visitor sees it; `start` answers how to leave it. */
export function createBoard(client: CommunityClient) {
  const { boardCall } = client;
  const state = createStore<BoardState>({
    sort: 'top',
    filter: 'all',
    posts: null,
    hasMore: false,
    failure: null,
    listVersion: 0,
    opened: null,
    isFormOpen: false,
  });
  const list = createLatestRequest<readonly BoardPost[]>();
  const replies = createLatestRequest<readonly BoardReply[]>();
  const sendPost = createIdempotentSender(client);
  const sendReply = createIdempotentSender(client);
  /** By post: what the service last confirmed, while presses are on their way. */
  const votesUnderWay = new Map<string, { sure: Vote; presses: number }>();
  const nextListVersion = () => state.get().listVersion + 1;

  const changePosts = (change: (posts: readonly BoardPost[]) => readonly BoardPost[]) => {
    list.note(change);
    const { posts } = state.get();
    if (posts) state.change({ posts: change(posts) });
  };
  const changeOpened = (change: Partial<OpenPost>) => {
    const { opened } = state.get();
    if (opened) state.change({ opened: { ...opened, ...change } });
  };
  const changeReplies = (change: (known: readonly BoardReply[]) => readonly BoardReply[]) => {
    replies.note(change);
    const known = state.get().opened?.replies;
    if (known) changeOpened({ replies: change(known) });
  };
  const changePost = (id: string, change: Partial<BoardPost>) => {
    const patch = (post: BoardPost) => (post.id === id ? { ...post, ...change } : post);
    changePosts((posts) => posts.map(patch));
    const post = state.get().opened?.post;
    if (post) changeOpened({ post: patch(post) });
  };
  const findPost = (id: string) => {
    const { opened, posts } = state.get();
    return opened?.post?.id === id ? opened.post : posts?.find((post) => post.id === id);
  };
  /** Where the streamer looks. */
  const fail = (failed: RequestFailure | null) =>
    state.get().opened ? changeOpened({ failure: failed }) : state.change({ failure: failed });

  const load = async (offset = 0) => {
    const { sort, filter } = state.get();
    const result = await list.ask(
      boardCall('post:list', { sort, offset, ...(filter !== 'all' && { status: filter }) }),
    );
    if (!result) return;
    const { answer, catchUp } = result;
    if (!answer.ok) return state.change({ failure: toRequestFailure(answer) });
    const page = listOf(answer.posts).flatMap((raw) => parseBoardPost(raw) ?? []);
    const before = offset > 0 ? (state.get().posts ?? []) : [];
    state.change({
      posts: catchUp(page.reduce<readonly BoardPost[]>(withEntry, before)),
      hasMore: answer.hasMore === true,
      failure: null,
      listVersion: nextListVersion(),
    });
  };

  const loadOpened = async () => {
    const id = state.get().opened?.id;
    const result = id === undefined ? null : await replies.ask(boardCall('post:get', { id }));
    if (!result) return;
    const { answer, catchUp } = result;
    const post = answer.ok ? parseBoardPost(answer.post) : null;
    if (!post) {
      return changeOpened({ failure: answer.ok ? { ok: false, code: 'generic' } : toRequestFailure(answer) });
    }
    const known = listOf(answer.replies).flatMap((raw) => parseBoardReply(raw) ?? []);
    changeOpened({ post, replies: catchUp(known), failure: null });
    changePost(post.id, post);
  };
  const close = () => {
    if (!state.get().opened) return;
    replies.drop();
    if (client.getState().conn === 'online') void boardCall('post:close', {});
    state.change({ opened: null, listVersion: nextListVersion() });
  };
  const open = (id: string) => {
    close();
    state.change({ opened: { id, post: findPost(id) ?? null, replies: null, failure: null } });
    if (client.getState().conn === 'online') void loadOpened();
  };
  const forget = (id: string) => {
    changePosts((posts) => withoutId(posts, id));
    if (state.get().opened?.id === id) close();
  };

  const hear = (event: BoardEvent, raw: unknown) => {
    const told = fieldsOf(raw);
    const { sort, filter, opened } = state.get();
    if (event === 'post:new') {
      const post = parseBoardPost(raw);
      const isShown = post && sort !== 'top' && (filter === 'all' || filter === post.status);
      if (isShown)
        changePosts((posts) => (posts.some(({ id }) => id === post.id) ? posts : [post, ...posts]));
    } else if (event === 'post:updated' && typeof told.id === 'string') {
      changePost(told.id, {
        ...(typeof told.votes === 'number' && { votes: numberOf(told.votes) }),
        ...(typeof told.replies === 'number' && { replies: numberOf(told.replies) }),
        ...(isStatus(told.status) && { status: told.status }),
        ...(typeof told.pinned === 'boolean' && { pinned: told.pinned }),
      });
    } else if (event === 'post:removed' && typeof told.id === 'string') {
      forget(told.id);
    } else if (event === 'post:reply') {
      const reply = parseBoardReply(raw);
      if (reply && reply.postId === opened?.id) changeReplies((known) => withEntry(known, reply));
    } else if (event === 'post:replyRemoved' && told.postId === opened?.id) {
      changeReplies((known) => withoutId(known, told.id));
    }
  };

  /** What is no longer there is deleted as well as it can be. */
  const remove = async (name: string, id: string): Promise<RequestFailure | null> => {
    const answer = await boardCall(name, { id });
    return answer.ok || answer.code === 'not-found' ? null : toRequestFailure(answer);
  };

  return {
    state,
    start() {
      const stops = [
        onCommunityOnline(client, () => {
          void load();
          void loadOpened();
        }),
        client.onBoardEvent(hear),
      ];
      return () => {
        for (const stop of stops) stop();
        close();
      };
    },
    setListOptions(choice: Partial<Pick<BoardState, 'sort' | 'filter'>>) {
      state.change(choice);
      if (client.getState().conn === 'online') void load();
    },
    loadMore: () => load(state.get().posts?.length),
    open,
    close,
    setFormOpen(isFormOpen: boolean) {
      close();
      state.change({ isFormOpen });
    },

    async vote(id: string) {
      const post = findPost(id);
      if (!post) return;
      const voted = !post.voted;
      const underWay = votesUnderWay.get(id) ?? {
        sure: { votes: post.votes, voted: post.voted },
        presses: 0,
      };
      votesUnderWay.set(id, underWay);
      underWay.presses++;
      changePost(id, { voted, votes: Math.max(0, post.votes + (voted ? 1 : -1)) });
      const answer = await boardCall('post:vote', { id, on: voted });
      if (answer.ok) underWay.sure = { voted, votes: numberOf(answer.votes) };
      fail(answer.ok ? null : toRequestFailure(answer));
      // The last press shows what it wants until it is answered too.
      if (--underWay.presses > 0) return;
      votesUnderWay.delete(id);
      changePost(id, underWay.sure);
    },
    async create(title: string, body: string): Promise<RequestFailure | null> {
      const result = await sendPost('post:create', { title, body }, ({ post }) => parseBoardPost(post));
      if (!('taken' in result)) return result;
      const post = result.taken;
      const add = (posts: readonly BoardPost[]) => [post, ...withoutId(posts, post.id)];
      list.note(add);
      state.change({ posts: add(state.get().posts ?? []), isFormOpen: false });
      open(post.id);
      return null;
    },
    /** Answers whether it has arrived. */
    async reply(body: string): Promise<boolean> {
      const id = state.get().opened?.id;
      if (id === undefined) return false;
      changeOpened({ failure: null });
      const result = await sendReply('post:reply', { id, body }, ({ reply }) => parseBoardReply(reply));
      const isHere = state.get().opened?.id === id;
      if ('taken' in result) {
        if (isHere) changeReplies((known) => withEntry(known, result.taken));
        return true;
      }
      if (isHere) changeOpened({ failure: result });
      return false;
    },

    async setStatus(id: string, status: BoardPostStatus) {
      const answer = await boardCall('post:status', { id, status });
      if (answer.ok) changePost(id, { status });
      fail(answer.ok ? null : toRequestFailure(answer));
    },
    async pin(id: string, pinned: boolean) {
      const answer = await boardCall('post:pin', { id, pinned });
      if (answer.ok) changePost(id, { pinned });
      fail(answer.ok ? null : toRequestFailure(answer));
    },
    async deletePost(id: string) {
      const failed = await remove('post:delete', id);
      if (failed) fail(failed);
      else forget(id);
    },
    async deleteReply(id: string) {
      const failed = await remove('post:deleteReply', id);
      if (!failed) changeReplies((known) => withoutId(known, id));
      fail(failed);
    },
  };
}
export type BoardModel = ReturnType<typeof createBoard>;
