import { parseNumber } from '../../../ui/parseNumber.ts';

/**
 * Reads an amount that the streamer has typed, such as "1,000", "2.5k" or "$50". Returns a whole number of at
 * least 1, or null if the text contains none.
 */
export function parseAmount(text: string): number | null {
  const number = parseNumber(text);
  const amount = Math.round(
    Number.isNaN(number) ? Math.max(1, parseNumber(text.replace(/^\D+/, ''))) : number,
  );
  return amount > 0 && Number.isFinite(amount) ? amount : null;
}

/**
 * By how much the buttons change an amount: by 1 below 100, by 10 below 1,000, by 100 below 10,000 and so on.
 */
export const amountStepOf = (amount: number): number =>
  amount < 100 ? 1 : 10 ** (String(Math.round(amount)).length - 2);
