import { createStore, type Store } from '../createStore.ts';
import {
  type ChatBan,
  type BanTerms,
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

export type RefusalCode = 'auth' | 'revoked' | 'staged' | 'unavailable';

export interface ChannelView {
  /** What the server has, by time; behind it what is still being sent. */
  messages: readonly ChatMessage[];
  /** There may be older ones. */
  hasMore: boolean;
  loaded: boolean;
  joining: boolean;
  loadingOlder: boolean;
  error: string | null;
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
  /** The server has more than it listed. */
  capped: boolean;
}
export interface TypingEntry {
  userId: string;
  name: string;
  until: number;
}
export interface BlockedUser {
  userId: string;
  name: string;
  /** ISO */
  at: string;
}

type ByChannel<Value> = Readonly<Record<string, Value>>;

export interface ChatState {
  conn: 'idle' | 'connecting' | 'reconnecting' | 'online' | 'refused';
  refusal: { code: RefusalCode; message: string | null } | null;
  retryAt: number | null;
  /** It was refused the last time, also when nobody has looked since. */
  isShut: boolean;
  /** This account has opened the chat in another launcher since. */
  isReplaced: boolean;
  me: ChatMe | null;
  channels: readonly ChatChannel[];
  limits: ChatLimits;
  ban: BanTerms | null;
  /** The chosen channel. */
  current: string | null;
  views: ByChannel<ChannelView>;
  presence: ByChannel<number>;
  people: ByChannel<readonly PresencePerson[]>;
  /** Until then the server wants no message; 0 for no such wish. */
  cooldownUntil: number;
  blocked: readonly BlockedUser[];
  reports: readonly ChatReport[] | null;
  bans: readonly ChatBan[] | null;
  reportsOpen: number | null;
  proto: number;
  features: ChatFeatures;
  unread: ByChannel<UnreadCounts>;
  typing: ByChannel<readonly TypingEntry[]>;
  cards: Readonly<Record<string, 'loading' | 'missing' | GameCard>>;
  /** A message to scroll to; `seq` grows, so that the same one can be asked for twice. */
  jump: { channel: string; id: string; seq: number } | null;
}

export const DEFAULT_CHANNELS: readonly ChatChannel[] = [
  { id: 'general', name: 'General', topic: '' },
  { id: 'help', name: 'Help', topic: '' },
  { id: 'showcase', name: 'Showcase', topic: '' },
];

export const createInitialChatState = (
  kept: Pick<ChatState, 'current' | 'blocked' | 'isShut'>,
): ChatState => ({
  conn: 'idle',
  refusal: null,
  retryAt: null,
  isReplaced: false,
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
  ...kept,
});

/** Texts that outlive the page. One that fails reads as empty and keeps nothing. */
export interface ChatStorage {
  read(key: string): string | null;
  /** Null removes it. */
  write(key: string, text: string | null): void;
}

export interface ChatClock {
  now(): number;
  /** The answer stops it. */
  after(ms: number, run: () => void): () => void;
}

/** What all parts of the client share. */
export interface ChatCore {
  state: Store<ChatState>;
  clock: ChatClock;
  storage: ChatStorage;
  random(): number;
  isOnline(): boolean;
  isMe(userId: string): boolean;
  isBlocked(userId: string): boolean;
  /** Servers and launchers learn things at different times. */
  hasFeature(name: keyof ChatFeatures): boolean;
  view(channel: string): ChannelView;
  setView(channel: string, patch: Partial<ChannelView>): void;
}

export function createChatCore(
  { clock, storage, random }: Pick<ChatCore, 'clock' | 'storage' | 'random'>,
  first: ChatState,
): ChatCore {
  const state = createStore(first);
  const view = (channel: string) => state.get().views[channel] ?? EMPTY_CHANNEL_VIEW;
  return {
    state,
    clock,
    storage,
    random,
    view,
    isOnline: () => state.get().conn === 'online',
    isMe: (userId) => userId !== '' && userId === state.get().me?.id,
    isBlocked: (userId) => state.get().blocked.some((user) => user.userId === userId),
    hasFeature: (name) => state.get().proto >= 2 && state.get().features[name],
    setView: (channel, patch) =>
      state.change({ views: { ...state.get().views, [channel]: { ...view(channel), ...patch } } }),
  };
}

export const isJoinableChannel = (channel: ChatChannel | undefined): channel is ChatChannel =>
  channel !== undefined && channel.kind !== 'forum';

export const withoutKey = <Value>(map: ByChannel<Value>, key: string | null): ByChannel<Value> =>
  key === null || !(key in map)
    ? map
    : Object.fromEntries(Object.entries(map).filter(([known]) => known !== key));
