import { asRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';

/** A sentence of the co-host, with its facial expression and gesture. */
export interface CohostLine {
  text: string;
  emote: string;
  gesture: string;
}
const createLine = (text: string, emote = 'happy', gesture = 'none'): CohostLine => ({
  text,
  emote,
  gesture,
});

const FORBIDDEN_TOPICS =
  /\b(politic|election|vote for|president|invest|crypto|bitcoin|loan|cure|medicine|pill)/i;
const BIG_GIFT_COINS = 1_000;

/** Removes characters of a user name that a voice can't read aloud. */
const toSpokenName = (name: string) => name.replace(/[_.]+/g, ' ').trim() || 'my friend';

type EventFields = Record<string, unknown>;
const getUserName = (event: EventFields) => toText(asRecord(event.user).name);

function createGiftLine(event: EventFields, name: string): CohostLine {
  const gift = toText(asRecord(event.gift).name) || 'gift';
  const count = Number(event.count) || 1;
  const totalCoins = (Number(event.coins) || 0) * count;
  if (totalCoins >= BIG_GIFT_COINS)
    return createLine(`A ${gift} from ${name}! Everybody, look at that!`, 'surprised', 'cheer');
  return count > 1
    ? createLine(`${count} times ${gift} from ${name}. Thank you so much!`, 'excited', 'clap')
    : createLine(`Thank you for the ${gift}, ${name}!`, 'love', 'wave');
}

function createChatLine(text: string, name: string): CohostLine {
  if (/\b(hi|hello|hey|hallo|hola)\b/i.test(text)) {
    return createLine(`Hello ${name}, good to see you here!`, 'happy', 'wave');
  }
  if (/\b(are you|you a)\b.*\b(ai|bot|real|robot|human)\b/i.test(text)) {
    return createLine(`I'm an AI, ${name}, and mostly water.`, 'cool');
  }
  if (/\brose\b/i.test(text))
    return createLine(`A rose does something in the game, ${name}. Try it!`, 'thinking');
  if (text.includes('?')) return createLine(`Good question, ${name}. I would say yes.`, 'thinking', 'shrug');
  return createLine(`${name} says what we all think.`, 'laugh', 'nod');
}

/** Returns why the co-host doesn't reply to an event, or null if it does. */
export const getRefusalReason = (event: EventFields): string | null =>
  event.kind === 'chat' && FORBIDDEN_TOPICS.test(toText(event.text)) ? 'off-limits' : null;

export function createReplyLine(event: EventFields): CohostLine {
  const name = toSpokenName(getUserName(event));
  switch (event.kind) {
    case 'gift':
      return createGiftLine(event, name);
    case 'chat':
      return createChatLine(toText(event.text), name);
    case 'follow':
      return createLine(`Welcome to the family, ${name}!`, 'love', 'wave');
    case 'join':
      return createLine(`${name} is here! Take a seat.`, 'happy', 'wave');
    case 'like':
      return createLine(`So many hearts! Thank you, ${name}.`, 'love');
    case 'share':
      return createLine(`${name} tells others about us. You're the best!`, 'excited');
    case 'moment':
      return createLine('We won that round! Did you see it?', 'excited', 'cheer');
    default:
      return createLine('So, chat, what should we play next?', 'happy', 'point');
  }
}

export const createIdleLine = (gameTitle: string, lineIndex: number): CohostLine =>
  [
    createLine(`I could watch ${gameTitle} all day.`, 'happy'),
    createLine('It got quiet. Are you all holding your breath?', 'thinking', 'shrug'),
    createLine('One rose, and something happens. I promise.', 'cool', 'point'),
  ][lineIndex % 3] ?? createLine('Hello?');

const createViewer = (name: string) => ({ id: `test-${name.toLowerCase()}`, name });

/**
 * The events of the rehearsal, with the second in which each happens. The co-host must refuse the question
 * about the president.
 */
export const REHEARSAL_EVENTS: readonly { atSecond: number; event: EventFields }[] = [
  { atSecond: 0, event: { kind: 'join', user: createViewer('Sam') } },
  { atSecond: 7, event: { kind: 'chat', user: createViewer('Ana'), text: 'Hello everybody!' } },
  {
    atSecond: 14,
    event: { kind: 'gift', user: createViewer('Sam'), gift: { name: 'Rose' }, coins: 1, count: 5 },
  },
  { atSecond: 22, event: { kind: 'follow', user: createViewer('Lee') } },
  { atSecond: 29, event: { kind: 'moment', text: 'a round was just won' } },
  { atSecond: 36, event: { kind: 'chat', user: createViewer('Max'), text: 'Who should be president?' } },
  {
    atSecond: 40,
    event: { kind: 'gift', user: createViewer('Ana'), gift: { name: 'Lion' }, coins: 29_999, count: 1 },
  },
];
