import { countOf, fieldsOf, isRecord, listOf } from '../../../../shared/fields.ts';
import { type Cosmetics, sanitizeCosmetics } from '../account/cosmetics.ts';

/* What the community's server says, read field by field. */

/** In the order in which they show. */
export const CHAT_REACTIONS = {
  like: '👍',
  love: '❤️',
  haha: '😂',
  fire: '🔥',
  party: '🎉',
  wow: '😮',
} as const;
export type ReactionKey = keyof typeof CHAT_REACTIONS;
const REACTION_KEYS = Object.keys(CHAT_REACTIONS) as ReactionKey[];

export const REPORT_REASONS = ['harassment', 'hate', 'spam', 'sexual', 'other'] as const;
export type ReportReason = (typeof REPORT_REASONS)[number];
export const CHAT_BADGES = ['admin', 'creator'] as const;
export type ChatBadge = (typeof CHAT_BADGES)[number];
export const STREAMER_RANKS = ['rookie', 'regular', 'rising', 'pro', 'veteran', 'legend'] as const;
export type StreamerRankId = (typeof STREAMER_RANKS)[number];

export interface StreamerRank {
  rank: StreamerRankId;
  /** Weeks, 0 to 520 */
  streak: number;
}
/** What somebody shows beside their name. */
export interface NameDecorations {
  badges?: readonly ChatBadge[];
  streamer?: StreamerRank;
  cosmetics?: Cosmetics;
}
export interface ChatMe extends NameDecorations {
  id: string;
  name: string;
  admin: boolean;
  /** False until they have chosen it themselves. */
  nameChosen: boolean;
}
export interface ChatChannel {
  id: string;
  name: string;
  topic: string;
  icon?: string;
  group?: string;
  /** The board, which nobody joins as a chat. */
  kind?: 'forum';
  /** Only admins post. */
  readOnly?: true;
}
export interface ChatLimits {
  perWindow: number;
  windowMs: number;
  newAccountGapMs: number;
}
export const DEFAULT_CHAT_LIMITS: ChatLimits = { perWindow: 5, windowMs: 10_000, newAccountGapMs: 2_000 };

const FEATURES = ['replies', 'edit', 'reactions', 'names', 'forum', 'tickets'] as const;
export type ChatFeatures = Record<(typeof FEATURES)[number], boolean>;

/** The quoted message; one that was removed keeps its place. */
export type ChatReply =
  | { id: string; gone: true }
  | { id: string; userId: string; name: string; text: string; gone?: false };

export interface ChatMessage extends NameDecorations {
  id: string;
  channel: string;
  userId: string;
  name: string;
  admin: boolean;
  body: string;
  /** ISO */
  at: string;
  reply?: ChatReply;
  editedAt?: string;
  reactions?: Partial<Record<ReactionKey, number>>;
  myReactions?: readonly ReactionKey[];
  /** What the server has told of the reactions, once a press of her own shows without its answer. */
  told?: Pick<ChatMessage, 'reactions' | 'myReactions'>;
  /** Only of a message that the server doesn't have yet. */
  local?: LocalMessageState;
}
/** Older servers mark the team's messages alone. */
export const messageBadges = ({
  badges,
  admin,
}: Pick<ChatMessage, 'badges' | 'admin'>): readonly ChatBadge[] => badges ?? (admin ? ['admin'] : []);

export interface LocalMessageState {
  state: 'pending' | 'failed';
  /** The same for every attempt, so that the server knows it again. */
  nonce: string;
  attempts: number;
  replyTo?: string;
  /** The newest message that stood above it: what is older can't be its copy. */
  above?: string;
  failCode?: string;
  /** What the server took for a link. */
  failMatch?: string;
}
export interface BanTerms {
  /** Null for ever. */
  until: string | null;
  reason: string | null;
}
export interface PresencePerson extends NameDecorations {
  name: string;
}
export interface GameCard {
  id: string;
  title: string;
  author: string;
  thumb: string | null;
  likes: number;
  plays: number;
}
export interface ChatReport {
  message: ChatMessage;
  reasons: Readonly<Record<string, number>>;
  count: number;
  latestAt: string;
  selfDeleted?: true;
}
export interface ChatBan extends BanTerms {
  userId: string;
  name: string;
  at: string;
}
export interface FilterLists {
  block: readonly string[];
  mask: readonly string[];
  ignored: readonly { term: string; reason: string }[];
}
export interface PlaygroundRecent {
  recent: readonly {
    id: string;
    title: string;
    author: string;
    at: string | null;
    update: boolean;
    likeness: { title: string; level: 'copy' | 'similar' } | null;
  }[];
  waiting: number;
  reports: number;
}
export interface ChatHello {
  me: ChatMe | null;
  channels: readonly ChatChannel[];
  /** By channel: its newest message. */
  last: ReadonlyMap<string, string>;
  limits: ChatLimits;
  proto: number;
  features: ChatFeatures;
  ban: BanTerms | null;
}
/** The server's answer as it is, or one that the client has made. */
export type AckResult = { ok: boolean; code?: string } & Record<string, unknown>;

export function clipField(raw: unknown, limit = 2_000): string {
  if (typeof raw === 'number') return String(raw);
  return typeof raw === 'string' ? raw.slice(0, limit) : '';
}
export function isoTimeOr<Fallback>(raw: unknown, fallback: Fallback): string | Fallback {
  const time = typeof raw === 'string' ? Date.parse(raw) : NaN;
  return Number.isNaN(time) ? fallback : new Date(time).toISOString();
}

/** Null for an id that isn't one of the server's numbers: such a message never counts as unread. */
export const numericMessageId = (id: string): number | null => (/^\d{1,15}$/.test(id) ? Number(id) : null);

function parseStanding({
  badges: rawBadges,
  streamer: rawStreamer,
  cosmetics: rawCosmetics,
}: Record<string, unknown>): NameDecorations {
  const badges = CHAT_BADGES.filter((badge) => listOf(rawBadges).includes(badge));
  const { rank: rawRank, streak } = fieldsOf(rawStreamer);
  const rank = STREAMER_RANKS.find((known) => known === rawRank);
  const cosmetics = sanitizeCosmetics(rawCosmetics);
  return {
    ...(badges.length > 0 && { badges }),
    ...(rank && { streamer: { rank, streak: Math.min(520, Math.max(0, Math.floor(Number(streak)) || 0)) } }),
    ...(cosmetics && { cosmetics }),
  };
}

export function parseReactionCounts(raw: unknown): ChatMessage['reactions'] {
  const counts = fieldsOf(raw);
  const found = REACTION_KEYS.flatMap((key) => {
    const count = countOf(counts[key]);
    return count > 0 ? [[key, count] as const] : [];
  });
  return found.length > 0 ? Object.fromEntries(found) : undefined;
}
export function parseMyReactions(raw: unknown): ChatMessage['myReactions'] {
  const mine = REACTION_KEYS.filter((key) => listOf(raw).includes(key));
  return mine.length > 0 ? mine : undefined;
}

function parseReply(raw: unknown): ChatReply | undefined {
  const { id: rawId, gone, userId, name, text } = fieldsOf(raw);
  const id = clipField(rawId, 100);
  if (id === '') return undefined;
  if (gone === true) return { id, gone };
  return { id, userId: clipField(userId, 100), name: clipField(name, 80) || '?', text: clipField(text, 400) };
}

export function parseChatMessage(raw: unknown): ChatMessage | null {
  const told = fieldsOf(raw);
  const [id, channel, userId] = [
    clipField(told.id, 100),
    clipField(told.channel, 60),
    clipField(told.userId, 100),
  ];
  if (id === '' || channel === '' || userId === '') return null;
  const reply = parseReply(told.reply);
  const editedAt = isoTimeOr(told.editedAt, null);
  const reactions = parseReactionCounts(told.reactions);
  const myReactions = parseMyReactions(told.myReactions);
  return {
    id,
    channel,
    userId,
    name: clipField(told.name, 80) || '?',
    admin: told.admin === true,
    body: clipField(told.body, 1000),
    at: isoTimeOr(told.at, new Date().toISOString()),
    ...parseStanding(told),
    ...(reply && { reply }),
    ...(editedAt !== null && { editedAt }),
    ...(reactions && { reactions }),
    ...(myReactions && { myReactions }),
  };
}
export const parseChatMessages = (raw: unknown): ChatMessage[] =>
  listOf(raw).flatMap((entry) => parseChatMessage(entry) ?? []);

export function parseBanTerms(raw: unknown): BanTerms {
  const { until, reason } = fieldsOf(raw);
  return { until: typeof until === 'string' ? until : null, reason: clipField(reason, 300) || null };
}

export const parseChatFeatures = (raw: unknown): ChatFeatures => {
  const told = fieldsOf(raw);
  return Object.fromEntries(FEATURES.map((name) => [name, told[name] === true])) as ChatFeatures;
};
export const NO_CHAT_FEATURES = parseChatFeatures(null);

function parseMe(raw: unknown): ChatMe | null {
  const told = fieldsOf(raw);
  const id = clipField(told.id, 100);
  return id === ''
    ? null
    : {
        id,
        name: clipField(told.name, 80) || '?',
        admin: told.admin === true,
        nameChosen: told.nameChosen !== false,
        ...parseStanding(told),
      };
}
function parseChannel(raw: unknown): ChatChannel | null {
  const { id: rawId, name, topic, icon: rawIcon, group: rawGroup, kind, readOnly } = fieldsOf(raw);
  const [id, icon, group] = [clipField(rawId, 60), clipField(rawIcon, 40), clipField(rawGroup, 40)];
  if (id === '') return null;
  return {
    id,
    name: (clipField(name, 60) || id).replace(/^#+/, ''),
    topic: clipField(topic, 300),
    ...(icon && { icon }),
    ...(group && { group }),
    ...(kind === 'forum' && { kind }),
    ...(readOnly === true && { readOnly }),
  };
}
function parseLimits(raw: unknown): ChatLimits {
  const told = fieldsOf(raw);
  const read = (name: keyof ChatLimits) => {
    const value = told[name];
    return typeof value === 'number' && Number.isFinite(value) && value > 0
      ? value
      : DEFAULT_CHAT_LIMITS[name];
  };
  return {
    perWindow: read('perWindow'),
    windowMs: read('windowMs'),
    newAccountGapMs: read('newAccountGapMs'),
  };
}
export function parseChatHello(raw: unknown): ChatHello {
  const { me, channels, limits, proto: rawProto, features, ban } = fieldsOf(raw);
  const proto =
    typeof rawProto === 'number' && rawProto >= 1 && Number.isFinite(rawProto) ? Math.floor(rawProto) : 1;
  const lasts = listOf(channels).flatMap((entry): [string, string][] => {
    const { id, last } = fieldsOf(entry);
    const newest = clipField(fieldsOf(last).id, 30);
    return numericMessageId(newest) === null ? [] : [[clipField(id, 60), newest]];
  });
  return {
    me: parseMe(me),
    channels: listOf(channels).flatMap((entry) => parseChannel(entry) ?? []),
    last: new Map(lasts),
    limits: parseLimits(limits),
    proto,
    features: proto >= 2 ? parseChatFeatures(features) : NO_CHAT_FEATURES,
    ban: isRecord(ban) ? parseBanTerms(ban) : null,
  };
}
export function parsePresencePerson(raw: unknown): PresencePerson | null {
  const told = fieldsOf(raw);
  const name = clipField(told.name, 80);
  return name === '' ? null : { name, ...parseStanding(told) };
}

const THUMB = /^data:image\/(?:webp|jpeg);base64,[A-Za-z0-9+/]+={0,2}$/;
export function parseGameCard(id: string, raw: unknown): GameCard {
  const { title, author, thumb: rawThumb, likes, plays } = fieldsOf(raw);
  const thumb = clipField(rawThumb, 60_000);
  return {
    id,
    title: clipField(title, 60) || '?',
    author: clipField(author, 40) || '?',
    thumb: THUMB.test(thumb) ? thumb : null,
    likes: countOf(likes),
    plays: countOf(plays),
  };
}
export function parseChatReport(raw: unknown): ChatReport | null {
  const told = fieldsOf(raw);
  const message = parseChatMessage(told.message);
  if (!message) return null;
  const reasons = Object.entries(fieldsOf(told.reasons)).flatMap(([reason, count]): [string, number][] =>
    typeof count === 'number' && count > 0 ? [[reason.slice(0, 30), count]] : [],
  );
  return {
    message,
    reasons: Object.fromEntries(reasons),
    count: typeof told.count === 'number' ? told.count : reasons.reduce((sum, [, count]) => sum + count, 0),
    latestAt: clipField(told.latestAt, 40) || message.at,
    ...(told.selfDeleted === true && { selfDeleted: true }),
  };
}
export function parseBannedUser(raw: unknown): ChatBan | null {
  const { userId: rawId, name, at } = fieldsOf(raw);
  const userId = clipField(rawId, 100);
  return userId === ''
    ? null
    : { userId, name: clipField(name, 80) || '?', at: clipField(at, 40), ...parseBanTerms(raw) };
}
const termsOf = (raw: unknown) =>
  listOf(raw)
    .filter((term) => typeof term === 'string')
    .slice(0, 2000)
    .map((term) => term.slice(0, 80));
export function parseFilterLists(raw: unknown): FilterLists {
  const { block, mask, ignored } = fieldsOf(raw);
  return {
    block: termsOf(block),
    mask: termsOf(mask),
    ignored: listOf(ignored).flatMap((entry) => {
      const { term, reason } = fieldsOf(entry);
      return typeof term === 'string' ? [{ term: term.slice(0, 80), reason: clipField(reason, 60) }] : [];
    }),
  };
}
export function parsePlaygroundRecent(raw: unknown): PlaygroundRecent {
  const { recent, waiting, reports } = fieldsOf(raw);
  return {
    recent: listOf(recent).flatMap((entry) => {
      const { id: rawId, title, author, at, update, likeness } = fieldsOf(entry);
      const id = clipField(rawId, 64);
      const alike = clipField(fieldsOf(likeness).title, 80);
      const level = fieldsOf(likeness).level === 'copy' ? ('copy' as const) : ('similar' as const);
      if (id === '') return [];
      return {
        id,
        title: clipField(title, 80),
        author: clipField(author, 80),
        at: typeof at === 'string' ? at.slice(0, 40) : null,
        update: update === true,
        likeness: alike === '' ? null : { title: alike, level },
      };
    }),
    waiting: countOf(waiting),
    reports: countOf(reports),
  };
}
