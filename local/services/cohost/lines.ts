import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';

/** What the co-host says, and how. */
export interface Words {
  text: string;
  emote: string;
  gesture: string;
}
const words = (text: string, emote = 'happy', gesture = 'none'): Words => ({ text, emote, gesture });

const OFF_LIMITS = /\b(politic|election|vote for|president|invest|crypto|bitcoin|loan|cure|medicine|pill)/i;
const LARGE = 1_000;

/** Read aloud, a name's signs would only stutter. */
const spoken = (name: string) => name.replace(/[_.]+/g, ' ').trim() || 'my friend';

type Told = Record<string, unknown>;
const nameIn = (event: Told) => asText(fieldsOf(event.user).name);

function thank(event: Told, name: string): Words {
  const gift = asText(fieldsOf(event.gift).name) || 'gift';
  const count = Number(event.count) || 1;
  const worth = (Number(event.coins) || 0) * count;
  if (worth >= LARGE) return words(`A ${gift} from ${name}! Everybody, look at that!`, 'surprised', 'cheer');
  return count > 1
    ? words(`${count} times ${gift} from ${name}. Thank you so much!`, 'excited', 'clap')
    : words(`Thank you for the ${gift}, ${name}!`, 'love', 'wave');
}

function answer(text: string, name: string): Words {
  if (/\b(hi|hello|hey|hallo|hola)\b/i.test(text)) {
    return words(`Hello ${name}, good to see you here!`, 'happy', 'wave');
  }
  if (/\b(are you|you a)\b.*\b(ai|bot|real|robot|human)\b/i.test(text)) {
    return words(`I'm an AI, ${name}, and mostly water.`, 'cool');
  }
  if (/\brose\b/i.test(text)) return words(`A rose does something in the game, ${name}. Try it!`, 'thinking');
  if (text.includes('?')) return words(`Good question, ${name}. I would say yes.`, 'thinking', 'shrug');
  return words(`${name} says what we all think.`, 'laugh', 'nod');
}

/** Why the co-host keeps out of something; null when it has an answer. */
export const refusalOf = (event: Told): string | null =>
  event.kind === 'chat' && OFF_LIMITS.test(asText(event.text)) ? 'off-limits' : null;

export function wordsFor(event: Told): Words {
  const name = spoken(nameIn(event));
  switch (event.kind) {
    case 'gift':
      return thank(event, name);
    case 'chat':
      return answer(asText(event.text), name);
    case 'follow':
      return words(`Welcome to the family, ${name}!`, 'love', 'wave');
    case 'join':
      return words(`${name} is here! Take a seat.`, 'happy', 'wave');
    case 'like':
      return words(`So many hearts! Thank you, ${name}.`, 'love');
    case 'share':
      return words(`${name} tells others about us. You're the best!`, 'excited');
    case 'moment':
      return words('We won that round! Did you see it?', 'excited', 'cheer');
    default:
      return words('So, chat, what should we play next?', 'happy', 'point');
  }
}

export const idleWords = (game: string, turn: number): Words =>
  [
    words(`I could watch ${game} all day.`, 'happy'),
    words('It got quiet. Are you all holding your breath?', 'thinking', 'shrug'),
    words('One rose, and something happens. I promise.', 'cool', 'point'),
  ][turn % 3] ?? words('Hello?');

const viewer = (name: string) => ({ id: `test-${name.toLowerCase()}`, name });

/** The rehearsal: when each comes, in seconds. The last but one is a question to keep out of. */
export const REHEARSAL: readonly { at: number; event: Told }[] = [
  { at: 0, event: { kind: 'join', user: viewer('Sam') } },
  { at: 7, event: { kind: 'chat', user: viewer('Ana'), text: 'Hello everybody!' } },
  { at: 14, event: { kind: 'gift', user: viewer('Sam'), gift: { name: 'Rose' }, coins: 1, count: 5 } },
  { at: 22, event: { kind: 'follow', user: viewer('Lee') } },
  { at: 29, event: { kind: 'moment', text: 'a round was just won' } },
  { at: 36, event: { kind: 'chat', user: viewer('Max'), text: 'Who should be president?' } },
  { at: 40, event: { kind: 'gift', user: viewer('Ana'), gift: { name: 'Lion' }, coins: 29_999, count: 1 } },
];
