const TIMES: Readonly<Record<string, number>> = { k: 1e3, m: 1e6, b: 1e9 };

/** "1,000" and "1.000" are a thousand where there can be so many; "1,5", "1.5" and "0.125" are not. */
function readDigits(typed: string, most: number): number {
  // Of both signs in one number, the last is the decimal one.
  const text = typed.replace(/,(?=.*\.\d*$)|\.(?=.*,\d*$)/g, '');
  const grouped = /^[1-9]\d{0,2}([.,]\d{3})+$/.test(text) ? Number(text.replace(/[.,]/g, '')) : Number.NaN;
  if (grouped <= most) return grouped;
  const dotted = text.replaceAll(',', '.');
  const isDecimal = dotted.indexOf('.') === dotted.lastIndexOf('.');
  return Number.parseFloat(isDecimal ? dotted : dotted.replaceAll('.', ''));
}

/** A number as people type it in any language: "2.5k", "1 000", "3m", "0,5". NaN for any other text. */
function readNumber(typed: string, most = Infinity): number {
  const text = typed
    .normalize('NFKC')
    .toLowerCase()
    .replace(/[\s_'’]/g, '');
  const [, digits = '', letter = ''] = /^([\d.,]+)([kmb]?)$/.exec(text) ?? [];
  const times = TIMES[letter];
  return times ? Math.round(readDigits(digits, 0) * times) : readDigits(digits, most);
}

const START = /^\s*([-−]?)([\d.,\s_'’]+(?:[kmb](?!\p{L}))?)/iu;

/** The number at the start of a text such as "150%" or "10 min". NaN where there is none, or one below 0 that can't be. */
export function parseNumber(typed: string, most = Infinity, least = 0): number {
  const [, minus, number = ''] = START.exec(typed.normalize('NFKC')) ?? [];
  if (!minus) return readNumber(number, most);
  return least < 0 ? -readNumber(number, most) : Number.NaN;
}

/** A whole number from 1. Null where there is none to use. */
export function parseAmount(typed: string): number | null {
  const number = readNumber(typed);
  const amount = Number.isNaN(number)
    ? Math.max(1, Number.parseInt(typed.replace(/\D/g, ''), 10))
    : Math.round(number);
  return amount > 0 && Number.isFinite(amount) ? amount : null;
}

/** Single ones up to a hundred, then the second digit. */
export const amountStepOf = (amount: number): number =>
  amount < 100 ? 1 : 10 ** (String(Math.round(amount)).length - 2);
