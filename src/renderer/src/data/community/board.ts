import { asRecord, isRecord, asList, asNumber } from '../../../../shared/fields.ts';
import { createStore } from '../createStore.ts';
import { toRequestFailure } from './chatSending.ts';
import { clipText } from './chatText.ts';
import { recordOwnRemoval } from '../ownRemovals.ts';
import type { PostOrTicketEvent } from './postAndTicketConnection.ts';
import type { CommunityClient } from './communityClient.ts';
import { createLoaderReapplyingChanges } from './createLoaderReapplyingChanges.ts';
import { createSenderPreventingDuplicates, type RequestFailure } from './createSenderPreventingDuplicates.ts';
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
  /** When the post was written, as an ISO time. */
  at: string;
  /** When the post last changed or got a reply, as an ISO time. */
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
  badges: asList(badges).filter((badge) => typeof badge === 'string'),
});

export function parseBoardPost(raw: unknown): BoardPost | null {
  if (!isRecord(raw) || typeof raw.id !== 'string') return null;
  return {
    ...parseAuthor(raw),
    id: raw.id,
    title: clipText(raw.title, 200),
    body: clipText(raw.body, 8_000),
    status: isStatus(raw.status) ? raw.status : 'open',
    votes: asNumber(raw.votes),
    voted: raw.voted === true,
    replies: asNumber(raw.replies),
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

/** Returns the list without the entry that has this id. */
export const removeById = <Entry extends { id: string }>(list: readonly Entry[], id: unknown) =>
  list.filter((entry) => entry.id !== id);
/** Adds an entry at the end, unless the list already has one with its id. */
export const appendIfMissing = <Entry extends { id: string }>(list: readonly Entry[], entry: Entry) =>
  list.some(({ id }) => id === entry.id) ? list : [...list, entry];

export interface IdeaBoardState {
  sort: BoardSort;
  filter: BoardPostStatus | 'all';
  /** Null until the server has responded. */
  posts: readonly BoardPost[] | null;
  hasMore: boolean;
  failure: RequestFailure | null;
  /** The order, the filter and the number of pages with which `posts` was loaded, e.g. "top all 1". */
  loadedOptions: string | null;
  /** The post that the streamer is reading. */
  openEntry: OpenPost | null;
  /** Whether the form for a new post is open. */
  isFormOpen: boolean;
}
interface OpenPost {
  id: string;
  post: BoardPost | null;
  replies: readonly BoardReply[] | null;
  failure: RequestFailure | null;
}
type Vote = Pick<BoardPost, 'votes' | 'voted'>;

/**
 * The board, where users suggest ideas and vote for them. `start` connects it to the server and returns a
 * function that disconnects it.
 */
export function createIdeaBoard(client: CommunityClient) {
  const { boardCall } = client;
  const state = createStore<IdeaBoardState>({
    sort: 'top',
    filter: 'all',
    posts: null,
    hasMore: false,
    failure: null,
    loadedOptions: null,
    openEntry: null,
    isFormOpen: false,
  });
  const postsLoader = createLoaderReapplyingChanges<readonly BoardPost[]>();
  const repliesLoader = createLoaderReapplyingChanges<readonly BoardReply[]>();
  const sendPost = createSenderPreventingDuplicates(client);
  const sendReply = createSenderPreventingDuplicates(client);
  /**
   * Votes that the server hasn't confirmed, by the post's id. `confirmedVote` is the server's latest state,
   * and `clickCount` the number of clicks without a response.
   */
  const pendingVotes = new Map<string, { confirmedVote: Vote; clickCount: number }>();

  const changePosts = (change: (posts: readonly BoardPost[]) => readonly BoardPost[]) => {
    postsLoader.recordChange(change);
    const { posts } = state.get();
    if (posts) state.change({ posts: change(posts) });
  };
  const changeOpenPost = (change: Partial<OpenPost>) => {
    const { openEntry: openPost } = state.get();
    if (openPost) state.change({ openEntry: { ...openPost, ...change } });
  };
  const changeReplies = (change: (replies: readonly BoardReply[]) => readonly BoardReply[]) => {
    repliesLoader.recordChange(change);
    const currentReplies = state.get().openEntry?.replies;
    if (currentReplies) changeOpenPost({ replies: change(currentReplies) });
  };
  const changePost = (id: string, change: Partial<BoardPost>) => {
    const patch = (post: BoardPost) => (post.id === id ? { ...post, ...change } : post);
    changePosts((posts) => posts.map(patch));
    const post = state.get().openEntry?.post;
    if (post) changeOpenPost({ post: patch(post) });
  };
  const findPost = (id: string) => {
    const { openEntry: openPost, posts } = state.get();
    return openPost?.post?.id === id ? openPost.post : posts?.find((post) => post.id === id);
  };
  /** Shows an error in the open post, or above the list if none is open. */
  const showFailure = (requestFailure: RequestFailure | null) =>
    state.get().openEntry
      ? changeOpenPost({ failure: requestFailure })
      : state.change({ failure: requestFailure });

  /** How many pages of posts the streamer wants to see. */
  let pageCount = 1;
  /** Loads the list from the given page on. `previousPosts` are those of the pages before. */
  const load = async (pageNumber = 1, previousPosts: readonly BoardPost[] = []): Promise<void> => {
    const { sort, filter } = state.get();
    const status = filter !== 'all' && { status: filter };
    const result = await postsLoader.load(
      boardCall('post:list', { sort, offset: previousPosts.length, ...status }),
    );
    if (!result) return;
    const { response, reapplyChanges } = result;
    if (!response.ok) return state.change({ failure: toRequestFailure(response) });
    const page = asList(response.posts).flatMap((raw) => parseBoardPost(raw) ?? []);
    const posts = reapplyChanges(page.reduce(appendIfMissing, previousPosts));
    const hasMore = response.hasMore === true;
    if (hasMore && pageNumber < pageCount) return load(pageNumber + 1, posts);
    state.change({ posts, hasMore, failure: null, loadedOptions: `${sort} ${filter} ${pageCount}` });
  };

  const loadOpenPost = async () => {
    const id = state.get().openEntry?.id;
    const result = id === undefined ? null : await repliesLoader.load(boardCall('post:get', { id }));
    if (!result) return;
    const { response, reapplyChanges } = result;
    const post = response.ok ? parseBoardPost(response.post) : null;
    if (!post) {
      return changeOpenPost({
        failure: response.ok ? { ok: false, code: 'generic' } : toRequestFailure(response),
      });
    }
    const loadedReplies = asList(response.replies).flatMap((raw) => parseBoardReply(raw) ?? []);
    changeOpenPost({ post, replies: reapplyChanges(loadedReplies), failure: null });
    changePost(post.id, post);
  };
  /** Closes the post that the streamer is reading. */
  const close = () => {
    if (!state.get().openEntry) return;
    repliesLoader.cancel();
    if (client.getState().conn === 'online') void boardCall('post:close', {});
    state.change({ openEntry: null });
  };
  const open = (id: string) => {
    close();
    state.change({ openEntry: { id, post: findPost(id) ?? null, replies: null, failure: null } });
    if (client.getState().conn === 'online') void loadOpenPost();
  };
  const removePost = (id: string) => {
    changePosts((posts) => removeById(posts, id));
    if (state.get().openEntry?.id === id) close();
  };

  const handleEvent = (event: PostOrTicketEvent, raw: unknown) => {
    const fields = asRecord(raw);
    const { sort, filter, openEntry: openPost } = state.get();
    if (event === 'post:new') {
      const post = parseBoardPost(raw);
      const belongsInList = post && sort !== 'top' && (filter === 'all' || filter === post.status);
      if (belongsInList)
        changePosts((posts) => (posts.some(({ id }) => id === post.id) ? posts : [post, ...posts]));
    } else if (event === 'post:updated' && typeof fields.id === 'string') {
      changePost(fields.id, {
        ...(typeof fields.votes === 'number' && { votes: asNumber(fields.votes) }),
        ...(typeof fields.replies === 'number' && { replies: asNumber(fields.replies) }),
        ...(isStatus(fields.status) && { status: fields.status }),
        ...(typeof fields.pinned === 'boolean' && { pinned: fields.pinned }),
      });
    } else if (event === 'post:removed' && typeof fields.id === 'string') {
      removePost(fields.id);
    } else if (event === 'post:reply') {
      const reply = parseBoardReply(raw);
      if (reply && reply.postId === openPost?.id)
        changeReplies((currentReplies) => appendIfMissing(currentReplies, reply));
    } else if (event === 'post:replyRemoved' && fields.postId === openPost?.id) {
      changeReplies((currentReplies) => removeById(currentReplies, fields.id));
    }
  };

  /** Requests a deletion. Also succeeds if the entry no longer exists. */
  const sendDeletion = async (name: string, id: string): Promise<RequestFailure | null> => {
    const response = await boardCall(name, { id });
    return response.ok || response.code === 'not-found' ? null : toRequestFailure(response);
  };

  return {
    state,
    start() {
      const unsubscribers = [
        onCommunityOnline(client, () => {
          void load();
          void loadOpenPost();
        }),
        client.onBoardEvent(handleEvent),
      ];
      return () => {
        for (const stop of unsubscribers) stop();
        close();
      };
    },
    setListOptions(options: Partial<Pick<IdeaBoardState, 'sort' | 'filter'>>) {
      state.change(options);
      pageCount = 1;
      if (client.getState().conn === 'online') void load();
    },
    loadMore: () => load(++pageCount, state.get().posts ?? []),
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
      const pendingVote = pendingVotes.get(id) ?? {
        confirmedVote: { votes: post.votes, voted: post.voted },
        clickCount: 0,
      };
      pendingVotes.set(id, pendingVote);
      pendingVote.clickCount++;
      changePost(id, { voted, votes: Math.max(0, post.votes + (voted ? 1 : -1)) });
      const response = await boardCall('post:vote', { id, on: voted });
      if (response.ok) pendingVote.confirmedVote = { voted, votes: asNumber(response.votes) };
      showFailure(response.ok ? null : toRequestFailure(response));
      // If the streamer has clicked again, keep showing the state after the last click.
      if (--pendingVote.clickCount > 0) return;
      pendingVotes.delete(id);
      changePost(id, pendingVote.confirmedVote);
    },
    async create(title: string, body: string): Promise<RequestFailure | null> {
      const result = await sendPost('post:create', { title, body }, ({ post }) => parseBoardPost(post));
      if (!('created' in result)) return result;
      const post = result.created;
      const add = (posts: readonly BoardPost[]) => [post, ...removeById(posts, post.id)];
      postsLoader.recordChange(add);
      state.change({ posts: add(state.get().posts ?? []), isFormOpen: false });
      open(post.id);
      return null;
    },
    /** Returns whether the reply has been sent. */
    async reply(body: string): Promise<boolean> {
      const id = state.get().openEntry?.id;
      if (id === undefined) return false;
      changeOpenPost({ failure: null });
      const result = await sendReply('post:reply', { id, body }, ({ reply }) => parseBoardReply(reply));
      const isStillOpen = state.get().openEntry?.id === id;
      if ('created' in result) {
        if (isStillOpen) changeReplies((currentReplies) => appendIfMissing(currentReplies, result.created));
        return true;
      }
      if (isStillOpen) changeOpenPost({ failure: result });
      return false;
    },

    async setStatus(id: string, status: BoardPostStatus) {
      const response = await boardCall('post:status', { id, status });
      if (response.ok) changePost(id, { status });
      showFailure(response.ok ? null : toRequestFailure(response));
    },
    async pin(id: string, pinned: boolean) {
      const response = await boardCall('post:pin', { id, pinned });
      if (response.ok) changePost(id, { pinned });
      showFailure(response.ok ? null : toRequestFailure(response));
    },
    async deletePost(id: string) {
      const requestFailure = await sendDeletion('post:delete', id);
      if (requestFailure) showFailure(requestFailure);
      else removePost(id);
    },
    async deleteReply(id: string) {
      const requestFailure = await sendDeletion('post:deleteReply', id);
      if (!requestFailure) {
        recordOwnRemoval(id);
        changeReplies((currentReplies) => removeById(currentReplies, id));
      }
      showFailure(requestFailure);
    },
  };
}
export type IdeaBoard = ReturnType<typeof createIdeaBoard>;
