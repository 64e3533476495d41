/*
 * Keeps posts with their replies and voters in a stored map and answers the requests of the board.
 * New text passes getWritingRefusal before createReply builds the entry, and changes to an
 * existing post go through updatePost, which saves and announces them. Everybody connected learns
 * of new, changed and removed posts, while the content of replies goes only to the room of that
 * post. A socket enters this room with 'post:get' and leaves it with 'post:close' or when it opens
 * another post.
 */
import { toText } from '../http/toText.ts';
import { EXAMPLE_POSTS } from './examplePosts.ts';
import {
  type Client,
  requireAdmin,
  type CommunityContext,
  SOCKET_ROOMS,
  createRefusal,
  type RequestResult,
  type RequestHandlers,
} from './communityContext.ts';
import { SIMULATED_MEMBERS, getSimulatedMember } from './members.ts';
import { getBanRefusal, getTextRefusal } from './messageHandlers.ts';

/**
 * Also the base of a post, which is why createReply can build the common part of both.
 */
interface PostReply {
  id: string;
  userId: string;
  body: string;
  /** An ISO date. */
  at: string;
  /**
   * Chosen by the client. It lets a repeated request find the entry that the first one created.
   */
  nonce?: string;
}
interface Post extends PostReply {
  title: string;
  status: string;
  pinned: boolean;
  /**
   * User ids, each at most once for votes cast here. Clients get only the number and whether they
   * voted themselves.
   */
  voters: string[];
  replies: PostReply[];
}

/**
 * The values that 'post:status' accepts. New posts start as 'open'.
 */
const STATUSES = ['open', 'planned', 'progress', 'done', 'declined'];
const PAGE_SIZE = 10;
const TITLE_LENGTH = { min: 4, max: 100 };
const MAX_LENGTH = { post: 2_000, reply: 1_000 };
/** How many posts and replies a streamer can write in a time window. */
const WRITING_LIMIT = { writes: 6, windowMs: 60_000 };
const HOUR_MS = 3_600_000;
const getPostRoom = (id: string) => `post ${id}`;

/** The suggestions board: streamers post ideas, vote for them and reply. The team sets their status. */
export function createSuggestionHandlers(community: CommunityContext): RequestHandlers {
  const { serviceContext, people, wordFilter, send } = community;
  const { store, now } = serviceContext;
  const suggestionPosts = store.getMap<Post>('community-posts');
  const lastIds = store.getMap<number>('community-counter');
  const writeTimes = new Map<string, number[]>();
  // Posts and replies share one counter, so an id is unique across both, and 'post:deleteReply'
  // can find a reply by its id alone. The counter isn't saved here: callers save after adding the
  // entry.
  const createId = () => {
    const id = (lastIds.get('post') ?? 0) + 1;
    lastIds.set('post', id);
    return String(id);
  };

  // Examples are added only to an empty board, so they never mix with saved posts.
  if (suggestionPosts.size === 0) {
    for (const { author, hoursAgo, votes, replies, ...post } of EXAMPLE_POSTS) {
      const id = createId();
      const at = now() - hoursAgo * HOUR_MS;
      // Votes beyond the number of simulated members get made-up visitor ids. Replies are spread
      // evenly after the post, and the + 2 keeps them in the past: with two replies to a post from
      // 8 hours ago, they come 2 and 4 hours after it.
      suggestionPosts.set(id, {
        pinned: false,
        ...post,
        id,
        userId: getSimulatedMember(author).id,
        at: new Date(at).toISOString(),
        voters: Array.from(
          { length: votes },
          (_, index) => SIMULATED_MEMBERS[index]?.id ?? `visitor-${index}`,
        ),
        replies: replies.map(([name, body], index) => ({
          id: createId(),
          userId: getSimulatedMember(name).id,
          body,
          at: new Date(at + ((index + 1) * hoursAgo * HOUR_MS) / (replies.length + 2)).toISOString(),
        })),
      });
    }
    store.save();
  }

  const getAuthor = (userId: string) => {
    // An author who can't be found is shown as "?", so their posts stay readable.
    const { name, admin = false, badges } = people.findPerson(userId) ?? { name: '?' };
    return { userId, name, admin, badges };
  };
  // Replies are appended in order of time, so the last one is the newest. Without replies, the
  // post's own date counts.
  const getLastActivity = ({ at, replies }: Post) => replies.at(-1)?.at ?? at;
  // Without a reader, voted is false. That suits a broadcast, which has no single reader.
  const toPostJson = (post: Post, reader?: string) => {
    const { id, userId, title, body, status, pinned, voters, replies, at } = post;
    return {
      ...getAuthor(userId),
      id,
      title,
      body,
      status,
      pinned,
      at,
      lastAt: getLastActivity(post),
      votes: voters.length,
      voted: reader !== undefined && voters.includes(reader),
      replies: replies.length,
    };
  };
  const toReplyJson = (postId: string, { userId, id, body, at }: PostReply) => ({
    ...getAuthor(userId),
    id,
    postId,
    body,
    at,
  });
  const compareVotes = (a: Post, b: Post) => b.voters.length - a.voters.length;
  // There is no entry for votes: any sort value not listed here falls back to compareVotes.
  const comparisons = new Map([
    ['new', (a: Post, b: Post) => Date.parse(b.at) - Date.parse(a.at)],
    ['active', (a: Post, b: Post) => Date.parse(getLastActivity(b)) - Date.parse(getLastActivity(a))],
  ]);

  // Returns null if the person may write this text. It only checks and doesn't count the write, so
  // 'post:create' can call it for title and body and still use up one write.
  function getWritingRefusal(client: Client, text: string, maxLength: number): RequestResult | null {
    const banRefusal = getBanRefusal(community, client);
    if (banRefusal) return banRefusal;
    if (text.trim() === '') return createRefusal('empty');
    if (text.length > maxLength) return createRefusal('too-long');
    const refusal = getTextRefusal(community, client, text);
    if (refusal) return refusal;
    const recentTimes = (writeTimes.get(client.id) ?? []).filter((at) => now() - at < WRITING_LIMIT.windowMs);
    // Stored even when empty, because createReply adds to this list and would record nothing
    // without it.
    writeTimes.set(client.id, recentTimes);
    if (recentTimes.length < WRITING_LIMIT.writes) return null;
    // With six writes in the last minute, the oldest 20 seconds ago, the wait is 40000 ms.
    return createRefusal('rate', { retryAfterMs: (recentTimes[0] ?? 0) + WRITING_LIMIT.windowMs - now() });
  }
  // Counts the write and builds the entry, but doesn't store it. Call getWritingRefusal first, as
  // it prepares the list of times. Only the masked body is kept.
  const createReply = (client: Client, body: string, nonce: string): PostReply => {
    writeTimes.get(client.id)?.push(now());
    const at = new Date(now()).toISOString();
    return { id: createId(), userId: client.id, body: wordFilter.mask(body), at, nonce };
  };
  // Changes the stored post in place. What is saved and what is sent differ on purpose: for a
  // vote, the voter ids are saved, but only their number is sent.
  const updatePost = (post: Post, changes: Partial<Post>, update: object) => {
    Object.assign(post, changes);
    store.save();
    send(SOCKET_ROOMS.everybody, 'post:updated', { id: post.id, ...update });
  };
  const findPost = (id: unknown) => suggestionPosts.get(toText(id));
  // The socket's data remembers a single post, so a client follows one post at a time.
  const leavePostRoom = ({ socket }: Client) => {
    const { post } = socket.data as { post?: string };
    if (post) void socket.leave(getPostRoom(post));
  };

  return {
    'post:list'(client, { sort, status, offset }) {
      // Pinned posts come first, and the chosen sort order applies within the pinned and the other
      // posts.
      const matchingPosts = [...suggestionPosts.values()]
        .filter((post) => status === undefined || post.status === status)
        .toSorted(
          (a, b) =>
            Number(b.pinned) - Number(a.pinned) || (comparisons.get(toText(sort)) ?? compareVotes)(a, b),
        );
      // An offset that isn't a number starts at the first post. With 25 posts, offset 10 returns
      // the 11th to the 20th and hasMore is true; offset 20 returns the last five and hasMore is
      // false.
      const firstIndex = Number(toText(offset)) || 0;
      return {
        posts: matchingPosts
          .slice(firstIndex, firstIndex + PAGE_SIZE)
          .map((post) => toPostJson(post, client.id)),
        hasMore: matchingPosts.length > firstIndex + PAGE_SIZE,
      };
    },
    'post:create'(client, { title: rawTitle, body: rawBody, nonce }) {
      // Comes before all checks, so a resent request gets the existing post back instead of a
      // duplicate or a rate refusal.
      const existingPost = [...suggestionPosts.values()].find(
        (post) => post.nonce === nonce && post.userId === client.id,
      );
      if (existingPost) return { post: toPostJson(existingPost, client.id) };
      // Trimmed before measuring, so spaces around a two-letter title don't get it past the
      // minimum of 4.
      const [title, body] = [toText(rawTitle).trim(), toText(rawBody).trim()];
      if (title.length < TITLE_LENGTH.min) return createRefusal('too-short');
      if (title.length > TITLE_LENGTH.max) return createRefusal('too-long');
      const refusal =
        getWritingRefusal(client, title, TITLE_LENGTH.max) ??
        getWritingRefusal(client, body, MAX_LENGTH.post);
      if (refusal) return refusal;
      // The author counts as the first voter, so a new post starts with one vote.
      const post: Post = {
        ...createReply(client, body, toText(nonce)),
        title: wordFilter.mask(title),
        status: 'open',
        pinned: false,
        voters: [client.id],
        replies: [],
      };
      suggestionPosts.set(post.id, post);
      store.save();
      send(SOCKET_ROOMS.everybody, 'post:new', toPostJson(post));
      return { post: toPostJson(post, client.id) };
    },
    'post:get'(client, { id }) {
      const post = findPost(id);
      if (!post) return createRefusal('not-found');
      // Must come before the next line, which overwrites the only record of the room to leave.
      leavePostRoom(client);
      client.socket.data.post = post.id;
      void client.socket.join(getPostRoom(post.id));
      return {
        post: toPostJson(post, client.id),
        replies: post.replies.map((reply) => toReplyJson(post.id, reply)),
      };
    },
    'post:close'(client) {
      leavePostRoom(client);
      return {};
    },
    'post:reply'(client, { id, body: rawBody, nonce }) {
      const post = findPost(id);
      if (!post) return createRefusal('not-found');
      const existingReply = post.replies.find((reply) => reply.nonce === nonce && reply.userId === client.id);
      if (existingReply) return { reply: toReplyJson(post.id, existingReply) };
      const body = toText(rawBody).trim();
      const refusal = getWritingRefusal(client, body, MAX_LENGTH.reply);
      if (refusal) return refusal;
      const reply = createReply(client, body, toText(nonce));
      const replies = [...post.replies, reply];
      // Everybody gets the new number of replies, and the text follows only to those who have the
      // post open.
      updatePost(post, { replies }, { replies: replies.length });
      send(getPostRoom(post.id), 'post:reply', toReplyJson(post.id, reply));
      return { reply: toReplyJson(post.id, reply) };
    },
    'post:vote'(client, { id, on }) {
      const post = findPost(id);
      if (!post) return createRefusal('not-found');
      // Taking out the person's own vote first makes repeated votes harmless: if a and b voted and
      // a votes again, the list is b, a and the count stays 2. Anything but true withdraws the
      // vote.
      const otherVoters = post.voters.filter((voter) => voter !== client.id);
      const voters = on === true ? [...otherVoters, client.id] : otherVoters;
      updatePost(post, { voters }, { votes: voters.length });
      return { votes: voters.length };
    },
    'post:status': requireAdmin((_, { id, status: raw }) => {
      const post = findPost(id);
      const status = toText(raw);
      if (!post) return createRefusal('not-found');
      if (!STATUSES.includes(status)) return createRefusal('invalid');
      updatePost(post, { status }, { status });
      return {};
    }),
    'post:pin': requireAdmin((_, { id, pinned: raw }) => {
      const post = findPost(id);
      if (!post) return createRefusal('not-found');
      // Anything other than true unpins the post.
      const pinned = raw === true;
      updatePost(post, { pinned }, { pinned });
      return {};
    }),
    'post:delete'(client, { id }) {
      const post = findPost(id);
      if (!post) return createRefusal('not-found');
      if (!client.admin && post.userId !== client.id) return createRefusal('forbidden');
      suggestionPosts.delete(post.id);
      store.save();
      send(SOCKET_ROOMS.everybody, 'post:removed', { id: post.id });
      return {};
    },
    'post:deleteReply'(client, { id }) {
      // The request names only the reply, so all posts are searched for the one that contains it.
      const post = [...suggestionPosts.values()].find(({ replies }) =>
        replies.some((reply) => reply.id === id),
      );
      const reply = post?.replies.find((candidate) => candidate.id === id);
      if (!post || !reply) return createRefusal('not-found');
      // The author of the reply decides here, not the author of the post.
      if (!client.admin && reply.userId !== client.id) return createRefusal('forbidden');
      const replies = post.replies.filter((otherReply) => otherReply !== reply);
      updatePost(post, { replies }, { replies: replies.length });
      // Sent in addition to the new count, so that clients with the post open know which reply to
      // take away.
      send(getPostRoom(post.id), 'post:replyRemoved', { id: reply.id, postId: post.id });
      return {};
    },
  };
}
