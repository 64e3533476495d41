import { asNonNegativeInteger, asRecord, isRecord, asList } from '../../../../shared/fields.ts';
import { type Cosmetics, sanitizeCosmetics } from '../account/cosmetics.ts';

/*
 * The data that the community's server sends, and functions that read it. They cut texts to a maximum length,
 * replace invalid values by defaults and drop entries without an id.
 */

type ChannelId = string;
type MessageId = string;
/** Servers of version 1 have no `features`. */
type ProtocolVersion = number;

/** From each reaction's key to its emoji, in the order in which pages show them. */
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
export type StreamerRankName = (typeof STREAMER_RANKS)[number];

/** How regularly a user streams. */
export interface StreamerRank {
  rank: StreamerRankName;
  /** The user's weekly streak, from 0 to 520 weeks. */
  streak: number;
}
/** What chat messages and lists of users show next to a name. */
export interface NameDecorations {
  badges?: readonly ChatBadge[];
  streamer?: StreamerRank;
  cosmetics?: Cosmetics;
}
/** The signed-in user. */
export interface ChatMe extends NameDecorations {
  id: string;
  name: string;
  admin: boolean;
  /** False until the user has chosen a name. */
  nameChosen: boolean;
}
export interface ChatChannel {
  id: string;
  name: string;
  topic: string;
  icon?: string;
  group?: string;
  /** Set for the board, which is listed among the channels but has no chat. */
  kind?: 'forum';
  /** Only admins can write in this channel. */
  readOnly?: true;
}
/** How many messages a user may send: `perWindow` in `windowMs`. */
export interface ChatLimits {
  perWindow: number;
  windowMs: number;
  /** The shortest time between two messages of a new account, in ms. Only the server uses this value. */
  newAccountGapMs: number;
}
export const DEFAULT_CHAT_LIMITS: ChatLimits = { perWindow: 5, windowMs: 10_000, newAccountGapMs: 2_000 };

const FEATURES = ['replies', 'edit', 'reactions', 'names', 'forum', 'tickets'] as const;
/** The functions that this server supports. */
export type ChatFeatures = Record<(typeof FEATURES)[number], boolean>;

/**
 * The message that a reply quotes. `gone`: the quoted message has been deleted. The reply then says so in
 * place of its text.
 */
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
  /** When the message was sent, as an ISO time. */
  at: string;
  reply?: ChatReply;
  /** When the message was last edited, as an ISO time. */
  editedAt?: string;
  reactions?: Partial<Record<ReactionKey, number>>;
  myReactions?: readonly ReactionKey[];
  /**
   * Set while the streamer's click on a reaction hasn't been answered: the reactions before the click, as the
   * server sent them.
   */
  confirmedReactions?: Pick<ChatMessage, 'reactions' | 'myReactions'>;
  /** Set while the server hasn't confirmed the message. */
  local?: UnconfirmedMessageState;
}
/** A message's badges. Older servers send only `admin`. */
export const messageBadges = ({
  badges,
  admin,
}: Pick<ChatMessage, 'badges' | 'admin'>): readonly ChatBadge[] => badges ?? (admin ? ['admin'] : []);

/**
 * The state of a message that the streamer has written and the server hasn't confirmed. It is stored on this
 * computer, so the fields must keep their names.
 */
export interface UnconfirmedMessageState {
  state: 'pending' | 'failed';
  attempts: number;
  /** The server's error code, once sending has failed. */
  failCode?: string;
  /** The part of the text that the server took for a forbidden link. */
  failMatch?: ForbiddenLink;
  /** The message that this one quotes. */
  replyTo?: MessageId;
  /**
   * The newest confirmed message at the time when this one was written. After a lost connection, only a newer
   * message can be the server's copy of this one.
   */
  above?: MessageId;
  /**
   * A random text that is the same in all attempts. By it, the server recognises a message that it already
   * has.
   */
  nonce: string;
}
type ForbiddenLink = string;
export interface BanDetails {
  /** When the ban ends, as an ISO time. Null if it never does. */
  until: string | null;
  reason: string | null;
}
/** A user who is in a channel. */
export interface PresencePerson extends NameDecorations {
  name: string;
}
/** The preview of a Playground game whose link is in a message. */
export interface GameCard {
  id: string;
  title: string;
  author: string;
  /** A data URL. */
  thumb: string | null;
  likes: number;
  plays: number;
}
/** A message that users have reported to the admins. */
export interface ChatReport {
  message: ChatMessage;
  /** How often each reason was given. */
  reasons: Readonly<Record<string, number>>;
  count: number;
  latestAt: string;
  /** The author has deleted the message. */
  selfDeleted?: true;
}
export interface ChatBan extends BanDetails {
  userId: string;
  name: string;
  at: string;
}
/** Words that the server doesn't allow in messages. */
export interface FilterLists {
  /** Messages with these words are refused. */
  block: ForbiddenWords;
  /** These words are replaced by asterisks. */
  mask: ForbiddenWords;
  /** Words that the server can't use, with the reasons. */
  ignored: readonly { term: string; reason: string }[];
}
type ForbiddenWords = readonly string[];

/** The latest published Playground games, for admins. */
export interface PlaygroundRecent {
  recent: readonly PublishedGame[];
  /** How many games have fixes that wait for an admin. */
  waiting: GameCount;
  /** How many games have been reported. */
  reports: GameCount;
}
interface PublishedGame {
  id: string;
  title: string;
  author: string;
  /** When the game was published, as an ISO time. */
  at: string | null;
  /** Whether this is a new version of a published game. */
  update: boolean;
  /** An existing game that this one resembles. */
  likeness: { title: string; level: 'copy' | 'similar' } | null;
}
type GameCount = number;

/** The server's first message on a new connection. */
export interface ChatHello {
  me: ChatMe | null;
  channels: readonly ChatChannel[];
  /** The id of each channel's newest message, by the channel's id. */
  last: ReadonlyMap<ChannelId, MessageId>;
  limits: ChatLimits;
  /** The version of the server's protocol. Before version 2, servers have no `features`. */
  proto: ProtocolVersion;
  features: ChatFeatures;
  ban: BanDetails | null;
}
/**
 * The server's response to a request. If there is none, the client creates one with an error code such as
 * "timeout".
 */
export type AckResult = { ok: boolean; code?: string } & Record<string, unknown>;

/** Reads a text or number as a text of at most `maxLength` characters. "" for anything else. */
export function clipField(raw: unknown, maxLength = 2_000): string {
  if (typeof raw === 'number') return String(raw);
  return typeof raw === 'string' ? raw.slice(0, maxLength) : '';
}
export function isoTimeOr<Fallback>(raw: unknown, fallback: Fallback): string | Fallback {
  const time = typeof raw === 'string' ? Date.parse(raw) : NaN;
  return Number.isNaN(time) ? fallback : new Date(time).toISOString();
}

/** The number in a message's id. Null for other ids: such messages never count as unread. */
export const numericMessageId = (id: string): number | null => (/^\d{1,15}$/.test(id) ? Number(id) : null);

function parseNameDecorations({
  badges: rawBadges,
  streamer: rawStreamer,
  cosmetics: rawCosmetics,
}: Record<string, unknown>): NameDecorations {
  const badges = CHAT_BADGES.filter((badge) => asList(rawBadges).includes(badge));
  const { rank: rawRank, streak } = asRecord(rawStreamer);
  const rank = STREAMER_RANKS.find((knownRank) => knownRank === rawRank);
  const cosmetics = sanitizeCosmetics(rawCosmetics);
  return {
    ...(badges.length > 0 && { badges }),
    ...(rank && { streamer: { rank, streak: Math.min(520, Math.max(0, Math.floor(Number(streak)) || 0)) } }),
    ...(cosmetics && { cosmetics }),
  };
}

export function parseReactionCounts(raw: unknown): ChatMessage['reactions'] {
  const counts = asRecord(raw);
  const positiveCounts = REACTION_KEYS.flatMap((key) => {
    const count = asNonNegativeInteger(counts[key]);
    return count > 0 ? [[key, count] as const] : [];
  });
  return positiveCounts.length > 0 ? Object.fromEntries(positiveCounts) : undefined;
}
export function parseMyReactions(raw: unknown): ChatMessage['myReactions'] {
  const ownReactions = REACTION_KEYS.filter((key) => asList(raw).includes(key));
  return ownReactions.length > 0 ? ownReactions : undefined;
}

function parseReply(raw: unknown): ChatReply | undefined {
  const { id: rawId, gone, userId, name, text } = asRecord(raw);
  const id = clipField(rawId, 100);
  if (id === '') return undefined;
  if (gone === true) return { id, gone };
  return { id, userId: clipField(userId, 100), name: clipField(name, 80) || '?', text: clipField(text, 400) };
}

export function parseChatMessage(raw: unknown): ChatMessage | null {
  const fields = asRecord(raw);
  const [id, channel, userId] = [
    clipField(fields.id, 100),
    clipField(fields.channel, 60),
    clipField(fields.userId, 100),
  ];
  if (id === '' || channel === '' || userId === '') return null;
  const reply = parseReply(fields.reply);
  const editedAt = isoTimeOr(fields.editedAt, null);
  const reactions = parseReactionCounts(fields.reactions);
  const myReactions = parseMyReactions(fields.myReactions);
  return {
    id,
    channel,
    userId,
    name: clipField(fields.name, 80) || '?',
    admin: fields.admin === true,
    body: clipField(fields.body, 1000),
    at: isoTimeOr(fields.at, new Date().toISOString()),
    ...parseNameDecorations(fields),
    ...(reply && { reply }),
    ...(editedAt !== null && { editedAt }),
    ...(reactions && { reactions }),
    ...(myReactions && { myReactions }),
  };
}
export const parseChatMessages = (raw: unknown): ChatMessage[] =>
  asList(raw).flatMap((entry) => parseChatMessage(entry) ?? []);

export function parseBanDetails(raw: unknown): BanDetails {
  const { until, reason } = asRecord(raw);
  return { until: typeof until === 'string' ? until : null, reason: clipField(reason, 300) || null };
}

export const parseChatFeatures = (raw: unknown): ChatFeatures => {
  const fields = asRecord(raw);
  return Object.fromEntries(FEATURES.map((name) => [name, fields[name] === true])) as ChatFeatures;
};
export const NO_CHAT_FEATURES = parseChatFeatures(null);

function parseMe(raw: unknown): ChatMe | null {
  const fields = asRecord(raw);
  const id = clipField(fields.id, 100);
  return id === ''
    ? null
    : {
        id,
        name: clipField(fields.name, 80) || '?',
        admin: fields.admin === true,
        nameChosen: fields.nameChosen !== false,
        ...parseNameDecorations(fields),
      };
}
function parseChannel(raw: unknown): ChatChannel | null {
  const { id: rawId, name, topic, icon: rawIcon, group: rawGroup, kind, readOnly } = asRecord(raw);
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
  const fields = asRecord(raw);
  const readLimit = (name: keyof ChatLimits) => {
    const value = fields[name];
    return typeof value === 'number' && Number.isFinite(value) && value > 0
      ? value
      : DEFAULT_CHAT_LIMITS[name];
  };
  return {
    perWindow: readLimit('perWindow'),
    windowMs: readLimit('windowMs'),
    newAccountGapMs: readLimit('newAccountGapMs'),
  };
}
export function parseChatHello(raw: unknown): ChatHello {
  const { me, channels, limits, proto: rawProto, features, ban } = asRecord(raw);
  const protocolVersion =
    typeof rawProto === 'number' && rawProto >= 1 && Number.isFinite(rawProto) ? Math.floor(rawProto) : 1;
  const newestMessageIds = asList(channels).flatMap((entry): [string, string][] => {
    const { id, last } = asRecord(entry);
    const newestMessageId = clipField(asRecord(last).id, 30);
    return numericMessageId(newestMessageId) === null ? [] : [[clipField(id, 60), newestMessageId]];
  });
  return {
    me: parseMe(me),
    channels: asList(channels).flatMap((entry) => parseChannel(entry) ?? []),
    last: new Map(newestMessageIds),
    limits: parseLimits(limits),
    proto: protocolVersion,
    features: protocolVersion >= 2 ? parseChatFeatures(features) : NO_CHAT_FEATURES,
    ban: isRecord(ban) ? parseBanDetails(ban) : null,
  };
}
export function parsePresencePerson(raw: unknown): PresencePerson | null {
  const fields = asRecord(raw);
  const name = clipField(fields.name, 80);
  return name === '' ? null : { name, ...parseNameDecorations(fields) };
}

const THUMBNAIL_DATA_URL = /^data:image\/(?:webp|jpeg);base64,[A-Za-z0-9+/]+={0,2}$/;
export function parseGameCard(id: string, raw: unknown): GameCard {
  const { title, author, thumb: rawThumb, likes, plays } = asRecord(raw);
  const thumb = clipField(rawThumb, 60_000);
  return {
    id,
    title: clipField(title, 60) || '?',
    author: clipField(author, 40) || '?',
    thumb: THUMBNAIL_DATA_URL.test(thumb) ? thumb : null,
    likes: asNonNegativeInteger(likes),
    plays: asNonNegativeInteger(plays),
  };
}
export function parseChatReport(raw: unknown): ChatReport | null {
  const fields = asRecord(raw);
  const message = parseChatMessage(fields.message);
  if (!message) return null;
  const reasons = Object.entries(asRecord(fields.reasons)).flatMap(([reason, count]): [string, number][] =>
    typeof count === 'number' && count > 0 ? [[reason.slice(0, 30), count]] : [],
  );
  return {
    message,
    reasons: Object.fromEntries(reasons),
    count:
      typeof fields.count === 'number' ? fields.count : reasons.reduce((sum, [, count]) => sum + count, 0),
    latestAt: clipField(fields.latestAt, 40) || message.at,
    ...(fields.selfDeleted === true && { selfDeleted: true }),
  };
}
export function parseBannedUser(raw: unknown): ChatBan | null {
  const { userId: rawId, name, at } = asRecord(raw);
  const userId = clipField(rawId, 100);
  return userId === ''
    ? null
    : { userId, name: clipField(name, 80) || '?', at: clipField(at, 40), ...parseBanDetails(raw) };
}
const parseTerms = (raw: unknown) =>
  asList(raw)
    .filter((term) => typeof term === 'string')
    .slice(0, 2000)
    .map((term) => term.slice(0, 80));
export function parseFilterLists(raw: unknown): FilterLists {
  const { block: refusedTerms, mask: maskedTerms, ignored: ignoredTerms } = asRecord(raw);
  return {
    block: parseTerms(refusedTerms),
    mask: parseTerms(maskedTerms),
    ignored: asList(ignoredTerms).flatMap((entry) => {
      const { term, reason } = asRecord(entry);
      return typeof term === 'string' ? [{ term: term.slice(0, 80), reason: clipField(reason, 60) }] : [];
    }),
  };
}
export function parsePlaygroundModerationOverview(raw: unknown): PlaygroundRecent {
  const { recent, waiting: waitingGameCount, reports: reportCount } = asRecord(raw);
  return {
    recent: asList(recent).flatMap((entry) => {
      const { id: rawId, title, author, at, update, likeness } = asRecord(entry);
      const id = clipField(rawId, 64);
      const similarGameTitle = clipField(asRecord(likeness).title, 80);
      const likenessLevel = asRecord(likeness).level === 'copy' ? ('copy' as const) : ('similar' as const);
      if (id === '') return [];
      return {
        id,
        title: clipField(title, 80),
        author: clipField(author, 80),
        at: typeof at === 'string' ? at.slice(0, 40) : null,
        update: update === true,
        likeness: similarGameTitle === '' ? null : { title: similarGameTitle, level: likenessLevel },
      };
    }),
    waiting: asNonNegativeInteger(waitingGameCount),
    reports: asNonNegativeInteger(reportCount),
  };
}
