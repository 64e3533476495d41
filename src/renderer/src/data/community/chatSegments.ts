import { SITE_URL } from '../account/webService.ts';
import type { ChatMessage } from './chatProtocol.ts';

/** A part of a message's text: normal text, a user's name or a link. */
export interface ChatSegment {
  kind: 'text' | 'mention' | 'link';
  /** The text as written in the message. */
  text: string;
  /** For mentions: whether the streamer is mentioned. */
  me?: boolean;
  /** For links: the full address. */
  href?: string;
  /** For links: the id of the Playground game that the link leads to. Null for other links. */
  game?: string | null;
}

const MAX_MENTIONS = 10;
const GAME_ID = /^g-[a-z0-9]{10}$/;
/** Whether a text is the id of a Playground game, such as "g-4f7k2m9x1a". */
export const isPlaygroundGameId = (id: string) => GAME_ID.test(id);

/**
 * Converts each letter separately, so that positions in the result are those in the text. A few letters, such
 * as "İ", would become two characters. They are kept as they are.
 */
const toLowerCaseSameLength = (text: string): string =>
  Array.from(text, (letter) => {
    const lowerCase = letter.toLowerCase();
    return lowerCase.length === letter.length ? lowerCase : letter;
  }).join('');

const isNameCharacter = (character: string | undefined) =>
  character !== undefined && /[a-z0-9_]/.test(character);

/** The positions of each "@" that may begin a mention. Skips the "@" in email addresses and in "@@". */
export function mentionStarts(lowerCaseText: string): number[] {
  const starts: number[] = [];
  for (
    let position = lowerCaseText.indexOf('@');
    position !== -1 && starts.length < MAX_MENTIONS;
    position = lowerCaseText.indexOf('@', position + 1)
  ) {
    if (position === 0 || !/[a-z0-9_.@]/.test(lowerCaseText[position - 1] ?? '')) starts.push(position);
  }
  return starts;
}

/** Whether the "@" at `position` is followed by this name, and not by a longer one. */
export function mentionMatchesAt(lowerCaseText: string, position: number, name: string): boolean {
  if (name === '' || !lowerCaseText.startsWith(name, position + 1)) return false;
  const nameEnd = position + 1 + name.length;
  // A name may contain dots. A dot that ends the sentence isn't part of it.
  return lowerCaseText[nameEnd] === '.'
    ? !isNameCharacter(lowerCaseText[nameEnd + 1])
    : !isNameCharacter(lowerCaseText[nameEnd]);
}

const createTextSegment = (text: string): ChatSegment[] => (text === '' ? [] : [{ kind: 'text', text }]);

/**
 * Splits a text into mentions and normal text. `knownNames` must be sorted by length, longest first:
 * otherwise "@mia lee" would be read as "@mia".
 */
export function mentionSegments(
  text: string,
  knownNames: readonly string[],
  ownName: string | null,
): ChatSegment[] {
  const lowerCaseText = toLowerCaseSameLength(text);
  const segments: ChatSegment[] = [];
  let previousEnd = 0;
  for (const position of knownNames.length > 0 ? mentionStarts(lowerCaseText) : []) {
    const name =
      position >= previousEnd
        ? knownNames.find((candidate) =>
            mentionMatchesAt(lowerCaseText, position, toLowerCaseSameLength(candidate)),
          )
        : undefined;
    if (name === undefined) continue;
    segments.push(...createTextSegment(text.slice(previousEnd, position)));
    previousEnd = position + 1 + name.length;
    const isMe = ownName !== null && toLowerCaseSameLength(name) === toLowerCaseSameLength(ownName);
    segments.push({ kind: 'mention', text: text.slice(position, previousEnd), me: isMe });
  }
  return [...segments, ...createTextSegment(text.slice(previousEnd))];
}

type MentionSource = Pick<ChatMessage, 'userId' | 'body' | 'reply'>;

/** Whether the message mentions the streamer or replies to them. */
export function mentionsMe(
  { userId, body, reply }: MentionSource,
  me: { id: string; name: string } | null,
): boolean {
  if (!me || userId === me.id) return false;
  if (reply && !reply.gone && reply.userId === me.id) return true;
  const lowerCaseText = toLowerCaseSameLength(body);
  return mentionStarts(lowerCaseText).some((position) =>
    mentionMatchesAt(lowerCaseText, position, toLowerCaseSameLength(me.name)),
  );
}

/** Parses a link that may lack "https://". Null if it isn't a web address. */
export function parseLinkUrl(text: string): URL | null {
  const address = /^https?:\/\//i.test(text) ? text : `https://${text}`;
  if (!URL.canParse(address)) return null;
  const url = new URL(address);
  return /^https?:$/.test(url.protocol) ? url : null;
}

/** The host names of the web service's sites. */
const OWN_HOSTS = [SITE_URL, window.desktop?.services.otherSiteUrl ?? ''].flatMap((address) => {
  const host = parseLinkUrl(address)?.hostname;
  return host ? [host] : [];
});

/** Whether a host belongs to one of the web service's sites. */
export function isOwnWebHost(host: string): boolean {
  const name = host.toLowerCase().replace(/\.$/, '');
  return OWN_HOSTS.some((ownHost) => name === ownHost || name.endsWith(`.${ownHost}`));
}

/** The id of the Playground game that a link leads to. Null for other links. */
export function playgroundGameIdOf(url: URL): string | null {
  const [, id = ''] = /^\/playground\/([^/]+)\/?$/.exec(url.pathname) ?? [];
  return isOwnWebHost(url.hostname) && isPlaygroundGameId(id) ? id : null;
}

const TOP_LEVEL_DOMAINS = 'com|net|org|gg|io|co|tv|me|ly|xyz|live|app|link|site|shop|ru|cn';
const LINK_PATTERN = new RegExp(
  String.raw`\b(?:https?:\/\/|www\.)\S+|\b(?:[a-z0-9-]+\.)+(?:${TOP_LEVEL_DOMAINS})\b(?:\/\S*)?`,
  'gi',
);
/** Characters that may follow a link in a sentence without belonging to it. */
const TRAILING_PUNCTUATION = /[)\]}>.,;:!?'"]+$/;

interface SegmentOptions {
  /** The names of users in the channel. */
  names: readonly string[];
  /** The streamer's own name. */
  me: string | null;
  /** Whether to show links to all web sites, and not only to the web service's sites. */
  trustLinks?: boolean;
}

/** Splits a message into text, mentions and links. */
export function chatSegments(
  body: string,
  { names: userNames, me: ownName, trustLinks = false }: SegmentOptions,
): ChatSegment[] {
  const knownNames = [...new Set([...userNames, ...(ownName ? [ownName] : [])])]
    .filter((name) => name !== '')
    .toSorted((first, second) => second.length - first.length);
  const segments: ChatSegment[] = [];
  let previousEnd = 0;
  for (const { 0: candidate, index } of body.matchAll(LINK_PATTERN)) {
    if (index < previousEnd) continue;
    const text = candidate.replace(TRAILING_PUNCTUATION, '');
    const url = parseLinkUrl(text);
    if (!url || !(trustLinks || isOwnWebHost(url.hostname))) continue;
    segments.push(...mentionSegments(body.slice(previousEnd, index), knownNames, ownName));
    segments.push({ kind: 'link', text, href: url.href, game: playgroundGameIdOf(url) });
    previousEnd = index + text.length;
  }
  return [...segments, ...mentionSegments(body.slice(previousEnd), knownNames, ownName)];
}
