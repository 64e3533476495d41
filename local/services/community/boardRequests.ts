/*
 * Answers the requests of a suggestion board: listing posts, writing, voting, and setting status
 * or pin. Posts are kept in a stored map, with their replies inside them. New text has to pass
 * refuseWriting before written counts it, masks it and gives it an id. Later changes to a post go
 * through change, which saves them and tells everybody the new values. A client that opens a post
 * also joins a room for it, where the full replies are sent.
 */
import { asText } from '../http/asText.ts';
import { FIRST_POSTS } from './firstPosts.ts';
import { type Asker, forAdmins, type Hall, PLACES, refuse, type Reply, type Requests } from './hall.ts';
import { MEMBERS, memberNamed } from './members.ts';
import { refuseBanned, refuseText } from './writingRequests.ts';

interface KeptReply {
  id: string;
  userId: string;
  body: string;
  /** ISO */
  at: string;
  /**
   * Compared with the nonce of a new request by the same user, so that a repeated request gets the
   * stored entry back instead of adding a second.
   */
  nonce?: string;
}
interface KeptPost extends KeptReply {
  title: string;
  status: string;
  pinned: boolean;
  /**
   * The number of votes is the length of this list, so a user id must not be in it twice.
   */
  voters: string[];
  replies: KeptReply[];
}

const STATUSES = ['open', 'planned', 'progress', 'done', 'declined'];
const PAGE = 10;
/**
 * Lengths are in UTF-16 units and are checked after trimming.
 */
const TITLE = { least: 4, most: 100 };
const MOST = { post: 2_000, reply: 1_000 };
/** Posts and replies together. */
const LIMIT = { writes: 6, windowMs: 60_000 };
const HOUR_MS = 3_600_000;
const placeOf = (id: string) => `post ${id}`;

/** The suggestions: what streamers wish for, and what became of it. */
export function boardRequests(hall: Hall): Requests {
  const { ground, people, words, tell } = hall;
  const { store, now } = ground;
  const posts = store.map<KeptPost>('community-posts');
  // Posts and replies share one sequence of ids, starting at 1. This lets post:deleteReply find a
  // reply without knowing its post.
  const counter = store.map<number>('community-counter');
  // Times of each user's recent writes. They are not in the store, so a restart clears them.
  const writes = new Map<string, number[]>();
  const nextId = () => {
    const id = (counter.get('post') ?? 0) + 1;
    counter.set('post', id);
    return String(id);
  };

  // Fills an empty board at the start. This also happens if the last post was deleted before a
  // restart.
  if (posts.size === 0) {
    for (const { who, hoursAgo, votes, replies, ...post } of FIRST_POSTS) {
      const id = nextId();
      const at = now() - hoursAgo * HOUR_MS;
      // Fields of the first post can override pinned, but not the id, author or time, which come
      // after the spread. Replies are spaced so that they all lie in the past: with hoursAgo 12
      // and two replies, they come 3 and 6 hours after the post.
      posts.set(id, {
        pinned: false,
        ...post,
        id,
        userId: memberNamed(who).id,
        at: new Date(at).toISOString(),
        voters: Array.from({ length: votes }, (_, index) => MEMBERS[index]?.id ?? `visitor-${index}`),
        replies: replies.map(([name, body], index) => ({
          id: nextId(),
          userId: memberNamed(name).id,
          body,
          at: new Date(at + ((index + 1) * hoursAgo * HOUR_MS) / (replies.length + 2)).toISOString(),
        })),
      });
    }
    store.save();
  }

  // Names and badges are looked up for each answer, not stored with the post. An author who isn't
  // found is shown as "?".
  const authorOf = (userId: string) => {
    const { name, admin = false, badges } = people.find(userId) ?? { name: '?' };
    return { userId, name, admin, badges };
  };
  // Replies are appended as they are written, so the last one is the newest.
  const lastAt = ({ at, replies }: KeptPost) => replies.at(-1)?.at ?? at;
  // Gives replies as a number, not as texts. Without a reader, voted is false, which suits news
  // sent to everybody.
  const told = (post: KeptPost, reader?: string) => {
    const { id, userId, title, body, status, pinned, voters, replies, at } = post;
    return {
      ...authorOf(userId),
      id,
      title,
      body,
      status,
      pinned,
      at,
      lastAt: lastAt(post),
      votes: voters.length,
      voted: reader !== undefined && voters.includes(reader),
      replies: replies.length,
    };
  };
  const toldReply = (postId: string, { userId, id, body, at }: KeptReply) => ({
    ...authorOf(userId),
    id,
    postId,
    body,
    at,
  });
  const byVotes = (one: KeptPost, other: KeptPost) => other.voters.length - one.voters.length;
  // Any other sort value, or none, falls back to byVotes.
  const orders = new Map([
    ['new', (one: KeptPost, other: KeptPost) => Date.parse(other.at) - Date.parse(one.at)],
    ['active', (one: KeptPost, other: KeptPost) => Date.parse(lastAt(other)) - Date.parse(lastAt(one))],
  ]);

  // Returns null if the text may be written. It doesn't count the write itself, so checking both
  // title and body of a post uses up one write, not two.
  function refuseWriting(asker: Asker, text: string, most: number): Reply | null {
    const banned = refuseBanned(hall, asker);
    if (banned) return banned;
    if (text.trim() === '') return refuse('empty');
    if (text.length > most) return refuse('too-long');
    const refusal = refuseText(hall, asker, text);
    if (refusal) return refusal;
    const recent = (writes.get(asker.id) ?? []).filter((at) => now() - at < LIMIT.windowMs);
    writes.set(asker.id, recent);
    if (recent.length < LIMIT.writes) return null;
    // The first time is the oldest, and a place becomes free when it leaves the window. If it was
    // 45 seconds ago, the client has to wait 15,000 ms.
    return refuse('rate', { retryAfterMs: (recent[0] ?? 0) + LIMIT.windowMs - now() });
  }
  // Call this after refuseWriting, which puts the user's list into the map: without a list, the
  // write would not be counted. The caller has to save.
  const written = (asker: Asker, body: string, nonce: string): KeptReply => {
    writes.get(asker.id)?.push(now());
    const at = new Date(now()).toISOString();
    return { id: nextId(), userId: asker.id, body: words.masked(body), at, nonce };
  };
  // The news can differ from the stored part: for replies, everybody gets the new count, not the
  // array.
  const change = (post: KeptPost, part: Partial<KeptPost>, news: object) => {
    Object.assign(post, part);
    store.save();
    tell(PLACES.everybody, 'post:updated', { id: post.id, ...news });
  };
  const find = (id: unknown) => posts.get(asText(id));
  const leave = ({ socket }: Asker) => {
    const { post } = socket.data as { post?: string };
    if (post) void socket.leave(placeOf(post));
  };

  return {
    'post:list'(asker, { sort, status, offset }) {
      // Pinned posts come first in every order, and the chosen order decides within each group.
      const shown = [...posts.values()]
        .filter((post) => status === undefined || post.status === status)
        .toSorted(
          (one, other) =>
            Number(other.pinned) - Number(one.pinned) || (orders.get(asText(sort)) ?? byVotes)(one, other),
        );
      // An offset that is missing or not a number starts at 0. With 23 posts and offset 20, the
      // page has 3 posts and hasMore is false.
      const from = Number(asText(offset)) || 0;
      return {
        posts: shown.slice(from, from + PAGE).map((post) => told(post, asker.id)),
        hasMore: shown.length > from + PAGE,
      };
    },
    'post:create'(asker, { title: rawTitle, body: rawBody, nonce }) {
      // Checked before anything is refused, so a repeated request succeeds even if the user has
      // reached the rate limit since.
      const known = [...posts.values()].find((post) => post.nonce === nonce && post.userId === asker.id);
      if (known) return { post: told(known, asker.id) };
      const [title, body] = [asText(rawTitle).trim(), asText(rawBody).trim()];
      if (title.length < TITLE.least) return refuse('too-short');
      if (title.length > TITLE.most) return refuse('too-long');
      const refusal = refuseWriting(asker, title, TITLE.most) ?? refuseWriting(asker, body, MOST.post);
      if (refusal) return refusal;
      // The author's own vote is included, so a new post starts with one vote.
      const post: KeptPost = {
        ...written(asker, body, asText(nonce)),
        title: words.masked(title),
        status: 'open',
        pinned: false,
        voters: [asker.id],
        replies: [],
      };
      posts.set(post.id, post);
      store.save();
      tell(PLACES.everybody, 'post:new', told(post));
      return { post: told(post, asker.id) };
    },
    'post:get'(asker, { id }) {
      const post = find(id);
      if (!post) return refuse('not-found');
      // Leave the previous post's room first, or the socket would keep getting the replies of
      // both.
      leave(asker);
      asker.socket.data.post = post.id;
      void asker.socket.join(placeOf(post.id));
      return { post: told(post, asker.id), replies: post.replies.map((reply) => toldReply(post.id, reply)) };
    },
    'post:close'(asker) {
      leave(asker);
      return {};
    },
    'post:reply'(asker, { id, body: rawBody, nonce }) {
      const post = find(id);
      if (!post) return refuse('not-found');
      const known = post.replies.find((reply) => reply.nonce === nonce && reply.userId === asker.id);
      if (known) return { reply: toldReply(post.id, known) };
      const body = asText(rawBody).trim();
      const refusal = refuseWriting(asker, body, MOST.reply);
      if (refusal) return refusal;
      const reply = written(asker, body, asText(nonce));
      const replies = [...post.replies, reply];
      // Everybody learns the new count, but the text goes only to the room of this post.
      change(post, { replies }, { replies: replies.length });
      tell(placeOf(post.id), 'post:reply', toldReply(post.id, reply));
      return { reply: toldReply(post.id, reply) };
    },
    'post:vote'(asker, { id, on }) {
      const post = find(id);
      if (!post) return refuse('not-found');
      // Taking the user out first keeps a repeated vote from counting twice. Any value of on other
      // than true withdraws the vote.
      const others = post.voters.filter((voter) => voter !== asker.id);
      const voters = on === true ? [...others, asker.id] : others;
      change(post, { voters }, { votes: voters.length });
      return { votes: voters.length };
    },
    'post:status': forAdmins((_, { id, status: raw }) => {
      const post = find(id);
      const status = asText(raw);
      if (!post) return refuse('not-found');
      if (!STATUSES.includes(status)) return refuse('invalid');
      change(post, { status }, { status });
      return {};
    }),
    'post:pin': forAdmins((_, { id, pinned: raw }) => {
      const post = find(id);
      if (!post) return refuse('not-found');
      const pinned = raw === true;
      change(post, { pinned }, { pinned });
      return {};
    }),
    'post:delete'(asker, { id }) {
      const post = find(id);
      if (!post) return refuse('not-found');
      // Authors can delete their own posts, and admins can delete any. Replies follow the same
      // rule below.
      if (!asker.admin && post.userId !== asker.id) return refuse('forbidden');
      posts.delete(post.id);
      store.save();
      tell(PLACES.everybody, 'post:removed', { id: post.id });
      return {};
    },
    'post:deleteReply'(asker, { id }) {
      // The request names only the reply, so all posts are searched for it.
      const post = [...posts.values()].find(({ replies }) => replies.some((reply) => reply.id === id));
      const reply = post?.replies.find((known) => known.id === id);
      if (!post || !reply) return refuse('not-found');
      if (!asker.admin && reply.userId !== asker.id) return refuse('forbidden');
      const replies = post.replies.filter((known) => known !== reply);
      change(post, { replies }, { replies: replies.length });
      tell(placeOf(post.id), 'post:replyRemoved', { id: reply.id, postId: post.id });
      return {};
    },
  };
}
