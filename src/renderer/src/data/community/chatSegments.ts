import { SITE_URL } from '../account/webService.ts';
import type { ChatMessage } from './chatProtocol.ts';

/** One piece of a message: text, somebody's name, or a link. */
export interface ChatSegment {
  kind: 'text' | 'mention' | 'link';
  /** As it stands in the message. */
  text: string;
  /** Of a mention: it is the streamer. */
  me?: boolean;
  /** Of a link: the whole address. */
  href?: string;
  /** Of a link: the Playground game that it opens. */
  game?: string | null;
}

const MOST_MENTIONS = 10;
const GAME_ID = /^g-[a-z0-9]{10}$/;
export const isGameCardId = (id: string) => GAME_ID.test(id);

/** Letter by letter, so that every letter keeps its place: as a whole, "İ" would grow by one. */
const fold = (text: string): string =>
  Array.from(text, (letter) => {
    const small = letter.toLowerCase();
    return small.length === letter.length ? small : letter;
  }).join('');

const isNameSign = (sign: string | undefined) => sign !== undefined && /[a-z0-9_]/.test(sign);

/** Where a name may begin: not in an address, nor in a row of "@". */
export function mentionStarts(folded: string): number[] {
  const starts: number[] = [];
  for (
    let at = folded.indexOf('@');
    at !== -1 && starts.length < MOST_MENTIONS;
    at = folded.indexOf('@', at + 1)
  ) {
    if (at === 0 || !/[a-z0-9_.@]/.test(folded[at - 1] ?? '')) starts.push(at);
  }
  return starts;
}

export function mentionMatchesAt(folded: string, at: number, name: string): boolean {
  if (name === '' || !folded.startsWith(name, at + 1)) return false;
  const end = at + 1 + name.length;
  // A full stop ends the sentence; one inside belongs to a longer name.
  return folded[end] === '.' ? !isNameSign(folded[end + 1]) : !isNameSign(folded[end]);
}

const textSegment = (text: string): ChatSegment[] => (text === '' ? [] : [{ kind: 'text', text }]);

/** `names`: the longest first. */
export function mentionSegments(text: string, names: readonly string[], me: string | null): ChatSegment[] {
  const folded = fold(text);
  const segments: ChatSegment[] = [];
  let end = 0;
  for (const at of names.length > 0 ? mentionStarts(folded) : []) {
    const name = at >= end ? names.find((known) => mentionMatchesAt(folded, at, fold(known))) : undefined;
    if (name === undefined) continue;
    segments.push(...textSegment(text.slice(end, at)));
    end = at + 1 + name.length;
    const isMe = me !== null && fold(name) === fold(me);
    segments.push({ kind: 'mention', text: text.slice(at, end), me: isMe });
  }
  return [...segments, ...textSegment(text.slice(end))];
}

type Mentioning = Pick<ChatMessage, 'userId' | 'body' | 'reply'>;

/** Whether the message speaks to this person: by name, or as an answer. */
export function mentionsMe(
  { userId, body, reply }: Mentioning,
  me: { id: string; name: string } | null,
): boolean {
  if (!me || userId === me.id) return false;
  if (reply && !reply.gone && reply.userId === me.id) return true;
  const folded = fold(body);
  return mentionStarts(folded).some((at) => mentionMatchesAt(folded, at, fold(me.name)));
}

export function parseLinkUrl(text: string): URL | null {
  const address = /^https?:\/\//i.test(text) ? text : `https://${text}`;
  if (!URL.canParse(address)) return null;
  const url = new URL(address);
  return /^https?:$/.test(url.protocol) ? url : null;
}

/** The sites that the web service shows its pages under. */
const OWN_HOSTS = [SITE_URL, window.desktop?.services.otherSiteUrl ?? ''].flatMap((address) => {
  const host = parseLinkUrl(address)?.hostname;
  return host ? [host] : [];
});

export function isOwnWebHost(host: string): boolean {
  const name = host.toLowerCase().replace(/\.$/, '');
  return OWN_HOSTS.some((own) => name === own || name.endsWith(`.${own}`));
}

export function playgroundGameIdOf(url: URL): string | null {
  const [, id = ''] = /^\/playground\/([^/]+)\/?$/.exec(url.pathname) ?? [];
  return isOwnWebHost(url.hostname) && isGameCardId(id) ? id : null;
}

const ENDINGS = 'com|net|org|gg|io|co|tv|me|ly|xyz|live|app|link|site|shop|ru|cn';
const LINKS = new RegExp(
  String.raw`\b(?:https?:\/\/|www\.)\S+|\b(?:[a-z0-9-]+\.)+(?:${ENDINGS})\b(?:\/\S*)?`,
  'gi',
);
/** What stands behind an address in a sentence, not in it. */
const AFTER_LINK = /[)\]}>.,;:!?'"]+$/;

interface SegmentOptions {
  /** Of people in the channel. */
  names: readonly string[];
  me: string | null;
  /** Links to the whole web count, and not only to our own pages. */
  trustLinks?: boolean;
}

export function chatSegments(body: string, { names, me, trustLinks = false }: SegmentOptions): ChatSegment[] {
  const known = [...new Set([...names, ...(me ? [me] : [])])]
    .filter((name) => name !== '')
    .toSorted((one, other) => other.length - one.length);
  const segments: ChatSegment[] = [];
  let end = 0;
  for (const { 0: candidate, index } of body.matchAll(LINKS)) {
    if (index < end) continue;
    const text = candidate.replace(AFTER_LINK, '');
    const url = parseLinkUrl(text);
    if (!url || !(trustLinks || isOwnWebHost(url.hostname))) continue;
    segments.push(...mentionSegments(body.slice(end, index), known, me));
    segments.push({ kind: 'link', text, href: url.href, game: playgroundGameIdOf(url) });
    end = index + text.length;
  }
  return [...segments, ...mentionSegments(body.slice(end), known, me)];
}
