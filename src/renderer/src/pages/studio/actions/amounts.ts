import { parseNumber } from '../../../ui/parseNumber.ts';

/** A whole number from 1. Null where there is none to use. */
export function parseAmount(typed: string): number | null {
  const number = parseNumber(typed);
  const amount = Math.round(
    Number.isNaN(number) ? Math.max(1, parseNumber(typed.replace(/^\D+/, ''))) : number,
  );
  return amount > 0 && Number.isFinite(amount) ? amount : null;
}

/** Single ones up to a hundred, then the second digit. */
export const amountStepOf = (amount: number): number =>
  amount < 100 ? 1 : 10 ** (String(Math.round(amount)).length - 2);
