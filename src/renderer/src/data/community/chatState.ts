import { createStore, type Store } from '../createStore.ts';
import {
  type ChatBan,
  type BanDetails,
  type ChatChannel,
  type ChatFeatures,
  type ChatLimits,
  type ChatMe,
  type ChatMessage,
  type ChatReport,
  DEFAULT_CHAT_LIMITS,
  type GameCard,
  NO_CHAT_FEATURES,
  type PresencePerson,
} from './chatProtocol.ts';

/**
 * Why the server refuses the connection:
 * - "auth": the access token isn't accepted
 * - "revoked": this account may not use the community
 * - "staged": the community isn't open to this account yet
 * - "unavailable": the server is busy or can't be reached
 */
export type RefusalCode = 'auth' | 'revoked' | 'staged' | 'unavailable';

/** The messages of a channel that was opened, and the state of their requests. */
export interface ChannelView {
  /**
   * The messages that the server has confirmed, oldest first, followed by those that are still being sent.
   */
  messages: readonly ChatMessage[];
  /** Whether the server may have older messages. */
  hasMore: boolean;
  loaded: boolean;
  joining: boolean;
  loadingOlder: boolean;
  /** The error code of the last attempt to join the channel. */
  error: string | null;
  /** The error code of the last attempt to load older messages. */
  olderError: string | null;
}
export const EMPTY_CHANNEL_VIEW: ChannelView = {
  messages: [],
  hasMore: false,
  loaded: false,
  joining: false,
  loadingOlder: false,
  error: null,
  olderError: null,
};

export interface UnreadCounts {
  count: number;
  mentions: number;
  /** Whether the server has more unread messages than `count`. */
  capped: boolean;
}
/** A user who is typing. The entry is removed at the time `until`, in ms. */
export interface TypingEntry {
  userId: string;
  name: string;
  until: number;
}
export interface BlockedUser {
  userId: string;
  name: string;
  /** When the user was blocked, as an ISO time. */
  at: string;
}

type ChannelId = string;
type ByChannel<Value> = Readonly<Record<ChannelId, Value>>;
type UserCount = number;
type ConnectionState = 'idle' | 'connecting' | 'reconnecting' | 'online' | 'refused';

export interface ChatState {
  conn: ConnectionState;
  refusal: { code: RefusalCode; message: string | null } | null;
  /** When the client will connect again, in ms. */
  retryAt: number | null;
  /**
   * Whether the server refused the last connection. Feedback then needs another page than the community.
   * Stays true until a connection succeeds or another account signs in.
   */
  wasConnectionRefused: boolean;
  /** Whether another launcher with the same account has taken over the connection. */
  isTakenOverByOtherLauncher: boolean;
  me: ChatMe | null;
  channels: readonly ChatChannel[];
  limits: ChatLimits;
  ban: BanDetails | null;
  /** The selected channel. */
  current: ChannelId | null;
  views: ByChannel<ChannelView>;
  /** How many users are in a channel. */
  presence: ByChannel<UserCount>;
  /** Who is in a channel. */
  people: ByChannel<readonly PresencePerson[]>;
  /** The server accepts no messages before this time, in ms. 0 if it hasn't set one. */
  cooldownUntil: number;
  blocked: readonly BlockedUser[];
  reports: readonly ChatReport[] | null;
  bans: readonly ChatBan[] | null;
  /** The number of open reports. Null for users who aren't admins. */
  reportsOpen: number | null;
  proto: number;
  features: ChatFeatures;
  unread: ByChannel<UnreadCounts>;
  typing: ByChannel<readonly TypingEntry[]>;
  /** Previews of linked Playground games, by the game's id. */
  cards: Readonly<Record<string, 'loading' | 'missing' | GameCard>>;
  /**
   * A message that pages should scroll to. `seq` increases with each request, so that pages notice a second
   * request for the same message.
   */
  jump: { channel: string; id: string; seq: number } | null;
}

/** Shown until the server has sent its channels. */
export const DEFAULT_CHANNELS: readonly ChatChannel[] = [
  { id: 'general', name: 'General', topic: '' },
  { id: 'help', name: 'Help', topic: '' },
  { id: 'showcase', name: 'Showcase', topic: '' },
];

export const createInitialChatState = (
  savedState: Pick<ChatState, 'current' | 'blocked' | 'wasConnectionRefused'>,
): ChatState => ({
  conn: 'idle',
  refusal: null,
  retryAt: null,
  isTakenOverByOtherLauncher: false,
  me: null,
  channels: DEFAULT_CHANNELS,
  limits: DEFAULT_CHAT_LIMITS,
  ban: null,
  views: {},
  presence: {},
  people: {},
  cooldownUntil: 0,
  reports: null,
  bans: null,
  reportsOpen: null,
  proto: 1,
  features: NO_CHAT_FEATURES,
  unread: {},
  typing: {},
  cards: {},
  jump: null,
  ...savedState,
});

/**
 * Texts that are kept when the page closes. `read` returns null and `write` does nothing if the storage can't
 * be used.
 */
export interface ChatStorage {
  read(key: string): string | null;
  /** Null removes the key. */
  write(key: string, text: string | null): void;
}

export interface ChatClock {
  now(): number;
  /** Calls `run` after `ms`. Returns a function that cancels this. */
  after(ms: number, run: () => void): () => void;
}

/** State and functions that all parts of the community client use. */
export interface ChatContext {
  state: Store<ChatState>;
  clock: ChatClock;
  storage: ChatStorage;
  random(): number;
  isOnline(): boolean;
  isMe(userId: string): boolean;
  isBlocked(userId: string): boolean;
  /** Whether the server supports a function. Launcher and server are updated at different times. */
  hasFeature(name: keyof ChatFeatures): boolean;
  /** The messages of a channel. Empty if it was never opened. */
  getView(channel: string): ChannelView;
  setView(channel: string, patch: Partial<ChannelView>): void;
}

export function createChatContext(
  { clock, storage, random }: Pick<ChatContext, 'clock' | 'storage' | 'random'>,
  initialState: ChatState,
): ChatContext {
  const state = createStore(initialState);
  const getView = (channel: string) => state.get().views[channel] ?? EMPTY_CHANNEL_VIEW;
  return {
    state,
    clock,
    storage,
    random,
    getView,
    isOnline: () => state.get().conn === 'online',
    isMe: (userId) => userId !== '' && userId === state.get().me?.id,
    isBlocked: (userId) => state.get().blocked.some((user) => user.userId === userId),
    hasFeature: (name) => state.get().proto >= 2 && state.get().features[name],
    setView: (channel, patch) =>
      state.change({ views: { ...state.get().views, [channel]: { ...getView(channel), ...patch } } }),
  };
}

export const isJoinableChannel = (channel: ChatChannel | undefined): channel is ChatChannel =>
  channel !== undefined && channel.kind !== 'forum';

/** Returns the record without one of its keys. */
export const omitKey = <Value>(map: ByChannel<Value>, key: string | null): ByChannel<Value> =>
  key === null || !(key in map)
    ? map
    : Object.fromEntries(Object.entries(map).filter(([entryKey]) => entryKey !== key));
